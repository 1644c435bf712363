import type { navigationRef } from '@/core/navigation';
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

/** Opens what a notification is about; a tap that comes before there are screens waits for them. */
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
 * Sets notifications up, once per process; later calls only bring the newer handle. Nothing sends
 * notifications yet, so nobody is asked to permit them.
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

/** Delivers the tap that waited for the screens. */
export function onNavigationReady(): void {
  const tap = pendingTap;
  pendingTap = undefined;
  if (tap) handleTap(tap);
}
