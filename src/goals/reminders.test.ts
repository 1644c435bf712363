import { buildDraft, newGoal } from './drafts';
import type { GoalSettings } from './goalTypes';
import { cancelGoalNotifications, syncGoalNotifications } from './reminders';

const mockScheduled = new Map<string, Date>();
let mockIds = 0;

jest.mock('@/core/notifications/localNotifications', () => ({}));
jest.mock('@/platform/notifications', () => ({
  hasNotifications: true,
  async scheduleNotification(date: Date) {
    mockScheduled.set(String(++mockIds), date);
    return String(mockIds);
  },
  cancelScheduledNotification: async (id: string) => void mockScheduled.delete(id),
}));

const goal = newGoal(buildDraft({ type: 'episodes' }), new Date());
/** June 2026 begins on a Monday. */
const june = (day: number, hour = 18) => new Date(2026, 5, day, hour);

afterEach(() => jest.useRealTimers());

test.each<[Date, Partial<GoalSettings>, number[]]>([
  [june(1), {}, [4, 7]],
  [june(4), { weekStartsOn: 'monday' }, [7]],
  [june(6, 10), { weekStartsOn: 'sunday' }, [6]],
  [june(6), { weekStartsOn: 'saturday' }, [9, 12]],
  [june(7, 19), {}, []],
  [june(1), { notifications: { midweek: false } }, [7]],
])('saved at %s with %j, the reminders fall on the days %j', async (now, settings, days) => {
  jest.useFakeTimers({ now });
  await syncGoalNotifications(goal, settings);
  expect([...mockScheduled.values()]).toEqual(days.map((day) => june(day)));
});

test('overlapping runs leave no reminder that cannot be cancelled', async () => {
  jest.useFakeTimers({ now: june(1) });
  await Promise.all([syncGoalNotifications(goal, null), syncGoalNotifications(goal, null)]);
  expect(mockScheduled.size).toBe(2);
  await cancelGoalNotifications();
  expect(mockScheduled.size).toBe(0);
});
