import type { Session } from '@supabase/supabase-js';

import { deviceStorage } from '@/core/deviceStorage';
import { numberOf, parsedRecordOf } from '@/core/values/jsonValues';

/** Where the backend client keeps its session. */
export const SESSION_STORAGE_KEY = 'vondrel_auth';

/**
 * The session stored on this device. The client's `getSession` returns none while it cannot refresh
 * an expired session, and offline it takes half a minute to give up.
 */
export async function readStoredSession(): Promise<Session | null> {
  try {
    const text = await deviceStorage.getItem(SESSION_STORAGE_KEY);
    const session = text && (JSON.parse(text) as Session | null);
    return session && session.user ? session : null;
  } catch {
    return null;
  }
}

/**
 * The backend client's storage. The client compares a session's `expires_at`, which is by the server's clock,
 * with the device's. That one may be hours off, so the session's end is counted from when it was received.
 */
export const authStorage = {
  async getItem(key: string) {
    const text = await deviceStorage.getItem(key);
    if (!text || key !== SESSION_STORAGE_KEY) return text;
    const session = parsedRecordOf(text);
    const receivedAt = numberOf(session.received_at);
    // After the clock was set back, the session's age is unknown: it counts as expired, and is renewed.
    const start = receivedAt > Date.now() ? 0 : receivedAt / 1000;
    return JSON.stringify({ ...session, expires_at: start + numberOf(session.expires_in) });
  },
  setItem(key: string, value: string) {
    if (key !== SESSION_STORAGE_KEY) return deviceStorage.setItem(key, value);
    // A session that is stored again, as after a change of its user, keeps its time.
    const session = { received_at: Date.now(), ...parsedRecordOf(value) };
    return deviceStorage.setItem(key, JSON.stringify(session));
  },
  removeItem: deviceStorage.removeItem,
};
