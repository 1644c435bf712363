import AsyncStorage from '@react-native-async-storage/async-storage';
import { AppState } from 'react-native';

import { createQueue } from '@/core/async/queue';
import { createSignal } from '@/core/async/signal';
import { logWarning } from '@/core/log';
import { MINUTE_MS } from '@/core/values/calendarDay';
import { randomId } from '@/core/values/randomId';

import { isWatch, type Pending, sendRow, watchKey, type WatchPlace } from './logRequests';

// The watch log's outbox. A watch is saved on the device before it is sent and stays there until the
// backend has it. Its id is made here, so a retry cannot store it twice. A removal waits here too, and so
// does what a write of the library row will mean for the log: the write may arrive although the app is
// closed before its response.

type Saved = Pending & {
  /** The run of the app that is still writing the tick or untick. Only another one sends the entry. */
  expectedBy?: string;
  expectedAt?: number;
};

const THIS_RUN = randomId();

/** Some 3,000 watches. Android stores a value of more than 2 MB, but cannot read it again. */
const MAX_LENGTH = 1_500_000;

const FIRST_RETRY_MS = 5_000;
const LAST_RETRY_MS = 300_000;

const enqueueEdit = createQueue();
/** Inserts and deletes run in order, so an untick never overtakes its tick. */
const enqueueRequest = createQueue();
const sendFailed = createSignal();

const storageKey = (userId: string) => `vondrel_pending_watches_${userId}`;

async function readPending(userId: string): Promise<Saved[]> {
  const text = await AsyncStorage.getItem(storageKey(userId));
  try {
    const saved: unknown = JSON.parse(text ?? '[]');
    return Array.isArray(saved) ? saved : [];
  } catch {
    return [];
  }
}

type Edit = (pending: Saved[]) => Saved[];

/** Resolves with the new list, or with null when the device's storage fails. */
function editPending(userId: string, edit: Edit): Promise<Saved[] | null> {
  return enqueueEdit(async () => {
    try {
      const pending = edit(await readPending(userId));
      const text = JSON.stringify(pending);
      if (text.length > MAX_LENGTH) throw new Error('There are too many.');
      if (pending.length) await AsyncStorage.setItem(storageKey(userId), text);
      else await AsyncStorage.removeItem(storageKey(userId));
      return pending;
    } catch (error) {
      logWarning('[watchLog] saving pending watches failed:', error);
      return null;
    }
  });
}

/** An expected watch, the watch of the stored tick and its removal share an id, and replace each other. */
const savedKey = (one: Pending) =>
  `${one.entry.id}:${isWatch(one) ? one.onlyIfMissing : 'removal'}`;

const keysOf = (pending: Pending[]) => new Set(pending.map(savedKey));

/** The run that expects the entry may be another tab, whose write has yet to arrive. */
const isUnderWay = ({ expectedBy, expectedAt = 0 }: Saved) =>
  expectedBy !== undefined && Math.abs(Date.now() - expectedAt) < MINUTE_MS;

/** Never rejects: what could not be sent stays pending. */
async function send(userId: string, due: Saved[]): Promise<void> {
  try {
    for (const rowId of new Set(due.map(({ entry }) => entry.watchlist_id))) {
      const ofRow = due.filter(({ entry }) => entry.watchlist_id === rowId);
      if (!(await sendRow(userId, rowId, ofRow))) return sendFailed.emit();
      const sent = keysOf(ofRow.filter((one) => !isUnderWay(one)));
      await editPending(userId, (pending) => pending.filter((one) => !sent.has(savedKey(one))));
    }
  } catch (error) {
    logWarning('[watchLog] sending watches failed:', error);
    sendFailed.emit();
  }
}

/** Edits the outbox and sends all that is due. `added` are the edit's new entries. Never rejects. */
function editAndSend(userId: string, edit: Edit, added: Pending[] = []): Promise<void> {
  const saving = editPending(userId, edit);
  return enqueueRequest(async () => {
    const saved = await saving;
    if (!saved) return send(userId, added);
    // Not those dropped since, nor those added since: a delete may be queued before them.
    const keys = keysOf(saved);
    const pending = await enqueueEdit(() => readPending(userId)).catch(() => saved);
    const due = pending.filter((one) => keys.has(savedKey(one)) && one.expectedBy !== THIS_RUN);
    const firstTried = keysOf(added);
    return send(
      userId,
      due.map((one) => (firstTried.has(savedKey(one)) ? one : { ...one, isRetry: true })),
    );
  });
}

