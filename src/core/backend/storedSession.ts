import AsyncStorage from '@react-native-async-storage/async-storage';
import type { Session } from '@supabase/supabase-js';

/** Where the backend client keeps its session. */
export const SESSION_STORAGE_KEY = 'vondrel_auth';

/**
 * The session stored on this device. The client's `getSession` returns none while it cannot refresh
 * an expired session, and offline it takes half a minute to give up.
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
