import { DAY_MS } from '@/core/values/calendarDay';

import { pushGoalHistory, startOf } from './goalProgress';
import type { GoalHistoryEntry, GoalState } from './goalTypes';

export const GOAL_FILTER_KEYS = ['allTime', 'thisYear', 'last12Weeks'] as const;
export type GoalPeriod = (typeof GOAL_FILTER_KEYS)[number];

const GOAL_PIE_KEYS = ['episodes', 'movies', 'watch_time', 'mixed'] as const;
export type GoalPieKey = (typeof GOAL_PIE_KEYS)[number];

export type GoalStatsSummary = {
  goalsCompleted: number;
  episodesWatched: number;
  weeksActive: number;
  watchHours: number;
  longestStreak: number;
  pie: { key: GoalPieKey; label: string; value: number; pct: number }[];
};

const FAMILIES: Record<GoalPieKey, { label: string; types: string[] }> = {
  episodes: { label: 'Episodes', types: ['episodes', 'specific_show'] },
  movies: { label: 'Movies', types: ['movies', 'specific_movie'] },
  watch_time: { label: 'Watch Time', types: ['watch_time'] },
  mixed: { label: 'Mixed', types: ['mixed'] },
};

function isInPeriod(entry: GoalHistoryEntry, period: GoalPeriod, now: Date): boolean {
  if (period === 'allTime') return true;
  const start = startOf(entry);
  if (period === 'thisYear') return new Date(start).getFullYear() === now.getFullYear();
  return start >= now.getTime() - 12 * 7 * DAY_MS;
}

function longestRun(goals: GoalHistoryEntry[]): number {
  let run = 0;
  return goals.reduce(
    (longest, goal) => Math.max(longest, (run = goal.completed ? run + 1 : 0)),
    0,
  );
}

/** Sums up the history of a period, and the active goal. */
export function summarizeGoals(state: GoalState, period: GoalPeriod, now: Date): GoalStatsSummary {
  const past = { ...state, history: state.history.filter((one) => isInPeriod(one, period, now)) };
  const goals = (state.activeGoal ? pushGoalHistory(past, state.activeGoal) : past).history;
  const ofFamily = (key: GoalPieKey) =>
    goals.filter(({ type }) => FAMILIES[key].types.includes(type));
  const progressIn = (key: GoalPieKey, subGoalId: string) =>
    [
      ...ofFamily(key),
      ...ofFamily('mixed').flatMap(
        (goal) => goal.subGoals?.find(({ id }) => id === subGoalId) ?? [],
      ),
    ].reduce((sum, { current }) => sum + current, 0);
  const known = GOAL_PIE_KEYS.flatMap(ofFamily).length;
  return {
    goalsCompleted: goals.filter((goal) => goal.completed).length,
    episodesWatched: progressIn('episodes', 'episodes'),
    weeksActive: goals.length,
    watchHours: progressIn('watch_time', 'hours'),
    longestStreak: longestRun(goals),
    pie: GOAL_PIE_KEYS.map((key) => {
      const value = ofFamily(key).length;
      return { key, label: FAMILIES[key].label, value, pct: known ? value / known : 0 };
    }),
  };
}
