import { createClient, isAuthRefreshDiscardedError } from '@supabase/supabase-js';
import { AppState, Platform } from 'react-native';

import '@/platform/webCrypto';

import { captureUser, reportSessionUser } from '@/core/account/userChange';
import { withTimeout } from '@/core/async/timeout';
import { settings } from '@/core/settings';

import { backendFetch, REQUEST_TIMEOUT_MS } from './backendFetch';
import type { Database } from './database';
import { authStorage, SESSION_STORAGE_KEY } from './storedSession';

/** Whether the build names the backend's publishable key. */
export const isSupabaseConfigured = settings.backendKey !== '';

if (!isSupabaseConfigured) {
  console.error(
    'BACKEND_URL and BACKEND_PUBLISHABLE_KEY are missing: supply them in the production build configuration before the Android package is built.',
  );
}

/** The one client of the backend: tables, functions, storage, realtime and sign-in. */
export const supabase = createClient<Database>(
  settings.backendUrl,
  settings.backendKey || 'not-configured',
  {
    global: { fetch: backendFetch },
    auth: {
      storage: authStorage,
      storageKey: SESSION_STORAGE_KEY,
      autoRefreshToken: true,
      persistSession: true,
      detectSessionInUrl: false,
      flowType: 'pkce',
    },
  },
);

/** After a token refresh without a connection, requests wait only this long for the next one. */
const RETRY_TIMEOUT_MS = 5000;

// Every request first awaits the session, and with it a running token refresh, which has no timeout.
// The refresh goes on, but nobody waits for it longer than for a request.
const getSession = supabase.auth.getSession.bind(supabase.auth);
supabase.auth.getSession = () => {
  const failure = supabase.auth['lastRefreshFailure'];
  const wasOffline = failure?.result.error?.status === 0;
  // The client would repeat the failure for a minute, also with the connection back, and has no option for it.
  if (wasOffline) failure.expiresAt = 0;
  const isSameUser = captureUser();
  return withTimeout(wasOffline ? RETRY_TIMEOUT_MS : REQUEST_TIMEOUT_MS, async () => {
    const answer = await getSession();
    // Another tab has replaced the stored session meanwhile: renewed it, or signed another member in.
    const isRenewed = isAuthRefreshDiscardedError(answer.error) && isSameUser();
    return isRenewed ? getSession() : answer;
  });
};

supabase.auth.onAuthStateChange((event, session) => {
  // Offline, the client may report no session although one is stored; only a sign-out ends it.
  if (session || event === 'SIGNED_OUT') reportSessionUser(session?.user.id ?? null);
});

// In a browser the client tracks page visibility itself. A phone may suspend the app before a new
// token arrives, so tokens are refreshed only in the foreground.
if (Platform.OS !== 'web') {
  AppState.addEventListener('change', (state) => {
    if (state === 'active') void supabase.auth.startAutoRefresh();
    else void supabase.auth.stopAutoRefresh();
  });
}