function withAdded(pending: Saved[], added: Saved[]): Saved[] {
  const ids = new Set(added.map(({ entry }) => entry.id));
  const repeated = new Set(added.filter(isWatch).map(watchKey));
  // A tick that is repeated after a failure replaces the failed one.
  const isReplaced = (one: Pending) =>
    ids.has(one.entry.id) || (isWatch(one) && one.onlyIfMissing && repeated.has(watchKey(one)));
  return [...pending.filter((one) => !isReplaced(one)), ...added];
}

/** Saves new watches of the user and sends all that are pending. Never rejects. */
export const sendWatches = (userId: string, added: Pending[] = []): Promise<void> =>
  editAndSend(userId, (pending) => withAdded(pending, added), added);

/** Saves entries of a write that is about to be sent. Never rejects. */
export async function savePending(userId: string, expected: Pending[]): Promise<void> {
  const expectedAt = Date.now();
  const held = expected.map((one) => ({ ...one, expectedBy: THIS_RUN, expectedAt }));
  await editPending(userId, (pending) => withAdded(pending, held));
}

/** After the write of a library row has failed: sends what was saved for it. Never rejects. */
export const releasePending = (userId: string, rowId: string): Promise<void> =>
  editAndSend(userId, (pending) =>
    pending.map((one) =>
      one.entry.watchlist_id === rowId ? { ...one, expectedBy: undefined } : one,
    ),
  );

/** Resolves once the watches logged so far were sent, or have failed to be. */
export function afterWatchesSent(): Promise<void> {
  return enqueueRequest(async () => {});
}

/** Drops the user's unsent watches, all or those that match. Resolves once no insert is in flight. */
export async function dropPendingWatches(
  userId: string,
  matches: (entry: WatchPlace) => boolean = () => true,
): Promise<void> {
  await editPending(userId, (pending) => pending.filter(({ entry }) => !matches(entry)));
  await afterWatchesSent();
}

/** Takes back the watches of one library row at these places, sent or not. Never rejects. */
export function removeWatches(userId: string, places: WatchPlace[], passes: number): Promise<void> {
  const removals = places.map((entry): Pending => ({ entry, passes, isRemoval: true }));
  const keys = new Set(removals.map(watchKey));
  const rest = (pending: Saved[]) =>
    pending.filter(({ entry }) => !keys.has(watchKey({ entry, passes })));
  return editAndSend(userId, (pending) => [...rest(pending), ...removals], removals);
}

/** Takes back one watch by the id that it was logged with, sent or not. Never rejects. */
export const removeWatch = (userId: string, entry: WatchPlace): Promise<void> =>
  sendWatches(userId, [{ entry, passes: 0, isRemoval: true, isById: true }]);

/**
 * Runs a request that empties the user's log while no insert is in flight, then drops the unsent
 * watches. If the request fails they are kept.
 */
export function clearLogAndPending<Result>(
  userId: string,
  clear: () => Promise<Result>,
): Promise<Result> {
  return enqueueRequest(async () => {
    const result = await clear();
    await editPending(userId, () => []);
    return result;
  });
}

/**
 * Sends the user's pending watches now, when the app returns to the foreground, and with growing pauses
 * after a failure. Returns a function that stops it.
 */
export function retryPendingWatches(userId: string): () => void {
  let timer: ReturnType<typeof setTimeout> | undefined;
  let pause = FIRST_RETRY_MS;
  async function retry() {
    clearTimeout(timer);
    timer = undefined;
    await sendWatches(userId);
    if (!timer) pause = FIRST_RETRY_MS;
  }
  const unsubscribe = sendFailed.subscribe(() => {
    if (timer) return;
    timer = setTimeout(retry, pause);
    pause = Math.min(pause * 2, LAST_RETRY_MS);
  });
  const foreground = AppState.addEventListener('change', (state) => {
    if (state === 'active') void retry();
  });
  void retry();
  return () => {
    unsubscribe();
    foreground?.remove();
    clearTimeout(timer);
  };
}
