import { getCurrentUserId, getLocalUserId } from '@/core/account/currentUser';
import type { Row, MediaType } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { randomId } from '@/core/values/randomId';
import type { LibraryRow } from '@/tracking/libraryRow';
import { isFirstWatch, type PassRow } from '@/tracking/ticks/tickRules';

import type { Pending } from './logRequests';
import {
  releasePending,
  removeWatch,
  removeWatches,
  savePending,
  sendWatches,
} from './pendingWatches';
import { type DatedEntry, resolveWatchedAt, type WatchDateChoice } from './watchDates';

/** One watch of an episode or film. */
export type WatchLogRow = Row<'watch_log'>;

/** A watch to be logged; season and episode are null for a film. */
export type WatchedEntry = DatedEntry & {
  /** With the same id for `expectWatches` and the log, another tab cannot store the watch twice. */
  id?: string;
  season: number | null;
  episode: number | null;
  name?: string | null;
  runtime?: number | null;
};

type Position = Pick<WatchedEntry, 'season' | 'episode'>;

/** What the log copies from the library row. */
export type LoggedRow = Pick<LibraryRow, 'id' | 'user_id' | 'tmdb_id' | 'media_type'> &
  Partial<
    Pick<
      LibraryRow,
      'title' | 'poster_path' | 'runtime' | 'episode_runtime' | 'rewatch_count' | 'revision'
    >
  > &
  PassRow;

function minutesOf(entry: WatchedEntry, row: LoggedRow): number | null {
  const sources: unknown[] = [entry.runtime, row.runtime, row.episode_runtime];
  const minutes = sources.find((value) => typeof value === 'number' && value > 0);
  return minutes ? Math.round(minutes as number) : null;
}

/** A rewatch pass can hold first watches, of episodes that were not watched before it. */
function isRewatchOf(row: PassRow, { season, episode }: Position, isInPass = false): boolean {
  return isInPass && !isFirstWatch(row, season, episode);
}

function toLogRow(row: LoggedRow, entry: WatchedEntry, choice: WatchDateChoice | null) {
  return {
    id: entry.id ?? randomId(),
    user_id: row.user_id,
    watchlist_id: row.id,
    tmdb_id: row.tmdb_id,
    media_type: row.media_type,
    title: row.title ?? null,
    poster_path: row.poster_path ?? null,
    season: entry.season ?? null,
    episode: entry.episode ?? null,
    episode_name: entry.name || null,
    is_rewatch: isRewatchOf(row, entry, choice?.isRewatch),
    minutes: minutesOf(entry, row),
    watched_at: resolveWatchedAt(choice?.mode, {
      airDate: entry.air_date || entry.release_date,
      otherDate: choice?.otherDate,
    }),
  };
}

const toWatches = (
  row: LoggedRow,
  entries: WatchedEntry[],
  choice: WatchDateChoice | null,
  onlyIfMissing: boolean,
) =>
  entries.map((entry) => ({
    entry: toLogRow(row, entry, choice),
    passes: row.rewatch_count ?? 0,
    revision: row.revision ?? -1,
    onlyIfMissing,
  }));

type UnloggedRow = Pick<LoggedRow, 'id' | 'user_id' | 'rewatch_count'> & PassRow;

const toPlaces = (row: UnloggedRow, positions: Position[], isRewatch = false) =>
  positions.map(({ season, episode }) => ({
    id: randomId(),
    watchlist_id: row.id,
    season,
    episode,
    is_rewatch: isRewatchOf(row, { season, episode }, isRewatch),
  }));

/** The ticks that a write adds to a library row and takes from it. */
type TickChange = { added?: WatchedEntry[]; removed?: Position[] };

/**
 * Call right before the write of ticks, with the row as it is before. Should the response be lost, or the
 * app be closed before it, the log still follows what was stored. After a success, log or unlog as usual;
 * if the write has failed or came to nothing, call `checkExpectedWatches`. Never rejects. Don't await it: a tick need not wait for the
 * device's storage.
 */
