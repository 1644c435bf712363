import { createQueue } from '@/core/async/queue';
import { deviceStorage } from '@/core/deviceStorage';
import { NOTIFICATION_TYPES } from '@/core/notifications/deliveryRules';
import { presentLocalNotification } from '@/core/notifications/localNotifications';
import { listOf, parseJson } from '@/core/values/jsonValues';
import {
  cancelScheduledNotification,
  hasNotifications,
  scheduleNotification,
} from '@/platform/notifications';

import type { GoalSettings, WeeklyGoal } from './goalTypes';

// Nothing here rejects: a goal works without its notifications.

const IDS_KEY = 'vondrel_goal_notif_ids';
const TARGET = 'goal_home';

const REMINDERS = [
  {
    key: 'midweek',
    dayOfWeek: 3,
    title: 'Weekly goal check-in',
    body: "You're midweek — see how your goal is going.",
  },
  {
    key: 'lastDay',
    dayOfWeek: 6,
    title: 'Last day for your goal',
    body: 'Your weekly goal ends today. Finish strong!',
  },
] as const;

/** Overlapping runs would each store only their own ids, leaving reminders that nobody can cancel. */
const enqueue = createQueue();

function daysLater(date: Date, days: number): Date {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() + days);
}

/** Local midnight of the first and of the last day of the week that contains `now`. */
function getWeekBounds(weekStartsOn: string | undefined, now: Date) {
  const firstDay = weekStartsOn === 'sunday' ? 0 : weekStartsOn === 'saturday' ? 6 : 1;
  const weekStart = daysLater(now, -((now.getDay() - firstDay + 7) % 7));
  return { weekStart, weekEnd: daysLater(weekStart, 6) };
}

function atHourLocal(date: Date, hour = 18): Date {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate(), hour);
}

async function loadNotifIds(): Promise<string[]> {
  const stored = await deviceStorage.getItem(IDS_KEY).catch(() => null);
  return listOf<string>(stored && parseJson(stored));
}

function saveNotifIds(ids: string[]): Promise<void> {
  return deviceStorage.setItem(IDS_KEY, JSON.stringify(ids));
}

async function scheduleAt(date: Date, content: { title: string; body: string }) {
  if (!hasNotifications || date.getTime() <= Date.now()) return null;
  const data = { target_screen: TARGET, type: NOTIFICATION_TYPES.GOAL_REMINDERS };
  return scheduleNotification(date, { ...content, data }).catch(() => null);
}

async function cancelScheduled(): Promise<void> {
  if (!hasNotifications) return;
  const ids = await loadNotifIds();
  await Promise.all(ids.map((id) => cancelScheduledNotification(id).catch(() => {})));
  await saveNotifIds([]);
}

export function cancelGoalNotifications(): Promise<void> {
  return enqueue(cancelScheduled);
}

/** Replaces the scheduled reminders by those that are still ahead in the current week. */
export function syncGoalNotifications(
  goal: WeeklyGoal | null,
  settings: Partial<GoalSettings> | null,
): Promise<void> {
  return enqueue(async () => {
    await cancelScheduled();
    if (!goal) return;
    const { weekStart } = getWeekBounds(settings?.weekStartsOn || goal.weekStartsOn, new Date());
    const ids: string[] = [];
    for (const { key, dayOfWeek, ...content } of REMINDERS) {
      if (settings?.notifications?.[key] === false) continue;
      const id = await scheduleAt(atHourLocal(daysLater(weekStart, dayOfWeek)), content);
      if (id) ids.push(id);
    }
    await saveNotifIds(ids);
  });
}

export async function maybeNotifyGoalCelebration(
  goal: WeeklyGoal | null,
  settings: Partial<GoalSettings> | null,
): Promise<void> {
  if (!goal || settings?.notifications?.celebration === false) return;
  await presentLocalNotification({
    type: NOTIFICATION_TYPES.GOAL_REMINDERS,
    title: 'Goal completed!',
    body: 'Amazing — you hit your weekly goal.',
    target_screen: TARGET,
  });
}
