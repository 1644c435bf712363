import Constants from 'expo-constants';
import { isDevice } from 'expo-device';
import type { NotificationResponse } from 'expo-notifications';

/** A tapped notification: the id of its request and the data it carries. */
export type NotificationTap = { id: string; data: Record<string, unknown> };

export type NotificationContent = { title: string; body: string; data: Record<string, unknown> };

/** "General" in the phone's settings. A notification without a channel ignores what is set there. */
const CHANNEL = { channelId: 'default' };

const inDevelopmentHost = Constants.appOwnership === 'expo';

/** False in Expo Go, where merely importing the package throws: hence the imports on first use. */
export const hasNotifications = !inDevelopmentHost;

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
  await Notifications.setNotificationChannelAsync(CHANNEL.channelId, {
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

/** Whether notifications are allowed. Never shows a dialog. */
export async function hasPermission(): Promise<boolean> {
  const Notifications = await import('expo-notifications');
  return (await Notifications.getPermissionsAsync()).status === 'granted';
}

/** Whether notifications are allowed, asking the user if the system still permits asking. */
export async function askPermission(): Promise<boolean> {
  const Notifications = await import('expo-notifications');
  const { status, canAskAgain } = await Notifications.getPermissionsAsync();
  if (status === 'granted') return true;
  return canAskAgain && (await Notifications.requestPermissionsAsync()).status === 'granted';
}

/** This device's push token; null on an emulator and in a build without a push project. */
export async function getPushToken(): Promise<string | null> {
  const projectId = Constants.expoConfig?.extra?.pushProjectId || Constants.easConfig?.projectId;
  if (!isDevice || !projectId) return null;
  const Notifications = await import('expo-notifications');
  return (await Notifications.getExpoPushTokenAsync({ projectId })).data || null;
}

export async function showNotification(content: NotificationContent): Promise<void> {
  const Notifications = await import('expo-notifications');
  await Notifications.scheduleNotificationAsync({ content, trigger: CHANNEL });
}

/** Schedules a notification for one instant and returns the id that cancels it. */
export async function scheduleNotification(
  date: Date,
  content: NotificationContent,
): Promise<string | null> {
  const Notifications = await import('expo-notifications');
  const trigger = {
    type: Notifications.SchedulableTriggerInputTypes.DATE,
    date,
    ...CHANNEL,
  } as const;
  return Notifications.scheduleNotificationAsync({ content, trigger });
}

export async function cancelScheduledNotification(id: string): Promise<void> {
  const Notifications = await import('expo-notifications');
  await Notifications.cancelScheduledNotificationAsync(id);
}

/** On Android 0 also clears the app's notifications from the tray. */
export async function setAppIconBadge(count: number): Promise<void> {
  const Notifications = await import('expo-notifications');
  await Notifications.setBadgeCountAsync(count);
}
