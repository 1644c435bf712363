import type { Session } from '@supabase/supabase-js';
import * as Linking from 'expo-linking';

import { supabase } from '@/core/backend/supabase';
import { openAuthSession } from '@/platform/authSession';

/** Signs in through Google's account chooser; null when cancelled. Throws on failure. */
export async function signInWithGoogle(): Promise<Session | null> {
  const redirectTo = Linking.createURL('auth/callback');
  const url = await openAuthSession(async () => {
    const { data, error } = await supabase.auth.signInWithOAuth({
      provider: 'google',
      options: { redirectTo, queryParams: { prompt: 'select_account' }, skipBrowserRedirect: true },
    });
    if (error) throw error;
    return data.url;
  }, redirectTo);
  if (!url) return null;

  const answer = new URL(url).searchParams;
  const refusal = answer.get('error_description');
  if (refusal) throw new Error(refusal);
  const code = answer.get('code');
  if (!code) throw new Error('Google sign-in did not return an auth code.');

  const { data, error } = await supabase.auth.exchangeCodeForSession(code);
  if (error) throw error;
  return data.session;
}
