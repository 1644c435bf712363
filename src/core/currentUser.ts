import { isAuthSessionMissingError, type User } from '@supabase/supabase-js';

import { supabase } from './supabase';

/** The signed-in member as the backend confirms it, null when there is none; throws its errors. */
export async function getCurrentUser(): Promise<User | null> {
  const { data, error } = await supabase.auth.getUser();
  // The client calls it an error that nobody is signed in.
  if (error && !isAuthSessionMissingError(error)) throw error;
  return data.user;
}

export async function getCurrentUserId(): Promise<string | null> {
  return (await getCurrentUser())?.id ?? null;
}

/** The same for what only a member can do: throws when nobody is signed in. */
export async function requireUserId(): Promise<string> {
  const userId = await getCurrentUserId();
  if (!userId) throw new Error('Not signed in.');
  return userId;
}
