import { requireUserId } from '@/core/account/currentUser';
import { createQueue, type Queue } from '@/core/async/queue';
import { supabase } from '@/core/backend/supabase';

import {
  DEFAULT_SETTINGS,
  type GeneralSettings,
  NOTIFICATION_TYPES,
  type NotificationSettingsRecord,
  type NotificationType,
  type NotificationTypeSetting,
} from './deliveryRules';

const TYPES = Object.values(NOTIFICATION_TYPES);
const SWITCHES = ['in_app_enabled', 'push_enabled'] as const;

const queues = new Map<NotificationType | 'general', Queue>();

/** Runs the saves of one row in call order, each for the user who was signed in at its call. */
function enqueueSave(row: NotificationType | 'general', save: (userId: string) => Promise<void>) {
  const enqueue = queues.get(row) ?? createQueue();
  queues.set(row, enqueue);
  const user = requireUserId();
  // The failure is reported when the save's turn comes.
  user.catch(() => {});
  return enqueue(async () => save(await user));
}

/** The stored settings over the defaults; a type without a row has both switches on. Throws. */
export async function getNotificationSettings(): Promise<NotificationSettingsRecord> {
  const userId = await requireUserId();
  const [general, perType] = await Promise.all([
    supabase
      .from('notification_settings')
      .select(
        'notifications_enabled, quiet_hours_enabled, quiet_hours_from, quiet_hours_to, badge_enabled',
      )
      .eq('user_id', userId)
      .maybeSingle()
      .throwOnError(),
    supabase
      .from('notification_type_settings')
      .select('type, in_app_enabled, push_enabled')
      .eq('user_id', userId)
      .throwOnError(),
  ]);
  const types = Object.fromEntries([
    ...TYPES.map((type) => [type, { in_app_enabled: true, push_enabled: true }]),
    ...perType.data.map(({ type, ...switches }) => [type, switches]),
  ]);
  return { ...DEFAULT_SETTINGS, ...general.data, types };
}

/** Writes only the given fields, so saves never undo each other; a new row takes the defaults. */
export function updateNotificationSettings(patch: Partial<GeneralSettings> = {}): Promise<void> {
  return enqueueSave('general', async (userId) => {
    const keys = Object.keys(patch);
    const unknown = keys.find((key) => !Object.hasOwn(DEFAULT_SETTINGS, key));
    if (unknown !== undefined) throw new Error(`Unknown notification setting: ${unknown}`);
    if (!keys.length) return;
    await supabase
      .from('notification_settings')
      .upsert({ user_id: userId, ...patch }, { onConflict: 'user_id' })
      .throwOnError();
  });
}

/** The same for one type's switches. Values that are not booleans are ignored. */
export function updateTypeSetting(
  type: NotificationType,
  patch: Partial<NotificationTypeSetting> = {},
): Promise<void> {
  return enqueueSave(type, async (userId) => {
    if (!TYPES.includes(type)) throw new Error(`Unknown notification type: ${type}`);
    const change: Partial<NotificationTypeSetting> = {};
    for (const name of SWITCHES) {
      if (typeof patch[name] === 'boolean') change[name] = patch[name];
    }
    if (!Object.keys(change).length) return;
    await supabase
      .from('notification_type_settings')
      .upsert({ user_id: userId, type, ...change }, { onConflict: 'user_id,type' })
      .throwOnError();
  });
}
