import { DAY_MS } from '@/core/values/calendarDay';

import { computeStreakDays, countActiveDays, countCompletedGoalWeeks } from './watchStatistics';

// A Wednesday.
const now = new Date('2025-05-21T15:00:00Z');
const watchesAgo = (...days: number[]) =>
  days.map((day) => ({ watched_at: new Date(now.getTime() - day * DAY_MS).toISOString() }));

test.each([
  ['today included', [0, 1, 2], 3],
  ['up to yesterday', [1, 2], 2],
  ['broken', [2, 3], 0],
])('a streak %s', (_case, days, streak) => {
  expect(computeStreakDays(watchesAgo(...days), now)).toBe(streak);
});

test('undated watches count nowhere', () => {
  expect(countActiveDays([...watchesAgo(3, 3), { watched_at: null }])).toBe(1);
});

test('a goal week runs from Sunday to Saturday and must be over', () => {
  const lastWeek = [4, 5, 6, 7, 8, 9, 10];
  expect(countCompletedGoalWeeks(watchesAgo(0, 1, 2, 3, ...lastWeek), now)).toBe(1);
  expect(countCompletedGoalWeeks(watchesAgo(3, ...lastWeek.slice(0, 6)), now)).toBe(0);
});
