import { getCurrentUserId, getLocalUserId } from '@/core/account/currentUser';
import type { Row, MediaType } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import type { KeyChange } from '@/tracking/keyChange';
import type { LibraryPatch, LibraryRow } from '@/tracking/libraryRow';
import { updateLibraryRow } from '@/tracking/libraryWrites';
import { isFirstWatch, type PassRow } from '@/tracking/ticks/tickRules';

import { reportWatchLogWritten } from './logWrites';
import { type DatedEntry, resolveWatchedAt, type WatchDateChoice } from './watchDates';

/** One watch of an episode or film. */
export type WatchLogRow = Row<'watch_log'>;

/** A watch to be logged; season and episode are null for a film. */
export type WatchedEntry = DatedEntry & {
  season: number | null;
  episode: number | null;
  name?: string | null;
  /** In minutes; the library row's by default. */
  runtime?: number | null;
};

/** The ticks that a write adds to a library row and takes from it. */
type TickChange = {
  added?: WatchedEntry[];
  removed?: Pick<WatchedEntry, 'season' | 'episode'>[];
  /** The playback session that the write ends. */
  viewing?: string;
};

/**
 * What a write of ticks means for the watch log, as a column of its patch: the database stores both or
 * neither. `before` is the row without the write. An untick removes the watches logged since the title was
 * added or reset, with `isRewatch` those of the current pass.
 */
export function watchLogChanges(
  before: PassRow,
  { added = [], removed = [], viewing }: TickChange,
  choice: WatchDateChoice | null = null,
): Pick<LibraryPatch, 'watch_log_changes'> {
  if (!added.length && !removed.length && !viewing) return {};
  const loggedEpisode = ({ season, episode }: Pick<WatchedEntry, 'season' | 'episode'>) => ({
    season,
    episode,
    // A rewatch pass can hold first watches, of episodes that were not watched before it.
    is_rewatch: Boolean(choice?.isRewatch) && !isFirstWatch(before, season, episode),
  });
  const watches = added.map((entry) => ({
    ...loggedEpisode(entry),
    episode_name: entry.name || null,
    runtime: Math.round(entry.runtime ?? 0),
    watched_at: resolveWatchedAt(choice?.mode, {
      airDate: entry.air_date || entry.release_date,
      otherDate: choice?.otherDate,
    }),
  }));
  return { watch_log_changes: { added: watches, removed: removed.map(loggedEpisode), viewing } };
}

/** For ticks without a date, as in a group's checklist: they are not logged, but the member's groups hear of them. */
export const unloggedTicks = ({ add, remove }: KeyChange) =>
  ({ watch_log_changes: { unlogged: { added: add, removed: remove } } }) satisfies LibraryPatch;

async function changeLog(rowId: string, changes: LibraryPatch): Promise<void> {
  if (!(await getLocalUserId())) return;
  await updateLibraryRow(rowId, changes).then(reportWatchLogWritten, () => {});
}

/** Logs watches without a tick; never rejects. No screen calls this. @public */
export async function logEpisodesWatched(
  row: PassRow & Pick<LibraryRow, 'id'>,
  entries: WatchedEntry[] | null | undefined,
  choice: WatchDateChoice | null = null,
): Promise<void> {
  if (entries?.length) await changeLog(row.id, watchLogChanges(row, { added: entries }, choice));
}

/** Removes those of an episode or film without an untick; never rejects. No screen calls this. @public */
export function unlogEpisode(
  watchlistId: string,
  season: number | null,
  episode: number | null,
  row: PassRow | null = null,
  options: { isRewatch?: boolean } | null = null,
): Promise<void> {
  const removed = [{ season, episode }];
  return changeLog(watchlistId, watchLogChanges(row ?? {}, { removed }, options));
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
