import { watchedKeyIncludes } from '@/catalog/episodeKeys';
import type { Row } from '@/core/backend/database';
import { isDuplicate } from '@/core/backend/isDuplicate';
import { supabase } from '@/core/backend/supabase';
import { logWarning } from '@/core/log';
import { isSeen, type LibraryRow } from '@/tracking/libraryRow';
import { isTickStored } from '@/tracking/ticks/tickRules';

import { reportWatchLogWritten } from './logWrites';

// Brings the log of a library row in line with entries of the outbox.

type NewWatch = Omit<Row<'watch_log'>, 'logged_at'>;

type LogRow = NewWatch & { watchlist_id: string };

type PendingWatch = {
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

export type WatchPlace = Pick<LogRow, 'id' | 'watchlist_id' | 'season' | 'episode' | 'is_rewatch'>;

type PendingRemoval = {
  entry: WatchPlace;
  passes: number;
  isRemoval: true;
  /** Removes only the watch with this id, otherwise all of the place. */
  isById?: boolean;
  /** The episode may have been ticked again since the first attempt. */
  isRetry?: boolean;
};

export type Pending = PendingWatch | PendingRemoval;

export const isWatch = (pending: Pending): pending is PendingWatch => !('isRemoval' in pending);

/**
 * Missing watches that were sent, with the revision at which the row had their tick. The user may be
 * repeating that very tick; with the same id it is stored once.
 */
const recovered = new Map<string, Pick<PendingWatch, 'entry' | 'revision'>>();
/** The id that a recovered watch gave to its repetition, by the repetition's own id. */
const sentAs = new Map<string, string>();

export function watchKey({ entry, passes }: Pick<Pending, 'entry' | 'passes'>): string {
  const pass = entry.is_rewatch ? passes + 1 : 0;
  return [entry.watchlist_id, entry.season, entry.episode, pass].join(':');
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

/** A tick that only raises the count of a series names no episode, so its watches all look the same. */
const isCounted = ({ entry }: PendingWatch) => entry.media_type === 'tv' && entry.season === null;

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
    if (!watch.onlyIfMissing) return !watch.isRetry || isCounted(watch) || !isLogged(watch);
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
  const due = ofPlaces.filter(
    (removal) => !removal.isRetry || added.has(watchKey(removal)) || !isTicked(row, removal),
  );
  await deleteLogged(
    row,
    due.map(({ entry }) => entry),
  );
}

/** Resolves with false if another account has signed in; throws when a request fails. */
export async function sendRow(userId: string, rowId: string, pending: Pending[]): Promise<boolean> {
  if (!(await isSignedIn(userId))) return false;
  await sendRemovals(rowId, pending);
  const due = await stillToLog(rowId, pending.filter(isWatch));
  // Another account sees none of these rows, which would pass for "nothing to log".
  if (!(await isSignedIn(userId))) return false;
  const entries = due.map((watch) => {
    const id = idToSend(watch);
    if (id !== watch.entry.id) sentAs.set(watch.entry.id, id);
    return { ...watch.entry, id };
  });
  if (entries.length) await insert(entries);
  for (const watch of due) if (!watch.onlyIfMissing) recovered.delete(watchKey(watch));
  return true;
}
