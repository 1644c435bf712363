import AsyncStorage from '@react-native-async-storage/async-storage';
import { AppState } from 'react-native';

import { watchedKeyIncludes } from '@/catalog/episodeKeys';
import { createQueue } from '@/core/async/queue';
import { createSignal } from '@/core/async/signal';
import type { Row } from '@/core/backend/database';
import { isDuplicate } from '@/core/backend/isDuplicate';
import { supabase } from '@/core/backend/supabase';
import { logWarning } from '@/core/log';
import { randomId } from '@/core/values/randomId';
import { isSeen, type LibraryRow } from '@/tracking/libraryRow';
import { isTickStored } from '@/tracking/ticks/tickRules';

import { reportWatchLogWritten } from './logWrites';

// The watch log's outbox. A watch is saved on the device before it is sent and stays there until the
// backend has it. Its id is made here, so a retry cannot store it twice. A removal that failed waits
// here too, and so does what a write of the library row will mean for the log: the write may arrive
// although the app is closed before its response.

type NewWatch = Omit<Row<'watch_log'>, 'logged_at'>;

type LogRow = NewWatch & { watchlist_id: string };

type Expected = {
  /** The run of the app that is still writing the tick or untick. Only a later one sends the entry. */
  expectedBy?: string;
};

type PendingWatch = Expected & {
  entry: LogRow;
  /** The row's finished rewatch passes before this watch. */
  passes: number;
  /** The row's revision before this watch, -1 for a title that its tick added. */
  revision: number;
  /** Sent only if the library row has the tick and the log lacks it. */
  onlyIfMissing: boolean;
  /** Another device may have logged the same tick since the first attempt. */
  isRetry?: boolean;
};

type WatchPlace = Pick<LogRow, 'id' | 'watchlist_id' | 'season' | 'episode' | 'is_rewatch'>;

type PendingRemoval = Expected & {
  entry: WatchPlace;
  passes: number;
  isRemoval: true;
  /** Removes only the watch with this id. Otherwise all of the place, if the row still lacks the tick. */
  isById?: boolean;
};

export type Pending = PendingWatch | PendingRemoval;

const THIS_RUN = randomId();

const isWatch = (pending: Pending): pending is PendingWatch => !('isRemoval' in pending);

const FIRST_RETRY_MS = 5_000;
const LAST_RETRY_MS = 300_000;

const enqueueEdit = createQueue();
/** Inserts and deletes run in order, so an untick never overtakes its tick. */
const enqueueRequest = createQueue();
const sendFailed = createSignal();
/**
 * Missing watches that were sent, with the revision at which the row had their tick. The user may be
 * repeating that very tick; with the same id it is stored once.
 */
const recovered = new Map<string, Pick<PendingWatch, 'entry' | 'revision'>>();
/** The id that a recovered watch gave to its repetition, by the repetition's own id. */
const sentAs = new Map<string, string>();

const storageKey = (userId: string) => `vondrel_pending_watches_${userId}`;

function watchKey({ entry, passes }: Pending): string {
  const pass = entry.is_rewatch ? passes + 1 : 0;
  return [entry.watchlist_id, entry.season, entry.episode, pass].join(':');
}

async function readPending(userId: string): Promise<Pending[]> {
  const text = await AsyncStorage.getItem(storageKey(userId));
  try {
    const saved: unknown = JSON.parse(text ?? '[]');
    return Array.isArray(saved) ? saved : [];
  } catch {
    return [];
  }
}

/** Resolves with the new list, or with null when the device's storage fails. */
function editPending(userId: string, edit: (pending: Pending[]) => Pending[]) {
  return enqueueEdit(async () => {
    try {
      const pending = edit(await readPending(userId));
      if (pending.length) await AsyncStorage.setItem(storageKey(userId), JSON.stringify(pending));
      else await AsyncStorage.removeItem(storageKey(userId));
      return pending;
    } catch (error) {
      logWarning('[watchLog] saving pending watches failed:', error);
      return null;
    }
  });
}

