import type { MediaType } from '@/core/backend/database';
import { logWarning } from '@/core/log';

import { reconcileActiveGoalFromWatchLog } from './activeGoal';
import { editedGoal, newGoal, withGoal, withLaterChanges } from './drafts';
import { isGoalComplete, pushGoalHistory } from './goalProgress';
import { changeStore, prepareChange, syncGoalTitleRefs } from './goalStore';
import type { GoalDraft, GoalState, WeeklyGoal } from './goalTypes';
import { type WatchEvent, withWatchEvent } from './manualProgress';
import { syncGoalNotifications } from './reminders';

// All of these reject when the device's storage cannot be read.

/** The state with a new active goal; the one it replaces goes to the history, complete or not. */
export function withNewGoal(state: GoalState, draft: GoalDraft): GoalState {
  const archived = state.activeGoal ? pushGoalHistory(state, state.activeGoal) : state;
  return withGoal(archived, newGoal(draft, new Date()));
}

/**
 * What follows a saved goal: its title references, its reminders and a recount. No request is awaited,
 * since the goal is safe on the device.
 */
export async function finishSave(
  userId: string | null,
  { activeGoal, settings }: GoalState,
  { remind = true } = {},
): Promise<void> {
  void syncGoalTitleRefs(userId, activeGoal);
  void reconcileActiveGoalFromWatchLog().catch((error) =>
    logWarning('[goals] recount after saving failed:', error),
  );
  if (remind) await syncGoalNotifications(activeGoal, settings);
}

async function saveGoal(change: (state: GoalState) => GoalState): Promise<WeeklyGoal> {
  const userId = await prepareChange();
  const written = (await changeStore(userId, change))!;
  await finishSave(userId, written);
  return written.activeGoal!;
}

export function createGoal(draft: GoalDraft): Promise<WeeklyGoal> {
  return saveGoal((state) => withNewGoal(state, draft));
}

/**
 * Saves only what the edit has changed since it began with the goal `opened`. Creates a new goal when that
 * one is complete, gone or replaced by now.
 */
export function saveEditedGoal(choices: GoalDraft, opened?: WeeklyGoal): Promise<WeeklyGoal> {
  const draft = { ...choices, editedAt: new Date().toISOString() };
  return saveGoal((state) => {
    const active = state.activeGoal;
    if (!active || isGoalComplete(active)) return withNewGoal(state, draft);
    const isReplaced = draft.id && draft.id !== active.id;
    return isReplaced
      ? withNewGoal(state, { ...draft, id: undefined })
      : withGoal(state, editedGoal(active, withLaterChanges(draft, opened, active)));
  });
}

/** No screen calls this. @public */
export async function updateActiveGoal(patch: Partial<WeeklyGoal>): Promise<WeeklyGoal | null> {
  const userId = await prepareChange();
  const written = await changeStore(
    userId,
    (state) => state.activeGoal && { ...state, activeGoal: { ...state.activeGoal, ...patch } },
  );
  if (written) void syncGoalTitleRefs(userId, written.activeGoal);
  return written?.activeGoal ?? null;
}

/** Leaves no history entry, and the reminders scheduled. No screen calls this. @public */
export async function clearActiveGoal(): Promise<void> {
  const userId = await prepareChange();
  await changeStore(userId, (state) => ({ ...state, activeGoal: null }));
  void syncGoalTitleRefs(userId, null);
}

/** Resolves with the goal, changed or not; null without a goal or an amount. */
async function applyWatchEventToGoal(event: WatchEvent): Promise<WeeklyGoal | null> {
  if (event.amount === 0 || event.amount === null) return null;
  let goal: WeeklyGoal | null = null;
  await changeStore(await prepareChange(), (state) => {
    const moved = state.activeGoal && withWatchEvent(state.activeGoal, event, new Date());
    goal = moved ?? state.activeGoal;
    return moved && { ...state, activeGoal: moved };
  });
  return goal;
}

type Addition = {
  amount?: number;
  mediaType?: MediaType;
  showId?: number | null;
  subGoalId?: string | null;
};

export function addGoalProgress({ showId, ...addition }: Addition): Promise<WeeklyGoal | null> {
  return applyWatchEventToGoal({ ...addition, tmdbId: showId, force: true });
}
