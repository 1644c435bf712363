import { DAY_MS } from '@/core/values/calendarDay';

type Watch = { watched_at?: string | null };

const DAYS_PER_WEEK = 7;

/** The days with a watch, counted from 1970 in UTC. Watches without a time count nowhere. */
function watchDays(watches: Watch[]): Set<number> {
  const dates = new Set(watches.flatMap((watch) => watch.watched_at?.slice(0, 10) || []));
  return new Set([...dates].map((date) => Date.parse(date) / DAY_MS));
}

function dayNumber(now: Date): number {
  return Math.floor(now.getTime() / DAY_MS);
}

export function countActiveDays(watches: Watch[]): number {
  return watchDays(watches).size;
}

/** Days in a row with a watch, up to today or yesterday. */
export function computeStreakDays(watches: Watch[], now = new Date()): number {
  const days = watchDays(watches);
  const today = dayNumber(now);
  const end = days.has(today) ? today : today - 1;
  let streak = 0;
  while (days.has(end - streak)) streak += 1;
  return streak;
}

/** The Sunday on or before a day; 1970 began on a Thursday. */
function weekStart(day: number): number {
  return day - ((day + 4) % DAYS_PER_WEEK);
}

/** Past weeks, Sunday to Saturday, with a watch on every day. No screen calls this. @public */
export function countCompletedGoalWeeks(watches: Watch[], now = new Date()): number {
  const daysPerWeek = new Map<number, number>();
  for (const day of watchDays(watches)) {
    daysPerWeek.set(weekStart(day), (daysPerWeek.get(weekStart(day)) ?? 0) + 1);
  }
  daysPerWeek.delete(weekStart(dayNumber(now)));
  return [...daysPerWeek.values()].filter((days) => days === DAYS_PER_WEEK).length;
}
