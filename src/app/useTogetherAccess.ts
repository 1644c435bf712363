import { useEffect } from 'react';

import { canAccessTogether, setTogetherAccessCache } from '@/core/togetherAccess';
import { getCategoryPreferences } from '@/library/displayPreferences';

/** Decides whether the member with this e-mail may use the Together area and remembers it. */
export function decideTogetherAccess(email: string | undefined): boolean {
  const access = canAccessTogether(email);
  setTogetherAccessCache(access);
  // Reading them also refreshes whether the member keeps the tab.
  if (access) getCategoryPreferences().catch(() => {});
  return access;
}

export function useTogetherAccess(email: string | undefined): void {
  useEffect(() => {
    decideTogetherAccess(email);
  }, [email]);
}
