import AsyncStorage from '@react-native-async-storage/async-storage';
import type { Session } from '@supabase/supabase-js';

/** Where the backend client keeps its session. */
export const SESSION_STORAGE_KEY = 'vondrel_auth';

/**
 * The session of whoever is signed in on this device. The client itself answers none while it cannot renew
 * a session that has run out, and without a connection it takes half a minute to find that out.
 */
export async function readStoredSession(): Promise<Session | null> {
  try {
    const text = await AsyncStorage.getItem(SESSION_STORAGE_KEY);
    const session = text && (JSON.parse(text) as Session | null);
    return session && session.user ? session : null;
  } catch {
    return null;
  }
}
