import { getCurrentUserId, getLocalUserId, NOT_SIGNED_IN } from '@/core/account/currentUser';
import { createQueue } from '@/core/async/queue';
import { withTimeout } from '@/core/async/timeout';
import type { Row } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { deviceStorage } from '@/core/deviceStorage';
import { bumpEpoch } from '@/core/loading/epochs';
import { createInFlight } from '@/core/loading/memoryCache';
import { logWarning } from '@/core/log';
import { timeOrZero } from '@/core/values/calendarDay';
import { parseJson } from '@/core/values/jsonValues';

import { pushGoalHistory, startOf } from './goalProgress';
import { collectGoalTitleRefs } from './goalTitles';
import type { GoalHistoryEntry, GoalState, WeeklyGoal } from './goalTypes';
import { EMPTY_GOAL_STATE, parseGoalState } from './storedState';

// The goal state lives on the device and is mirrored to the backend; the copy that the user has
// changed last wins.
// An operation resolves its user once, so an account switch cannot redirect its write.

type GoalStateRow = Row<'goal_state'>;

/** An earlier release kept one state here without saying whose it was. */
const LEGACY_KEY = 'vondrel_weekly_goal_v1';
const storageKey = (userId: string) => `${LEGACY_KEY}:${userId}`;

/** Every read-change-write of the state runs in this queue. No request is awaited inside it. */
const enqueue = createQueue();
const shareSync = createInFlight<void>();
/** The users whose copy on the backend could be read at the last try, or seen to be missing. */
const syncedUsers = new Set<string>();

/** Runs requests one at a time and skips those overtaken by a later one of the same user. */
function createLatestQueue() {
  const enqueueRequest = createQueue();
  const latest = new Map<string, unknown>();
  return (userId: string, send: () => Promise<void>) => {
    latest.set(userId, send);
    return enqueueRequest(async () => (latest.get(userId) === send ? send() : undefined));
  };
}

const enqueuePush = createLatestQueue();
const enqueueTitleRefs = createLatestQueue();

/** The user of the stored session, so that goals work offline. Rejects if that cannot be told. */
async function goalOwner(): Promise<string | null> {
  return (await getLocalUserId()) ?? getCurrentUserId();
}

export function resolveUserId(): Promise<string | null> {
  return goalOwner().catch(() => null);
}

export function clearLocalSessionArtifacts(): Promise<void> {
  return deviceStorage.removeItem(LEGACY_KEY);
}

/** Rejects when the device's storage fails. A damaged state has no time, so the backend's wins. */
async function readLocal(userId: string | null) {
  const text = userId && (await deviceStorage.getItem(storageKey(userId)));
  if (!text) return { state: EMPTY_GOAL_STATE, isDamaged: false };
  const parsed = parseGoalState(parseJson(text));
  const isDamaged = parsed.activeGoal === undefined || parsed.history === undefined;
  const state = { ...EMPTY_GOAL_STATE, ...parsed, ...(isDamaged && { updatedAt: null }) };
  return { state, isDamaged };
}

/** The state for display: empty when it cannot be read. To change it, use `changeStore`. */
export async function readStore(): Promise<GoalState> {
  void clearLocalSessionArtifacts();
  return readLocal(await resolveUserId()).then(
    ({ state }) => state,
    () => EMPTY_GOAL_STATE,
  );
}

async function writeLocal(userId: string, state: GoalState): Promise<GoalState> {
  await deviceStorage.setItem(storageKey(userId), JSON.stringify(state));
  bumpEpoch('goals');
  return state;
}

async function writeStore(
  userId: string | null,
  state: GoalState,
  keepTime = false,
): Promise<GoalState> {
  // Always later than the state it replaces, which a device with a faster clock may have stamped.
  const time = Math.max(Date.now(), timeOrZero(state.updatedAt) + 1);
  const updatedAt = (keepTime && state.updatedAt) || new Date(time).toISOString();
  const stamped = { ...state, updatedAt };
  if (!userId) return stamped;
  // Not pushed: another device may have replaced the goal meanwhile. The next sync merges the two.
  if (state.needsMerge || !syncedUsers.has(userId)) {
    return writeLocal(userId, { ...stamped, needsMerge: true });
  }
  await writeLocal(userId, stamped);
  void pushRemoteGoalState(userId, stamped);
  return stamped;
}

