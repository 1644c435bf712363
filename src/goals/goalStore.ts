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

import { collectGoalTitleRefs } from './goalTitles';
import type { GoalHistoryEntry, GoalState, WeeklyGoal } from './goalTypes';
import { mergeStates } from './mergeStates';
import { EMPTY_GOAL_STATE, parseGoalState } from './storedState';

// Every change is made to the device's copy of the goal state, which is then sent to the backend. If
// another device has written there since the last sync, nothing is sent, and the next sync merges both.
// An operation resolves its user once, so an account switch cannot redirect its write.

type GoalStateRow = Row<'goal_state'>;

/** An earlier release kept one state here without saying whose it was. */
const LEGACY_KEY = 'vondrel_weekly_goal_v1';
const storageKey = (userId: string) => `${LEGACY_KEY}:${userId}`;

/** Every read-change-write of the state runs in this queue. No request is awaited inside it. */
const enqueue = createQueue();
const shareSync = createInFlight<void>();

/** Runs requests one at a time and skips those overtaken by a later one of the same user. */
function createLatestQueue(enqueueRequest = createQueue()) {
  const latest = new Map<string, unknown>();
  return (userId: string, send: () => Promise<void>) => {
    latest.set(userId, send);
    return enqueueRequest(async () => (latest.get(userId) === send ? send() : undefined));
  };
}

/** Pulls and pushes take turns, so that no pull returns what a push has replaced. */
const enqueueExchange = createQueue();
const enqueuePush = createLatestQueue(enqueueExchange);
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

/** Rejects when the device's storage cannot be read. A damaged state has no time, so the backend's replaces it. */
async function readLocal(userId: string | null) {
  const text = userId && (await deviceStorage.getItem(storageKey(userId)));
  if (!text) return { state: EMPTY_GOAL_STATE, isDamaged: false };
  const parsed = parseGoalState(parseJson(text));
  const isDamaged = parsed.activeGoal === undefined || parsed.history === undefined;
  const times = isDamaged && { updatedAt: null, syncedAt: null };
  return { state: { ...EMPTY_GOAL_STATE, ...parsed, ...times }, isDamaged };
}

/** The state for display: empty when it cannot be read. To change it, use `changeStore`. */
export async function readStore(): Promise<GoalState> {
  void clearLocalSessionArtifacts();
  return readLocal(await resolveUserId()).then(
    ({ state }) => state,
    () => EMPTY_GOAL_STATE,
  );
}

async function writeLocal(userId: string, state: GoalState): Promise<void> {
  await deviceStorage.setItem(storageKey(userId), JSON.stringify(state));
  bumpEpoch('goals');
}

/**
 * Changes the stored state in turn with all other writers; `change` returns null to write nothing.
 * A recount is no change by the user, and gives way to any on another device. Resolves with the state
 * written. Rejects when the device's storage cannot be read.
 */
export function changeStore(
  userId: string | null,
  change: (stored: GoalState) => GoalState | null,
  { isRecount = false } = {},
): Promise<GoalState | null> {
  return enqueue(async () => {
    const changed = change((await readLocal(userId)).state);
    if (!changed) return null;
    // Always later than the state it replaces, which a device with a faster clock may have stamped.
    const time = Math.max(Date.now(), timeOrZero(changed.updatedAt) + 1);
    const state = isRecount ? changed : { ...changed, updatedAt: new Date(time).toISOString() };
    if (userId) {
      await writeLocal(userId, state);
      void push(userId);
    }
    return state;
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

/** Sends the device's copy, unless another device has written since the last sync. Never rejects. */
function push(userId: string): Promise<void> {
  return enqueuePush(userId, async () => {
    const { state } = await readLocal(userId);
    if (!state.updatedAt) return;
    const row: GoalStateRow = {
      user_id: userId,
      active_goal: state.activeGoal,
      history: state.history,
      settings: state.settings,
      updated_at: state.updatedAt,
    };
    const table = supabase.from('goal_state');
    const write = state.syncedAt
      ? table.update(row).eq('user_id', userId).eq('updated_at', state.syncedAt)
      : table.insert(row);
    const { data: written } = await write.select('updated_at').throwOnError();
    if (!written[0]) return;
    const syncedAt = written[0].updated_at;
    await enqueue(async () => {
      const { state: stored } = await readLocal(userId);
      const latest = { ...stored, syncedAt, syncedGoal: state.activeGoal };
      await deviceStorage.setItem(storageKey(userId), JSON.stringify(latest));
    });
  }).catch(() => {});
}

/** The device's copy and the backend's write the same time differently. */
const isSameTime = (one: string | null, other: string | null) =>
  timeOrZero(one) === timeOrZero(other);

const hasUnsent = ({ updatedAt, syncedAt }: GoalState) => !isSameTime(updatedAt, syncedAt);

/** The device's copy after a look at the backend's. They are merged only if both have changed. */
function settle(local: GoalState, remote: Partial<GoalState> | null): GoalState {
  const synced = { syncedAt: remote?.updatedAt ?? null, syncedGoal: remote?.activeGoal ?? null };
  if (isSameTime(synced.syncedAt, local.syncedAt)) return local;
  if (remote && !hasUnsent(local)) return { ...local, ...remote, ...synced };
  return { ...mergeStates(local, { ...EMPTY_GOAL_STATE, ...remote }), ...synced };
}

/** Settles the device's copy against the backend's. Rejects when that cannot be read. */
function sync(userId: string): Promise<void> {
  return shareSync(userId, () =>
    enqueueExchange(async () => {
      const remote = await pullRemoteGoalState(userId);
      await enqueue(async () => {
        const { state } = await readLocal(userId);
        const settled = settle(state, remote);
        if (settled !== state) await writeLocal(userId, settled);
        if (hasUnsent(settled)) void push(userId);
      });
    }),
  );
}

/**
 * Resolves with whether the device's copy is up to date. If not, only the user may change it, as its goal
 * may have ended on another device. Never rejects.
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
