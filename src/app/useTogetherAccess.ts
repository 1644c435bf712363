import { useEffect } from 'react';

import { canAccessTogether, setTogetherAccessCache } from '@/core/togetherAccess';
import { getCategoryPreferences } from '@/library/displayPreferences';

/** Whose preferences are being read: at the start root, tabs and client all ask within a moment. */
let reading: string | undefined;

/** Reading them also refreshes whether the member keeps the tab. */
async function refreshPreferences(email: string | undefined): Promise<void> {
  if (reading === email) return;
  reading = email;
  await getCategoryPreferences().catch(() => {});
  if (reading === email) reading = undefined;
}

/** Decides whether the member with this e-mail may use the Together area and remembers it. */
export function decideTogetherAccess(email: string | undefined): boolean {
  const access = canAccessTogether(email);
  setTogetherAccessCache(access);
  if (access) void refreshPreferences(email);
  return access;
}

export function useTogetherAccess(email: string | undefined): void {
  useEffect(() => {
    decideTogetherAccess(email);
  }, [email]);
}
