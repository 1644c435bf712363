import { localDatePlusDays, timeOrZero } from '@/core/values/calendarDay';

import { type GoalState, unitOfType, type WeeklyGoal } from './goalTypes';

export type GoalProgressSummary = {
  /** From 0 to 1. */
  pct: number;
  current: number;
  target: number;
  label: string;
  percentLabel?: string;
};

export const emptyWeek = () => [0, 0, 0, 0, 0, 0, 0];

/** The local weekday, Monday 0. */
export const weekdayOf = (now: Date) => (now.getDay() + 6) % 7;

export const mondayOf = (now: Date) => localDatePlusDays(-weekdayOf(now), now);

/** The goal's activity in the current week. Offline it is not recounted, and still has that of an earlier one. */
export function activityOfWeek({ dailyActivity, activityFrom }: WeeklyGoal, now: Date): number[] {
  return activityFrom === mondayOf(now) ? dailyActivity : emptyWeek();
}

export const percentText = (share: number) => `${Math.round(share * 100)}%`;

/** A whole number as it is, any other with one decimal. */
export const amountText = (amount: number) =>
  Number.isInteger(amount) ? String(amount) : amount.toFixed(1);

export function shareOf(current: number, target: number): number {
  return target > 0 ? Math.min(current / target, 1) : 0;
}

export function goalProgress(goal: WeeklyGoal | null): GoalProgressSummary {
  if (!goal) return { pct: 0, current: 0, target: 0, label: '' };
  const parts = goal.type === 'mixed' ? goal.subGoals : null;
  const current =
    parts?.reduce((sum, part) => sum + Math.min(part.current, part.target), 0) ?? goal.current;
  const target = parts?.reduce((sum, part) => sum + part.target, 0) ?? (goal.target || 1);
  const pct = shareOf(current, target);
  const label = parts ? 'Overall' : `${current} / ${target} ${unitOfType(goal.type)}`;
  return { pct, current, target, label, percentLabel: percentText(pct) };
}

export function isGoalComplete(goal: WeeklyGoal | null): boolean {
  return goalProgress(goal).pct >= 1;
}

type Begun = Pick<WeeklyGoal, 'id' | 'year' | 'weekNumber'> &
  Partial<Pick<WeeklyGoal, 'createdAt'>>;

/** When a goal was created. A past one tells by its id or, if not, about when by its week. */
export function startOf({ createdAt, id, year, weekNumber }: Begun): number {
  const idTime = Number(/^goal_(\d+)$/.exec(id)?.[1]);
  return timeOrZero(createdAt) || idTime || new Date(year, 0, 1 + (weekNumber - 1) * 7).getTime();
}

/** The state with the goal at the front of its history. */
export function pushGoalHistory(state: GoalState, goal: WeeklyGoal): GoalState {
  const { id, editedAt, weekNumber, year, type, target, current, unit, subGoals } = goal;
  const { pct } = goalProgress(goal);
  const entry = { id, editedAt, weekNumber, year, type, target, current, unit, subGoals };
  return { ...state, history: [{ ...entry, pct, completed: pct >= 1 }, ...state.history] };
}
