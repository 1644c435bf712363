import { isAuthSessionMissingError, type User } from '@supabase/supabase-js';

import { readStoredSession } from '@/core/backend/storedSession';
import { supabase } from '@/core/backend/supabase';
import { createInFlight, createMemoryCache } from '@/core/loading/memoryCache';
import { MINUTE_MS } from '@/core/values/calendarDay';

import { captureUser } from './userChange';

type Options = {
  /** Asks the server even if it has confirmed this access token within the last minute. */
  fresh?: boolean;
};

export const NOT_SIGNED_IN = 'Not signed in.';

const confirmed = createMemoryCache<User>({ ttlMs: MINUTE_MS, capacity: 1 });
const inFlight = createInFlight<User | null>();

async function confirmUser(key: string): Promise<User | null> {
  const { data, error } = await supabase.auth.getUser();
  // The client reports a missing session as an error.
  if (error && !isAuthSessionMissingError(error)) throw error;
  if (data.user) confirmed.set(key, data.user);
  return data.user;
}

/** The signed-in user as confirmed by the server, null if there is none. Throws request errors. */
async function getCurrentUser({ fresh = false }: Options = {}): Promise<User | null> {
  const { data, error } = await supabase.auth.getSession();
  if (error) throw error;
  if (!data.session) return null;
  // Updating the account keeps the token, so the stored user is part of the key.
  const key = JSON.stringify([data.session.access_token, data.session.user]);
  if (!fresh) return confirmed.get(key) ?? inFlight(key, () => confirmUser(key));
  confirmed.clear();
  return confirmUser(key);
}

export async function getCurrentUserId(options?: Options): Promise<string | null> {
  return (await getCurrentUser(options))?.id ?? null;
}

/** Like `getCurrentUserId`, but throws "Not signed in." instead of returning null. */
export async function requireUserId(options?: Options): Promise<string> {
  const userId = await getCurrentUserId(options);
  if (!userId) throw new Error(NOT_SIGNED_IN);
  return userId;
}

/** The user of the session stored on this device. Needs no network and never throws. */
export async function getLocalUserId(): Promise<string | null> {
  return (await readStoredSession())?.user.id ?? null;
}

/** Like `getLocalUserId`, but throws "Not signed in." instead of returning null. */
export async function requireLocalUserId(): Promise<string> {
  const userId = await getLocalUserId();
  if (!userId) throw new Error(NOT_SIGNED_IN);
  return userId;
}

/** For a write in several steps: the returned check throws once the user has signed out or changed. */
export function guardAccount(): () => void {
  const isSameUser = captureUser();
  return () => {
    if (!isSameUser()) throw new Error(NOT_SIGNED_IN);
  };
}
