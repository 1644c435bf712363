import { onUserChange } from '@/core/account/userChange';
import type { MediaType } from '@/core/backend/database';
import { deviceStorage } from '@/core/deviceStorage';
import { logWarning } from '@/core/log';
import { hasNotifications, setAppIconBadge, showNotification } from '@/platform/notifications';

import { canDeliver, type NotificationType } from './deliveryRules';
import { getNotificationSettings } from './notificationSettings';

export type LocalNotificationRequest = {
  type: NotificationType;
  title: string;
  body?: string;
  media_type?: MediaType;
  tmdb_id?: number;
  poster_path?: string | null;
  target_screen?: string;
};

export type LocalNotificationResult =
  | { delivered: true }
  | { delivered: false; reason: 'dev_host' | 'invalid_payload' | 'blocked_by_settings' | 'error' };

/** Shows a notification at once if the user's push settings allow it. Never throws. */
export async function presentLocalNotification(
  request?: LocalNotificationRequest,
): Promise<LocalNotificationResult> {
  if (!hasNotifications) return { delivered: false, reason: 'dev_host' };
  if (!request?.type || !request.title) return { delivered: false, reason: 'invalid_payload' };
  const { type, title, body, media_type, tmdb_id, poster_path, target_screen } = request;
  try {
    if (!canDeliver(await getNotificationSettings(), type, 'push')) {
      return { delivered: false, reason: 'blocked_by_settings' };
    }
    const data = { type, media_type, tmdb_id, title, poster_path, target_screen };
    await showNotification({ title, body: body ?? '', data });
    return { delivered: true };
  } catch (error) {
    logWarning('[notifications] local notification failed:', error);
    return { delivered: false, reason: 'error' };
  }
}

const BADGE_KEY = 'vondrel_badge_count';

async function sendBadge(count: number): Promise<void> {
  await setAppIconBadge(count);
  await deviceStorage.setItem(BADGE_KEY, String(count));
}

/** Counts badge changes, so that a slow one doesn't overwrite a later one. */
let latestBadgeChange = 0;

/**
 * Shows the count on the app icon, or none if the settings say so. A badge that is empty already stays
 * untouched: emptying it clears the tray too. Never throws.
 */
export async function setBadgeCount(count: unknown): Promise<void> {
  if (!hasNotifications) return;
  const change = ++latestBadgeChange;
  try {
    const [settings, last] = await Promise.all([
      getNotificationSettings(),
      deviceStorage.getItem(BADGE_KEY),
    ]);
    if (change !== latestBadgeChange) return;
    const isShown = settings.notifications_enabled && settings.badge_enabled;
    const next = isShown ? Math.max(0, Number(count) || 0) : 0;
    if (next > 0 || Number(last) > 0) await sendBadge(next);
  } catch (error) {
    logWarning('[notifications] badge update failed:', error);
  }
}

// The count on the icon belongs to the member who has left.
onUserChange(() => void clearBadge());

export async function clearBadge(): Promise<void> {
  latestBadgeChange += 1;
  if (hasNotifications) await sendBadge(0).catch(() => {});
}
