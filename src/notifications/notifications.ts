import { onUserChange } from '@/core/account/userChange';
import { logWarning } from '@/core/log';
import type { navigationRef } from '@/core/navigation';
import {
  askPermission,
  hasNotifications,
  listenForTaps,
  type NotificationTap,
  prepareNotifications,
} from '@/platform/notifications';

import { registerPushToken } from './pushToken';
import { routeNotification } from './routeNotification';

type NavigationHandle = typeof navigationRef;

let notificationsStarted = false;
let savedNavigationRef: NavigationHandle | undefined;
let pendingTap: NotificationTap | undefined;
let lastRoutedTapId: string | undefined;
// The sign-in screens report ready too. Without the handle a tap on them is only held, and the
// sign-in drops it.
onUserChange(() => {
  savedNavigationRef = undefined;
  pendingTap = undefined;
});

/** Opens a notification's target. A tap that arrives before navigation is ready is kept for later. */
function handleResponse(tap: NotificationTap): void {
  if (!tap.id || tap.id === lastRoutedTapId) return;
  if (!savedNavigationRef?.isReady()) {
    pendingTap = tap;
    return;
  }
  lastRoutedTapId = tap.id;
  pendingTap = undefined;
  try {
    routeNotification(savedNavigationRef, tap.data);
  } catch (error) {
    logWarning('[notifications] routing failed:', error);
  }
}

/**
 * Sets up notifications once per process. Later calls update the handle and register the push
 * token if that is still missing. Never throws.
 */
export async function initNotifications(navRef?: NavigationHandle): Promise<void> {
  savedNavigationRef = navRef ?? savedNavigationRef;
  if (!hasNotifications) return;
  if (notificationsStarted) return registerPushToken();
  notificationsStarted = true;
  try {
    await prepareNotifications();
    const isGranted = await askPermission();
    await listenForTaps(handleResponse);
    if (isGranted) await registerPushToken();
  } catch (error) {
    logWarning('[notifications] set-up failed:', error);
  }
}

/** Handles a tap that arrived before navigation was ready. */
export function onNavigationReady(): void {
  const tap = pendingTap;
  pendingTap = undefined;
  if (tap) handleResponse(tap);
}

/** Whether notifications are allowed, asking if the system still permits it. Never throws. */
export async function requestNotificationPermission(): Promise<boolean> {
  const isGranted = hasNotifications && (await askPermission().catch(() => false));
  if (isGranted) void registerPushToken();
  return isGranted;
}
