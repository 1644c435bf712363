import AsyncStorage from '@react-native-async-storage/async-storage';
import { createClient } from '@supabase/supabase-js';
import { AppState, Platform } from 'react-native';

import '@/platform/webCrypto';

import { reportSessionUser } from '@/core/account/userChange';
import { withTimeout } from '@/core/async/timeout';
import { settings } from '@/core/settings';
import { recordOf } from '@/core/values/jsonValues';

import { backendFetch, REQUEST_TIMEOUT_MS } from './backendFetch';
import type { Database } from './database';
import { SESSION_STORAGE_KEY } from './storedSession';

/** Whether the build names the backend's publishable key. */
export const isSupabaseConfigured = settings.backendKey !== '';

if (!isSupabaseConfigured) {
  console.error(
    'BACKEND_URL and BACKEND_PUBLISHABLE_KEY are missing: supply them in the production build configuration before the Android package is built.',
  );
}

const SESSION_URL = /\/auth\/v1\/(token|signup|verify)/;

/**
 * A session names its end by the server's clock. Without that, the client counts `expires_in` by its own: a
 * device's clock may be hours off, and then requests would fail, or each refresh the session first.
 */
async function withoutEnd(response: Response): Promise<Response> {
  const session = recordOf(await response.json());
  return new Response(JSON.stringify({ ...session, expires_at: undefined }), response);
}

/**
 * After a refresh without a connection, the client fails all requests for a minute, and no option changes that.
 * An answer shows that the connection is back: then the next request refreshes the session.
 */
async function fetchAndNotice(...request: Parameters<typeof backendFetch>): Promise<Response> {
  const response = await backendFetch(...request);
  const { auth } = supabase;
  if (auth['lastRefreshFailure']?.result.error?.status === 0) auth['lastRefreshFailure'] = null;
  return response.ok && SESSION_URL.test(String(request[0])) ? withoutEnd(response) : response;
}

/** The one client of the backend: tables, functions, storage, realtime and sign-in. */
export const supabase = createClient<Database>(
  settings.backendUrl,
  settings.backendKey || 'not-configured',
  {
    global: { fetch: fetchAndNotice },
    auth: {
      storage: AsyncStorage,
      storageKey: SESSION_STORAGE_KEY,
      autoRefreshToken: true,
      persistSession: true,
      detectSessionInUrl: false,
      flowType: 'pkce',
    },
  },
);

// Every request first awaits the session, and with it a running token refresh, which has no timeout.
// The refresh goes on, but nobody waits for it longer than for a request.
const getSession = supabase.auth.getSession.bind(supabase.auth);
supabase.auth.getSession = () => withTimeout(REQUEST_TIMEOUT_MS, getSession);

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
