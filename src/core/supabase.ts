import AsyncStorage from '@react-native-async-storage/async-storage';
import { createClient } from '@supabase/supabase-js';

import type { Database } from './database';
import { settings } from './settings';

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
    auth: {
      storage: AsyncStorage,
      autoRefreshToken: true,
      persistSession: true,
      detectSessionInUrl: false,
      flowType: 'pkce',
    },
  },
);
