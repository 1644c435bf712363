import type { navigationRef } from '@/core/navigation';
import { onUserChange } from '@/core/userChange';
import {
  hasNotifications,
  listenForTaps,
  type NotificationTap,
  prepareNotifications,
} from '@/platform/notifications';

import { routeNotification } from './routeNotification';

type NavigationHandle = typeof navigationRef;

let started = false;
let handle: NavigationHandle | undefined;
let pendingTap: NotificationTap | undefined;
let lastRoutedId: string | undefined;
onUserChange(() => {
  pendingTap = undefined;
});

/** Opens a notification's target. A tap that arrives before navigation is ready is kept for later. */
function handleTap(tap: NotificationTap): void {
  if (!tap.id || tap.id === lastRoutedId) return;
  if (!handle?.isReady()) {
    pendingTap = tap;
    return;
  }
  lastRoutedId = tap.id;
  pendingTap = undefined;
  routeNotification(handle, tap.data);
}

/**
 * Sets up notifications once per process; later calls only update the handle. Nothing sends
 * notifications yet, so no permission is requested.
 */
export async function initNotifications(navigation?: NavigationHandle): Promise<void> {
  handle = navigation ?? handle;
  if (started || !hasNotifications) return;
  started = true;
  try {
    await prepareNotifications();
    await listenForTaps(handleTap);
  } catch {
    // The app works without them.
  }
}

/** Handles a tap that arrived before navigation was ready. */
export function onNavigationReady(): void {
  const tap = pendingTap;
  pendingTap = undefined;
  if (tap) handleTap(tap);
}