async function isSignedIn(userId: string): Promise<boolean> {
  return (await supabase.auth.getSession()).data.session?.user.id === userId;
}

function isTicked(row: LibraryRow, { entry, passes }: Pending): boolean {
  const { season, episode } = entry;
  if (!entry.is_rewatch) {
    if (season !== null && episode !== null) return isTickStored(row, { season, episode }, false);
    // A film that is planned again keeps its count.
    return row.watched_count > 0 && (row.media_type === 'tv' || isSeen(row));
  }
  // The tick that closes a pass empties its keys.
  return row.rewatch_count > passes || watchedKeyIncludes(row.rewatch_episodes, season, episode);
}

async function readRow(id: string): Promise<LibraryRow | null> {
  return (await supabase.from('watchlist').select().eq('id', id).maybeSingle().throwOnError()).data;
}

/** Since when a watch counts towards the row's progress, or its current rewatch pass. */
const startOf = (row: LibraryRow, isRewatch: boolean) =>
  (isRewatch && row.rewatch_started_at) || row.progress_started_at;

/** A tick made after the row was seen with the earlier one is a new watch: of a film planned again, say. */
function idToSend(watch: PendingWatch): string {
  const earlier = recovered.get(watchKey(watch));
  return earlier && watch.revision < earlier.revision ? earlier.entry.id : watch.entry.id;
}

/** Leaves out watches that are logged already, and `onlyIfMissing` ones whose tick never reached the row. */
async function stillToLog(rowId: string, watches: PendingWatch[]): Promise<PendingWatch[]> {
  if (!watches.some((watch) => watch.onlyIfMissing || watch.isRetry)) return watches;
  const [row, { data: log }] = await Promise.all([
    readRow(rowId),
    supabase
      .from('watch_log')
      .select('season, episode, is_rewatch, logged_at')
      .eq('watchlist_id', rowId)
      .throwOnError(),
  ]);
  const current = log.filter(
    (one) => row && Date.parse(one.logged_at) >= Date.parse(startOf(row, one.is_rewatch)),
  );
  const isLogged = ({ entry }: PendingWatch) =>
    current.some(
      ({ season, episode, is_rewatch }) =>
        season === entry.season && episode === entry.episode && is_rewatch === entry.is_rewatch,
    );
  return watches.filter((watch) => {
    if (!watch.onlyIfMissing) return !watch.isRetry || !isLogged(watch);
    if (!row || !isTicked(row, watch) || isLogged(watch)) return false;
    const entry = { ...watch.entry, id: idToSend(watch) };
    recovered.set(watchKey(watch), { entry, revision: row.revision });
    return true;
  });
}

async function insert(entries: NewWatch[]): Promise<void> {
  const { error } = await supabase
    .from('watch_log')
    .upsert(entries, { onConflict: 'id', ignoreDuplicates: true });
  if (!error || isDuplicate(error)) {
    reportWatchLogWritten();
  } else if (error.code === '23503' && entries[0]?.watchlist_id) {
    // The title has left the library since; its history outlives it.
    await insert(entries.map((entry) => ({ ...entry, watchlist_id: null })));
  } else if (/^2[23]/.test(error.code)) {
    // Invalid data: no retry would get it in.
    logWarning('[watchLog] watches refused:', error);
  } else {
    throw error;
  }
}

/** Deletes the watches that the current progress of a library row has at these places. */
async function deleteLogged(row: LibraryRow, places: WatchPlace[]): Promise<void> {
  const bySeason = new Map<string, WatchPlace[]>();
  for (const place of places) {
    const key = `${place.season}:${place.is_rewatch}`;
    bySeason.set(key, [...(bySeason.get(key) ?? []), place]);
  }
  for (const ofSeason of bySeason.values()) {
    const { watchlist_id, is_rewatch, season } = ofSeason[0]!;
    const episodes = ofSeason.flatMap(({ episode }) => episode ?? []);
    let request = supabase
      .from('watch_log')
      .delete()
      .match({ watchlist_id, is_rewatch })
      .gte('logged_at', startOf(row, is_rewatch));
    request = season === null ? request.is('season', null) : request.eq('season', season);
    request = episodes.length ? request.in('episode', episodes) : request.is('episode', null);
    await request.throwOnError();
    reportWatchLogWritten();
  }
}

