import Constants from 'expo-constants';
import type { NotificationResponse } from 'expo-notifications';

/** A tapped notification: the id of its request and the data it carries. */
export type NotificationTap = { id: string; data: Record<string, unknown> };

/** False in Expo Go, where merely importing the package throws: hence the imports on first use. */
export const hasNotifications = Constants.appOwnership !== 'expo';

function tapOf({ notification }: NotificationResponse): NotificationTap {
  const { identifier, content } = notification.request;
  return { id: identifier, data: content.data ?? {} };
}

/** A notification that arrives while the app is open shows silently, and leaves the badge alone. */
export async function prepareNotifications(): Promise<void> {
  const Notifications = await import('expo-notifications');
  Notifications.setNotificationHandler({
    handleNotification: async () => ({
      shouldShowBanner: true,
      shouldShowList: true,
      shouldPlaySound: false,
      shouldSetBadge: false,
    }),
  });
  await Notifications.setNotificationChannelAsync('default', {
    name: 'General',
    importance: Notifications.AndroidImportance.HIGH,
  });
}

/** Reports every tap from now on, and the one that started the app. */
export async function listenForTaps(onTap: (tap: NotificationTap) => void): Promise<void> {
  const Notifications = await import('expo-notifications');
  Notifications.addNotificationResponseReceivedListener((response) => onTap(tapOf(response)));
  const last = Notifications.getLastNotificationResponse();
  if (last) onTap(tapOf(last));
}
