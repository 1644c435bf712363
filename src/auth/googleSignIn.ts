import type { Session } from '@supabase/supabase-js';
import * as Linking from 'expo-linking';
import * as WebBrowser from 'expo-web-browser';

import { supabase } from '@/core/backend/supabase';

// In a browser the sign-in returns to the app itself: this window only passes its URL to the opener.
WebBrowser.maybeCompleteAuthSession();

/** Signs in through Google's account chooser; null when cancelled. Throws on failure. */
export async function signInWithGoogle(): Promise<Session | null> {
  const redirectTo = Linking.createURL('auth/callback');
  const started = await supabase.auth.signInWithOAuth({
    provider: 'google',
    options: { redirectTo, queryParams: { prompt: 'select_account' }, skipBrowserRedirect: true },
  });
  if (started.error) throw started.error;

  const result = await WebBrowser.openAuthSessionAsync(started.data.url, redirectTo);
  if (result.type !== 'success') return null;

  const answer = new URL(result.url).searchParams;
  const refusal = answer.get('error_description');
  if (refusal) throw new Error(refusal);
  const code = answer.get('code');
  if (!code) throw new Error('Google sign-in did not return an auth code.');

  const { data, error } = await supabase.auth.exchangeCodeForSession(code);
  if (error) throw error;
  return data.session;
}