async function deleteById(removals: PendingRemoval[]): Promise<void> {
  if (!removals.length) return;
  const ids = removals.map(({ entry }) => sentAs.get(entry.id) ?? entry.id);
  await supabase.from('watch_log').delete().in('id', ids).throwOnError();
  reportWatchLogWritten();
}

/**
 * An episode that was ticked again meanwhile keeps its watches, unless the new one is about to be sent from
 * here as well.
 */
async function sendRemovals(rowId: string, pending: Pending[]): Promise<void> {
  const removals = pending.filter((one) => 'isRemoval' in one);
  const added = new Set(pending.filter((one) => isWatch(one) && !one.onlyIfMissing).map(watchKey));
  await deleteById(removals.filter((removal) => removal.isById));
  const ofPlaces = removals.filter((removal) => !removal.isById);
  const row = ofPlaces.length ? await readRow(rowId) : null;
  if (!row) return;
  const due = ofPlaces.filter((removal) => added.has(watchKey(removal)) || !isTicked(row, removal));
  await deleteLogged(
    row,
    due.map(({ entry }) => entry),
  );
}

async function forgetPending(userId: string, done: Pending[]): Promise<void> {
  const ids = new Set(done.map(({ entry }) => entry.id));
  await editPending(userId, (pending) => pending.filter(({ entry }) => !ids.has(entry.id)));
}

async function sendRow(userId: string, rowId: string, watches: Pending[]): Promise<void> {
  await sendRemovals(rowId, watches);
  const due = await stillToLog(rowId, watches.filter(isWatch));
  // Another account sees none of these rows, which would pass for "nothing to log".
  if (!(await isSignedIn(userId))) return;
  const entries = due.map((watch) => {
    const id = idToSend(watch);
    if (id !== watch.entry.id) sentAs.set(watch.entry.id, id);
    return { ...watch.entry, id };
  });
  if (entries.length) await insert(entries);
  for (const watch of due) if (!watch.onlyIfMissing) recovered.delete(watchKey(watch));
  await forgetPending(userId, watches);
}

/** Never rejects: what could not be sent stays pending. */
async function send(userId: string, watches: Pending[]): Promise<void> {
  try {
    for (const rowId of new Set(watches.map(({ entry }) => entry.watchlist_id))) {
      if (!(await isSignedIn(userId))) return sendFailed.emit();
      const ofRow = watches.filter(({ entry }) => entry.watchlist_id === rowId);
      await sendRow(userId, rowId, ofRow);
    }
  } catch (error) {
    logWarning('[watchLog] sending watches failed:', error);
    sendFailed.emit();
  }
}

function withAdded(pending: Pending[], added: Pending[]): Pending[] {
  const ids = new Set(added.map(({ entry }) => entry.id));
  const repeated = new Set(added.filter(isWatch).map(watchKey));
  // A tick that is repeated after a failure replaces the failed one.
  const isReplaced = (one: Pending) =>
    ids.has(one.entry.id) || (isWatch(one) && one.onlyIfMissing && repeated.has(watchKey(one)));
  return [...pending.filter((one) => !isReplaced(one)), ...added];
}

/** Saves entries of a write that is about to be sent. Never rejects. */
export async function savePending(userId: string, expected: Pending[]): Promise<void> {
  const held = expected.map((one) => ({ ...one, expectedBy: THIS_RUN }));
  await editPending(userId, (pending) => withAdded(pending, held));
}

/** After the write of a library row has failed: sends what was saved for it. Never rejects. */
export function releasePending(userId: string, rowId: string): Promise<void> {
  void editPending(userId, (pending) =>
    pending.map((one) =>
      one.entry.watchlist_id === rowId ? { ...one, expectedBy: undefined } : one,
    ),
  );
  return sendWatches(userId);
}

