import { getCurrentUserId } from '@/core/currentUser';
import type { NewRow, Row } from '@/core/database';
import { bumpEpoch } from '@/core/epochs';
import { supabase } from '@/core/supabase';
import type { LibraryRow } from '@/tracking/libraryRow';

import { type DatedEntry, resolveWatchedAt, type WatchDateChoice } from './watchDates';

/** One watch of an episode or film. */
export type WatchLogRow = Row<'watch_log'>;

/** A watch to be logged; season and episode are null for a film. */
export type WatchedEntry = DatedEntry & {
  season: number | null;
  episode: number | null;
  name?: string | null;
  runtime?: number | null;
};

/** What the log copies from the library row. */
export type LoggedRow = Pick<LibraryRow, 'id' | 'tmdb_id' | 'media_type'> &
  Partial<Pick<LibraryRow, 'title' | 'poster_path' | 'runtime' | 'episode_runtime'>>;

function minutesOf(entry: WatchedEntry, row: LoggedRow): number | null {
  const sources: unknown[] = [entry.runtime, row.runtime, row.episode_runtime];
  const minutes = sources.find((value) => typeof value === 'number' && value > 0);
  return minutes ? Math.round(minutes as number) : null;
}

function toLogRow(
  userId: string,
  row: LoggedRow,
  entry: WatchedEntry,
  choice: WatchDateChoice | null,
): NewRow<'watch_log'> {
  return {
    user_id: userId,
    watchlist_id: row.id,
    tmdb_id: row.tmdb_id,
    media_type: row.media_type,
    title: row.title ?? null,
    poster_path: row.poster_path ?? null,
    season: entry.season ?? null,
    episode: entry.episode ?? null,
    episode_name: entry.name || null,
    is_rewatch: choice?.isRewatch ?? false,
    minutes: minutesOf(entry, row),
    watched_at: resolveWatchedAt(choice?.mode, {
      airDate: entry.air_date || entry.release_date,
      otherDate: choice?.otherDate,
    }),
  };
}

/** Logs watches of a library row in one request. A refused one leaves no trace. */
export async function logEpisodesWatched(
  row: LoggedRow,
  entries: WatchedEntry[] | null | undefined,
  choice: WatchDateChoice | null = null,
): Promise<void> {
  if (!entries?.length) return;
  const userId = await getCurrentUserId();
  if (!userId) return;
  const { error } = await supabase
    .from('watch_log')
    .insert(entries.map((entry) => toLogRow(userId, row, entry, choice)));
  if (!error) bumpEpoch('watchLog');
}

/** Takes back every watch of one episode or film that was logged with the same rewatch flag. */
export async function unlogEpisode(
  watchlistId: string,
  season: number | null,
  episode: number | null,
  _row: LoggedRow | null = null,
  options: { isRewatch?: boolean } | null = null,
): Promise<void> {
  let request = supabase
    .from('watch_log')
    .delete()
    .eq('watchlist_id', watchlistId)
    .eq('is_rewatch', options?.isRewatch ?? false);
  request = season == null ? request.is('season', null) : request.eq('season', season);
  request = episode == null ? request.is('episode', null) : request.eq('episode', episode);
  const { error } = await request;
  if (!error) bumpEpoch('watchLog');
}

const PAGE_COLUMNS =
  'id, watchlist_id, tmdb_id, media_type, title, poster_path, season, episode, episode_name, watched_at, is_rewatch';

/** One page of the member's log, newest first and undated watches last; rejects with the backend's error. */
export async function getWatchLogPage(offset = 0, limit = 20, mediaType: string | null = null) {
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