/**
 * Changes the stored state in turn with all other writers; `change` returns null to write nothing.
 * A recount is no change by the user, and gives way to one on another device. Resolves with the state
 * written. Rejects when the device's storage cannot be read.
 */
export function changeStore(
  userId: string | null,
  change: (stored: GoalState) => GoalState | null,
  { isRecount = false } = {},
): Promise<GoalState | null> {
  return enqueue(async () => {
    const changed = change((await readLocal(userId)).state);
    return changed && writeStore(userId, changed, isRecount);
  });
}

/** A request sent without the user's session finds no rows, which must not pass for none. */
export async function assertSession(userId: string): Promise<void> {
  const { data } = await supabase.auth.getSession();
  if (data.session?.user.id !== userId) throw new Error(NOT_SIGNED_IN);
}

/** Null when the user has no row. Rejects when the request fails. */
async function pullRemoteGoalState(userId: string): Promise<Partial<GoalState> | null> {
  const { data: row } = await supabase
    .from('goal_state')
    .select('active_goal, history, settings, updated_at')
    .eq('user_id', userId)
    .maybeSingle()
    .throwOnError();
  await assertSession(userId);
  return row && parseGoalState({ ...row, activeGoal: row.active_goal, updatedAt: row.updated_at });
}

/** A push that fails leaves its state to be merged by the next sync. */
function pushRemoteGoalState(userId: string, state: GoalState): Promise<void> {
  return enqueuePush(userId, async () => {
    const row: GoalStateRow = {
      user_id: userId,
      active_goal: state.activeGoal,
      history: state.history,
      settings: state.settings,
      updated_at: state.updatedAt ?? new Date().toISOString(),
    };
    await supabase.from('goal_state').upsert(row, { onConflict: 'user_id' }).throwOnError();
  }).catch(() => keepForMerge(userId, state).catch(() => {}));
}

/** Otherwise a later change of the old goal on another device would replace a goal just saved here. */
function keepForMerge(userId: string, { updatedAt }: GoalState): Promise<void> {
  return enqueue(async () => {
    const { state } = await readLocal(userId);
    if (state.updatedAt !== updatedAt || state.needsMerge) return;
    await writeLocal(userId, { ...state, needsMerge: true });
  });
}

/** Whether the backend's active goal stays, after a change made here without seeing it. */
function isSuperseded(local: GoalState, remote: GoalState): boolean {
  const [own, other] = [local.activeGoal, remote.activeGoal];
  const changedAt = timeOrZero(local.updatedAt);
  if (own && own.id === other?.id) return timeOrZero(remote.updatedAt) > changedAt;
  const begunAt = timeOrZero(other?.createdAt);
  const ended = remote.history.filter(({ id }) => id === own?.id);
  if (!ended.length) return begunAt > changedAt;
  // Progress does not reopen a goal that has ended on another device; an edit not known there does.
  const knownEdits = ended.map(({ editedAt }) => timeOrZero(editedAt));
  return Math.max(begunAt, ...knownEdits) >= timeOrZero(own?.editedAt);
}

/** Older versions of the app drop the time of an edit. */
const entryKey = ({ editedAt: _, ...entry }: GoalHistoryEntry) => JSON.stringify(entry);

/** Not by week numbers: the first days of a year can belong to the last week of the one before. */
const newestFirst = (one: GoalHistoryEntry, other: GoalHistoryEntry) =>
  startOf(other) - startOf(one);