/** Saves new watches of the user and sends all that are pending. Never rejects. */
export function sendWatches(userId: string, added: Pending[] = []): Promise<void> {
  const saving = editPending(userId, (pending) => withAdded(pending, added));
  return enqueueRequest(async () => {
    const saved = await saving;
    if (!saved) return send(userId, added);
    // Not those dropped since, nor those added since: a delete may be queued before them.
    const ids = new Set(saved.map(({ entry }) => entry.id));
    const pending = await enqueueEdit(() => readPending(userId)).catch(() => saved);
    const due = pending.filter(
      ({ entry, expectedBy }) => ids.has(entry.id) && expectedBy !== THIS_RUN,
    );
    const firstTried = new Set(added.map(({ entry }) => entry.id));
    return send(
      userId,
      due.map((one) => (firstTried.has(one.entry.id) ? one : { ...one, isRetry: true })),
    );
  });
}

/** Resolves once the watches logged so far were sent, or have failed to be. */
export function afterWatchesSent(): Promise<void> {
  return enqueueRequest(async () => {});
}

/** Replaces the watches that match by these removals, and resolves once no insert is in flight. */
function replaceWatches(
  userId: string,
  matches: (entry: WatchPlace) => boolean,
  removals: PendingRemoval[],
  deleteSent: () => Promise<void>,
): Promise<void> {
  const held = removals.map((one) => ({ ...one, expectedBy: THIS_RUN }));
  const replacing = editPending(userId, (pending) => [
    ...pending.filter(({ entry }) => !matches(entry)),
    ...held,
  ]);
  return enqueueRequest(async () => {
    await replacing;
    for (const [key, { entry }] of recovered) if (matches(entry)) recovered.delete(key);
    await deleteSent();
  });
}

/** Drops the user's unsent watches, all or those that match. Resolves once no insert is in flight. */
export const dropPendingWatches = (
  userId: string,
  matches: (entry: WatchPlace) => boolean = () => true,
): Promise<void> => replaceWatches(userId, matches, [], async () => {});

/**
 * Drops the watches that match and deletes them from the log before any later watch goes out. What fails,
 * or is broken off as the app is closed, is retried. Never rejects.
 */
async function remove(
  userId: string,
  removals: PendingRemoval[],
  matches: (entry: WatchPlace) => boolean,
  deleteSent: () => Promise<void>,
): Promise<void> {
  try {
    await replaceWatches(userId, matches, removals, async () => {
      await deleteSent();
      // Under another account the request succeeds and deletes nothing.
      if (!(await isSignedIn(userId))) throw new Error('The account has changed.');
      await forgetPending(userId, removals);
    });
  } catch (error) {
    logWarning('[watchLog] removing watches failed:', error);
    void sendWatches(userId, removals);
  }
}

/** Takes back the watches of one library row at these places, sent or not. Never rejects. */
export function removeWatches(userId: string, places: WatchPlace[], passes: number): Promise<void> {
  const removals = places.map((entry) => ({ entry, passes, isRemoval: true }) as const);
  const placeKey = (entry: WatchPlace) => watchKey({ entry, passes, isRemoval: true });
  const keys = new Set(places.map(placeKey));
  return remove(
    userId,
    removals,
    (entry) => keys.has(placeKey(entry)),
    async () => {
      const row = await readRow(places[0]!.watchlist_id);
      if (row) await deleteLogged(row, places);
    },
  );
}

/** Takes back one watch by the id that it was logged with, sent or not. Never rejects. */
export function removeWatch(userId: string, entry: WatchPlace): Promise<void> {
  const removals: PendingRemoval[] = [{ entry, passes: 0, isRemoval: true, isById: true }];
  const isSame = ({ id }: WatchPlace) => id === entry.id;
  return remove(userId, removals, isSame, () => deleteById(removals));
}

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
    recovered.clear();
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
