import { getCurrentUserId } from '@/core/account/currentUser';
import { captureUser, onUserChange } from '@/core/account/userChange';
import { createQueue } from '@/core/async/queue';
import type { Row } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { deviceStorage } from '@/core/deviceStorage';
import { logWarning } from '@/core/log';
import { repeatIfLost } from '@/core/writing/writeOrConfirm';
import { getPushToken, hasPermission } from '@/platform/notifications';

type PushTokenRow = Pick<
  Row<'push_tokens'>,
  'user_id' | 'token' | 'platform' | 'device_timezone' | 'is_active'
>;

/** The token whose row this process wrote for the signed-in user. */
let registeredPushToken: string | undefined;
onUserChange(() => {
  registeredPushToken = undefined;
});

/** The token whose row may exist. An earlier run of the app may have written it. */
const TOKEN_KEY = 'vondrel_push_token';

/** A sign-out waits for a row that is being written, and then removes it. */
const enqueue = createQueue();

async function saveToken(token: string): Promise<void> {
  const isSameUser = captureUser();
  const userId = await getCurrentUserId();
  if (!userId || registeredPushToken) return;
  const row: PushTokenRow = {
    user_id: userId,
    token,
    platform: 'android',
    device_timezone: Intl.DateTimeFormat().resolvedOptions().timeZone || null,
    is_active: true,
  };
  // Before the write, whose response may be lost.
  await deviceStorage.setItem(TOKEN_KEY, token);
  await supabase.from('push_tokens').upsert(row, { onConflict: 'token' }).throwOnError();
  if (isSameUser()) registeredPushToken = token;
}

/** Registers this device for the signed-in user, if it isn't yet and may be. Never throws. */
export async function registerPushToken(): Promise<void> {
  try {
    if (registeredPushToken || !(await hasPermission())) return;
    const token = await getPushToken();
    if (token) await enqueue(() => saveToken(token));
  } catch (error) {
    logWarning('[notifications] push registration failed:', error);
  }
}

/** The first step of signing out, while the session still exists. Never throws. */
export function unregisterPushToken(): Promise<void> {
  return enqueue(async () => {
    const token = await deviceStorage.getItem(TOKEN_KEY);
    if (!token) return;
    // Without the session, nothing but the next sign-in here could remove it.
    const remove = () => supabase.from('push_tokens').delete().eq('token', token).throwOnError();
    await repeatIfLost(remove);
    await deviceStorage.removeItem(TOKEN_KEY);
    registeredPushToken = undefined;
  }).catch((error) => logWarning('[notifications] push token removal failed:', error));
}
