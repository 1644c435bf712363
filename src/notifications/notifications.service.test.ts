import { reportSessionUser } from '@/core/account/userChange';
import { supabase } from '@/core/backend/supabase';
import { DEFAULT_SETTINGS } from '@/core/notifications/deliveryRules';
import {
  clearBadge,
  presentLocalNotification,
  setBadgeCount,
} from '@/core/notifications/localNotifications';
import {
  getNotificationSettings,
  updateNotificationSettings,
  updateTypeSetting,
} from '@/core/notifications/notificationSettings';
import * as device from '@/platform/notifications';
import { signInApp } from '@backend/testing/appMember';
import { newMember, serviceClient } from '@backend/testing/client';
import { eventually } from '@backend/testing/eventually';
import { badRequest, interceptRequests, loseResponses } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { fetchNotifications, getUnreadCount, getUnreadCountFresh, markAllRead } from './inbox';
import {
  initNotifications,
  onNavigationReady,
  requestNotificationPermission,
} from './notifications';
import { registerPushToken, unregisterPushToken } from './pushToken';

jest.mock('@/platform/notifications', () => ({
  hasNotifications: true,
  prepareNotifications: jest.fn(),
  listenForTaps: jest.fn(),
  hasPermission: jest.fn(async () => false),
  askPermission: jest.fn(async () => false),
  getPushToken: async () => 'this phone',
  showNotification: jest.fn(),
  setAppIconBadge: jest.fn(async () => {}),
}));

test('quick saves all stand, in their order, over the defaults', async () => {
  await expect(updateNotificationSettings({})).rejects.toThrow('Not signed in');
  await signInApp();
  await Promise.all([
    updateNotificationSettings({ badge_enabled: false }),
    updateNotificationSettings({ quiet_hours_from: '21:00:00' }),
    updateNotificationSettings({ quiet_hours_from: '22:30:00' }),
    updateTypeSetting('feed_like', { push_enabled: false }),
    updateTypeSetting('feed_like', { in_app_enabled: false }),
    updateTypeSetting('together', { push_enabled: 'no' } as never),
  ]);
  await expect(
    updateNotificationSettings({ badge_enabled: true, theme: 1 } as never),
  ).rejects.toThrow('Unknown notification setting: theme');
  await expect(updateTypeSetting('goal_home' as never)).rejects.toThrow(
    'Unknown notification type: goal_home',
  );
  const { types, ...general } = await getNotificationSettings();
  expect(general).toEqual({
    ...DEFAULT_SETTINGS,
    badge_enabled: false,
    quiet_hours_from: '22:30:00',
  });
  expect(types.feed_like).toEqual({ in_app_enabled: false, push_enabled: false });
  expect(types.together).toEqual({ in_app_enabled: true, push_enabled: true });
});

async function owner() {
  const { data } = await serviceClient().from('push_tokens').select().eq('token', 'this phone');
  return data?.[0]?.user_id;
}

test('the token follows a late permission and the next sign-in; a tap in between is dropped', async () => {
  const navigation = { isReady: () => true, navigate: jest.fn() };
  const first = await signInApp();
  await initNotifications(navigation as never);
  expect(await owner()).toBeUndefined();

  jest.mocked(device.askPermission).mockResolvedValue(true);
  jest.mocked(device.hasPermission).mockResolvedValue(true);
  expect(await requestNotificationPermission()).toBe(true);
  await eventually(async () => expect(await owner()).toBe(first));

  await unregisterPushToken();
  await supabase.auth.signOut();
  expect(await owner()).toBeUndefined();
  jest
    .mocked(device.listenForTaps)
    .mock.calls[0]![0]({ id: 'tap', data: { type: 'badge_unlocked' } });

  const second = await signInApp();
  await initNotifications(navigation as never);
  onNavigationReady();
  expect(await owner()).toBe(second);
  expect(device.listenForTaps).toHaveBeenCalledTimes(1);
  expect(navigation.navigate).not.toHaveBeenCalled();
});

test('signing out removes a token that an earlier run registered, and repeats a failed delete', async () => {
  const userId = await signInApp();
  jest.mocked(device.hasPermission).mockResolvedValue(true);
  expectWarning('[notifications] push registration failed: Network request failed');
  const restoreResponses = loseResponses('POST', 'push_tokens');
  await registerPushToken();
  restoreResponses();
  expect(await owner()).toBe(userId);

  // A start whose session can't be renewed yet looks like a change of account.
  reportSessionUser(null);
  reportSessionUser(userId);
  expectWarning('[notifications] push token removal failed: refused');
  const restore = interceptRequests('DELETE', 'push_tokens', badRequest);
  await unregisterPushToken();
  restore();
  expect(await owner()).toBe(userId);

  const restoreNetwork = interceptRequests('DELETE', 'push_tokens', async () => {
    restoreNetwork();
    throw new TypeError('Network request failed');
  });
  await unregisterPushToken();
  expect(await owner()).toBeUndefined();
});

test('local notifications and the badge obey the settings', async () => {
  await signInApp();
  const notice = { type: 'goal_reminders', title: 'Goal completed!' } as const;
  const badge = () => jest.mocked(device.setAppIconBadge).mock.lastCall?.[0];
  expect(await presentLocalNotification(notice)).toEqual({ delivered: true });
  await setBadgeCount('7');
  expect(badge()).toBe(7);
  await Promise.all([setBadgeCount(3), clearBadge()]);
  expect(badge()).toBe(0);

  // Another 0 would clear the notice from the tray.
  jest.mocked(device.setAppIconBadge).mockClear();
  await setBadgeCount(0);
  expect(device.setAppIconBadge).not.toHaveBeenCalled();
  await setBadgeCount(2);
  await setBadgeCount(0);
  expect(jest.mocked(device.setAppIconBadge).mock.calls).toEqual([[2], [0]]);
  await setBadgeCount(2);

  await updateNotificationSettings({ notifications_enabled: false });
  expect(await presentLocalNotification(notice)).toMatchObject({ reason: 'blocked_by_settings' });
  await setBadgeCount(7);
  expect(badge()).toBe(0);
  expectWarning('[notifications] local notification failed: refused');
  const restore = interceptRequests('GET', 'notification_settings', badRequest);
  expect(await presentLocalNotification(notice)).toMatchObject({ reason: 'error' });
  restore();
  expect(device.showNotification).toHaveBeenCalledTimes(1);
});

test("the inbox pages by time, and marking it read leaves another member's alone", async () => {
  const [userId, other] = [await signInApp(), await newMember()];
  const rows = Array.from({ length: 22 }, (_, day) => ({
    user_id: day ? userId : other.id,
    type: 'level_up',
    title: `Day ${day}`,
    created_at: new Date(2026, 0, day).toISOString(),
  }));
  await serviceClient().from('notifications').insert(rows).throwOnError();
  const first = await fetchNotifications();
  expect(first.hasMore).toBe(true);
  const second = await fetchNotifications({ before: first.rows.at(-1)!.created_at });
  expect(second).toMatchObject({ rows: [{ title: 'Day 1' }], hasMore: false });

  expect(await getUnreadCount()).toBe(21);
  void markAllRead();
  expect(await getUnreadCountFresh()).toBe(0);
  expect((await other.client.from('notifications').select('is_read')).data).toEqual([
    { is_read: false },
  ]);
});