export async function expectWatches(
  row: LoggedRow,
  { added = [], removed = [] }: TickChange,
  choice: WatchDateChoice | null = null,
): Promise<void> {
  const removals = toPlaces(row, removed, choice?.isRewatch).map((entry): Pending => ({
    entry,
    passes: row.rewatch_count ?? 0,
    isRemoval: true,
  }));
  const expected = [...toWatches(row, added, choice, true), ...removals];
  if (expected.length) await savePending(row.user_id, expected);
}

/** Brings the log in line with what is stored of a row, after a write that did not succeed. Never rejects. */
export const checkExpectedWatches = (row: Pick<LoggedRow, 'id' | 'user_id'>) =>
  releasePending(row.user_id, row.id);

async function logWatches(
  row: LoggedRow,
  entries: WatchedEntry[] | null | undefined,
  choice: WatchDateChoice | null,
  onlyIfMissing: boolean,
): Promise<void> {
  if (!entries?.length) return;
  await sendWatches(row.user_id, toWatches(row, entries, choice, onlyIfMissing));
}

/**
 * Logs watches of a library row, given as it was before their ticks. Never rejects: what cannot be sent
 * is kept on the device and retried.
 */
export function logEpisodesWatched(
  row: LoggedRow,
  entries: WatchedEntry[] | null | undefined,
  choice: WatchDateChoice | null = null,
): Promise<void> {
  return logWatches(row, entries, choice, false);
}

/**
 * The same for ticks that were found stored already. Logs those that the stored row has and the log lacks;
 * a rewatch once per pass.
 */
export function logMissingWatches(
  row: LoggedRow,
  entries: WatchedEntry[] | null | undefined,
  choice: WatchDateChoice | null = null,
): Promise<void> {
  return logWatches(row, entries, choice, true);
}

/**
 * Removes the watches of these episodes that were logged since the title was added or reset, with
 * `isRewatch` those of the current pass, sent or pending. Never rejects: a removal that cannot be sent is
 * kept on the device and retried.
 */
export async function unlogEpisodes(
  row: UnloggedRow,
  positions: Position[],
  isRewatch = false,
): Promise<void> {
  if (!positions.length) return;
  const places = toPlaces(row, positions, isRewatch);
  await removeWatches(row.user_id, places, row.rewatch_count ?? 0);
}

/** The same for one episode, or with season and episode null for a film. */
export async function unlogEpisode(
  watchlistId: string,
  season: number | null,
  episode: number | null,
  row: LoggedRow | null = null,
  options: { isRewatch?: boolean } | null = null,
): Promise<void> {
  const user_id = row?.user_id ?? (await getLocalUserId());
  if (!user_id) return;
  const target = { ...row, id: watchlistId, user_id };
  await unlogEpisodes(target, [{ season, episode }], options?.isRewatch);
}

/** Removes one watch of a film, logged with this id. Never rejects, like `unlogEpisodes`. */
export async function unlogFilmWatch(
  row: Pick<LoggedRow, 'id' | 'user_id'>,
  id: string,
  isRewatch: boolean,
): Promise<void> {
  const place = { watchlist_id: row.id, season: null, episode: null, is_rewatch: isRewatch };
  await removeWatch(row.user_id, { id, ...place });
}

const PAGE_COLUMNS =
  'id, watchlist_id, tmdb_id, media_type, title, poster_path, season, episode, episode_name, watched_at, is_rewatch';

/** One page of the user's log, newest first and undated watches last; rejects with the backend's error. */
export async function getWatchLogPage(offset = 0, limit = 20, mediaType: MediaType | null = null) {
  const userId = await getCurrentUserId();
  if (!userId) return [];
  let request = supabase.from('watch_log').select(PAGE_COLUMNS).eq('user_id', userId);
  if (mediaType) request = request.eq('media_type', mediaType);
  const { data, error } = await request
    .order('watched_at', { ascending: false, nullsFirst: false })
    .order('id', { ascending: false })
    .range(offset, offset + limit - 1);
  if (error) throw error;
  return data;
}
