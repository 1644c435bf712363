import { timeOrZero } from '@/core/values/calendarDay';

import { editedGoal, withGoal, withLaterChanges } from './drafts';
import { pushGoalHistory, startOf } from './goalProgress';
import type { GoalHistoryEntry, GoalState, WeeklyGoal } from './goalTypes';

type AnyGoal = WeeklyGoal | GoalHistoryEntry;

/** Older versions of the app store no `editedAt`. */
const decidedAt = (goal: AnyGoal) => timeOrZero(goal.editedAt) || startOf(goal);

/** Progress does not reopen a goal that has ended on another device; an edit not known there does. */
const isPast = (goal: AnyGoal, history: GoalHistoryEntry[]) =>
  history.some((entry) => entry.id === goal.id && decidedAt(entry) >= decidedAt(goal));

/**
 * Joins two copies that have both changed since they were the same. Of their goals that have not ended, the
 * one begun or edited last is active, and the other goes to the history.
 */
export function mergeStates(local: GoalState, remote: GoalState): GoalState {
  const [localTime, remoteTime] = [timeOrZero(local.updatedAt), timeOrZero(remote.updatedAt)];
  const missing = local.history.filter((entry) => !isPast(entry, remote.history));
  let state: GoalState = { ...remote, history: [...remote.history, ...missing] };

  const open = (localTime > remoteTime ? [local, remote] : [remote, local]).flatMap(
    ({ activeGoal: goal }) => (goal && !isPast(goal, state.history) ? goal : []),
  );
  const [active, other] = [...open].sort((one, another) => decidedAt(another) - decidedAt(one));
  if (!active) {
    state = { ...state, activeGoal: null };
  } else if (active.id === other?.id) {
    // The latest choices, with those that only the other copy has changed, and the latest progress.
    const choices = withLaterChanges(active, local.syncedGoal, other);
    const goal = editedGoal(open[0]!, choices);
    const isSameType = active.type === other.type;
    // What was added by hand on either counts from the next recount on.
    const manual = isSameType ? { ...other.manual, ...active.manual } : goal.manual;
    state = withGoal(state, { ...goal, manual });
  } else {
    state = withGoal(other ? pushGoalHistory(state, other) : state, active);
  }
  return {
    ...state,
    // Not by week numbers: the first days of a year can belong to the last week of the one before.
    history: state.history.sort((one, another) => startOf(another) - startOf(one)),
    updatedAt: new Date(Math.max(localTime, remoteTime + 1)).toISOString(),
  };
}