/** Keeps one active goal and everything else that either copy knows, in the history. */
function mergeStates({ needsMerge: _, ...local }: GoalState, remote: GoalState): GoalState {
  const [kept, other] = isSuperseded(local, remote) ? [remote, local] : [local, remote];
  const goal = other.activeGoal;
  const isKnown = [kept.activeGoal, ...kept.history].some((one) => one?.id === goal?.id);
  const { history } = goal && !isKnown ? pushGoalHistory(other, goal) : other;
  const known = new Set(kept.history.map(entryKey));
  const missing = history.filter((entry) => !known.has(entryKey(entry)));
  // As old as the last change by the user, so that a later one on another device still wins.
  const time = Math.max(timeOrZero(local.updatedAt), timeOrZero(remote.updatedAt) + 1);
  const updatedAt = new Date(time).toISOString();
  return { ...kept, history: [...kept.history, ...missing].sort(newestFirst), updatedAt };
}

/** Settles the device's copy against the backend's. Rejects when that cannot be read. */
function sync(userId: string): Promise<void> {
  return shareSync(userId, async () => {
    syncedUsers.delete(userId);
    const remote = await pullRemoteGoalState(userId);
    await enqueue(async () => {
      const { state: local } = await readLocal(userId);
      syncedUsers.add(userId);
      if (local.needsMerge) {
        await writeStore(userId, mergeStates(local, { ...EMPTY_GOAL_STATE, ...remote }), true);
        return;
      }
      const remoteLead = timeOrZero(remote?.updatedAt) - timeOrZero(local.updatedAt);
      if (remote && remoteLead > 0) {
        await writeLocal(userId, { ...local, ...remote });
        return;
      }
      const isWorthPushing = remote ? remoteLead < 0 : local.activeGoal || local.history.length;
      if (isWorthPushing) void pushRemoteGoalState(userId, local);
    });
  });
}

/**
 * Resolves with whether the device's copy is up to date. If not, only the user may change it: an
 * automatic change would make an old goal look like the latest. Never rejects.
 */
export async function syncWithBackend(): Promise<boolean> {
  const userId = await resolveUserId();
  if (!userId) return false;
  return sync(userId).then(
    () => true,
    () => false,
  );
}

/**
 * The state after a sync, for display. Throws when that failed and the device has no copy: the member's
 * goals are not known then, and nothing would pass for none.
 */
export async function readSyncedStore(isSynced: boolean): Promise<GoalState> {
  const state = await readStore();
  if (!isSynced && !state.updatedAt) throw new Error('The goals could not be read.');
  return state;
}

/** Syncs and returns the state in force. Never rejects. */
export async function syncGoalStateFromRemote(): Promise<GoalState> {
  await syncWithBackend();
  return readStore();
}

const PULL_WAIT_MS = 1500;

/**
 * The user whose goal is about to be changed, after a short wait for the backend's copy. Without it
 * the change is merged later, except that a damaged copy is never saved over.
 */
export async function prepareChange(): Promise<string | null> {
  const userId = await goalOwner();
  const { isDamaged } = await readLocal(userId);
  if (!userId) return userId;
  if (isDamaged) await sync(userId);
  else await withTimeout(PULL_WAIT_MS, () => sync(userId)).catch(() => {});
  return userId;
}

export const getGoalsState = syncGoalStateFromRemote;

/** No screen calls this. @public */
export async function getGoalHistory(): Promise<GoalHistoryEntry[]> {
  return (await getGoalsState()).history;
}

/** The list that this run has stored last. Recounts repeat it after every watch. */
let storedTitleRefs: string | undefined;

/** Rewrites the references by which title pages count the goals that name them. Never rejects. */
export async function syncGoalTitleRefs(userId: string | null, goal: WeeklyGoal | null) {
  if (!userId) return;
  const rows = collectGoalTitleRefs(goal).map((ref) => ({ user_id: userId, ...ref }));
  const list = JSON.stringify([userId, rows]);
  await enqueueTitleRefs(userId, async () => {
    if (list === storedTitleRefs) return;
    storedTitleRefs = undefined;
    const cleared = await supabase.from('goal_title_refs').delete().eq('user_id', userId);
    if (cleared.error) return logWarning('[goals] title refs clear failed:', cleared.error);
    if (rows.length) {
      const { error } = await supabase.from('goal_title_refs').insert(rows);
      if (error) return logWarning('[goals] title refs insert failed:', error);
    }
    storedTitleRefs = list;
  }).catch((error) => logWarning('[goals] title refs sync failed:', error));
}
