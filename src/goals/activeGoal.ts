import { deviceStorage } from '@/core/deviceStorage';
import { getEpoch } from '@/core/loading/epochs';
import { createInFlight } from '@/core/loading/memoryCache';
import { logWarning } from '@/core/log';

import { recountGoal } from './counting';
import { isGoalComplete, pushGoalHistory } from './goalProgress';
import { fetchGoalSources } from './goalSources';
import {
  assertSession,
  changeStore,
  readStore,
  readSyncedStore,
  resolveUserId,
  syncGoalTitleRefs,
  syncWithBackend,
} from './goalStore';
import { collectGoalTitleRefs } from './goalTitles';
import type { GoalSettings, GoalState, WeeklyGoal } from './goalTypes';
import { cancelGoalNotifications, maybeNotifyGoalCelebration } from './reminders';

const CELEBRATED_KEY = 'vondrel_goal_celebrated_id';

const shareRun = createInFlight<WeeklyGoal | null>();
let runsStarted = 0;
let lastRunApplied = 0;

/** A count is valid for a goal only while these are unchanged. */
const identityOf = (goal: WeeklyGoal) =>
  JSON.stringify([goal.id, goal.createdAt, goal.type, goal.target, collectGoalTitleRefs(goal)]);

const progressOf = ({ current, target, dailyActivity, activityFrom, subGoals }: WeeklyGoal) =>
  JSON.stringify([current, target, dailyActivity, activityFrom, subGoals]);

async function reconcileActiveGoalFromWatchLogUnlocked(): Promise<WeeklyGoal | null> {
  const userId = await resolveUserId();
  const counted = (await readStore()).activeGoal;
  if (!userId || !counted) return null;
  const run = ++runsStarted;
  const now = new Date();
  let sources;
  try {
    sources = await fetchGoalSources(userId, counted, now);
    await assertSession(userId);
  } catch (error) {
    logWarning('[goals] recount failed:', error);
    return counted;
  }

  let goal = null as WeeklyGoal | null;
  let wasReplaced = false;
  const recount = (state: GoalState) => {
    const stored = (goal = state.activeGoal);
    // A run that started later has seen a newer log.
    if (!stored || run < lastRunApplied) return null;
    wasReplaced = identityOf(stored) !== identityOf(counted);
    if (wasReplaced) return null;
    lastRunApplied = run;
    goal = recountGoal(stored, sources, now);
    return progressOf(goal) === progressOf(stored) ? null : { ...state, activeGoal: goal };
  };
  await changeStore(userId, recount, { isRecount: true });
  return wasReplaced ? reconcileActiveGoalFromWatchLogUnlocked() : goal;
}

/**
 * Recounts the active goal; it never archives. Callers share a run unless the log was written since
 * it began. When a read fails, the goal is returned as stored.
 */
export async function reconcileActiveGoalFromWatchLog(): Promise<WeeklyGoal | null> {
  const key = `${await resolveUserId()}:${getEpoch('watchLog')}`;
  return shareRun(key, reconcileActiveGoalFromWatchLogUnlocked);
}

/**
 * Syncs first: a recount is a write, and must not push a goal that another device has replaced.
 * Resolves with whether the sync succeeded; otherwise nothing is recounted.
 */
export async function syncAndReconcile(): Promise<boolean> {
  if (!(await syncWithBackend())) return false;
  await reconcileActiveGoalFromWatchLog().catch((error) =>
    logWarning('[goals] saving the recount failed:', error),
  );
  return true;
}

/** Costs no request for a member without a goal. Never rejects. */
export async function recountAfterWatch(): Promise<void> {
  if ((await readStore()).activeGoal) await syncAndReconcile();
}

async function celebrateOnce(goal: WeeklyGoal, settings: GoalSettings): Promise<void> {
  if ((await deviceStorage.getItem(CELEBRATED_KEY)) === goal.id) return;
  await maybeNotifyGoalCelebration(goal, settings);
  await deviceStorage.setItem(CELEBRATED_KEY, goal.id);
}

/** Moves a complete goal to the history; resolves with whether there was one. */
async function archiveCompletedActiveGoal(): Promise<boolean> {
  const userId = await resolveUserId();
  let goal = null as WeeklyGoal | null;
  const written = await changeStore(userId, (state) => {
    goal = state.activeGoal;
    if (!goal || !isGoalComplete(goal)) return null;
    return { ...pushGoalHistory(state, goal), activeGoal: null };
  });
  if (!written || !goal) return false;
  void syncGoalTitleRefs(userId, null);
  // Queued at once, so it cannot cancel the reminders of a goal created during the celebration.
  const cancelling = cancelGoalNotifications();
  await celebrateOnce(goal, written.settings).catch(() => {});
  await cancelling;
  return true;
}

/**
 * With `reconcile` the goal is recounted first; one that is then complete is archived: null. When the
 * backend cannot be read, this is the goal as the device has it, and without a copy this throws.
 */
export async function getActiveGoal({ reconcile = false } = {}): Promise<WeeklyGoal | null> {
  const userId = await resolveUserId();
  const isSynced = await (reconcile ? syncAndReconcile() : syncWithBackend());
  if (isSynced && reconcile) await archiveCompletedActiveGoal();
  const { activeGoal, updatedAt } = await readSyncedStore(isSynced);
  // A state without a time was never written or could not be read: it says nothing about the titles.
  const isCurrent = isSynced && updatedAt && userId === (await resolveUserId());
  if (isCurrent) void syncGoalTitleRefs(userId, activeGoal);
  return activeGoal;
}
