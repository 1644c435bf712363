import { getCurrentUserId } from '@/core/account/currentUser';
import { captureUser, onUserChange } from '@/core/account/userChange';
import { createQueue } from '@/core/async/queue';
import type { Row } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { logWarning } from '@/core/log';
import { getPushToken, hasPermission } from '@/platform/notifications';

type PushTokenRow = Pick<
  Row<'push_tokens'>,
  'user_id' | 'token' | 'platform' | 'device_timezone' | 'is_active'
>;

/** The token whose row this process wrote for the signed-in user. */
let registeredPushToken: string | undefined;
/** Set before the write: its row may exist although the response was lost. */
let sentToken: string | undefined;
onUserChange(() => {
  registeredPushToken = sentToken = undefined;
});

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
  sentToken = token;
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
    if (!sentToken) return;
    // A refused delete does no lasting harm: the next sign-in on this device takes the row over.
    await supabase.from('push_tokens').delete().eq('token', sentToken);
    registeredPushToken = sentToken = undefined;
  }).catch((error) => logWarning('[notifications] push token removal failed:', error));
}
