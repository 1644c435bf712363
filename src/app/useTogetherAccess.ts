import { useEffect } from 'react';

import { getCategoryPreferences } from '@/core/account/displayPreferences';
import { canAccessTogether, setTogetherAccessCache } from '@/core/account/togetherAccess';
import { createInFlight } from '@/core/loading/memoryCache';

/** Shares one request: at start-up the root, the tabs and an auth event all need it. */
const inFlight = createInFlight<unknown>();

/** Reading the preferences also refreshes whether the member keeps the tab. */
function refreshPreferences(email: string | undefined): void {
  void inFlight(String(email), () => getCategoryPreferences().catch(() => {}));
}

/** Decides whether the member with this e-mail may use the Together area and remembers it. */
export function decideTogetherAccess(email: string | undefined): boolean {
  const access = canAccessTogether(email);
  setTogetherAccessCache(access);
  if (access) refreshPreferences(email);
  return access;
}

export function useTogetherAccess(email: string | undefined): void {
  useEffect(() => {
    decideTogetherAccess(email);
  }, [email]);
}
