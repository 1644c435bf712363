import { getCachedDetails, getMovieDetails, getTvShowDetails } from '@/catalog/tmdb';
import { datePart } from '@/core/calendarDay';
import type { MediaType } from '@/core/database';
import { inBatches } from '@/core/inBatches';
import { logWarning } from '@/core/log';
import { supabase } from '@/core/supabase';
import { epCode } from '@/tracking/episodeKeys';
import type { LibraryRow } from '@/tracking/libraryRow';
import { writeIfUnchanged } from '@/tracking/progressWrites';
import { lastAiredPlace, upNextPlace } from '@/tracking/rowFields';

import {
  buildLastAiredHealPatch,
  needsLastAiredRefresh,
  recentReleaseWindow,
  type ReleaseWindow,
} from './lastAired';
import { type HealableRow, resolveLastAiredEpisode } from './lastAiredHeal';

/** A title of the library that came out within the last 30 days. */
export type RecentlyReleasedItem = {
  key: string;
  /** The library row of a series. */
  id?: string;
  tmdb_id: number;
  media_type: MediaType;
  title: string | null;
  poster_path: string | null;
  dateISO: string;
  publishedAt: string;
  episodeLabel: string | null;
  source: 'user';
  score: string | null;
};

const TV_COLUMNS =
  'id, tmdb_id, media_type, title, poster_path, first_air_date, last_aired_at, last_aired_season, last_aired_episode, next_season, next_episode, next_air_date, next_air_stamp, up_next_season, up_next_episode, status, revision';

const REPAIR_QUERY_ROWS = 12;
const MAX_REPAIRS = 6;
const REPAIRS_AT_ONCE = 3;

type ReleasedRow = HealableRow & Pick<LibraryRow, 'poster_path'>;

function tvItemFromRow(row: ReleasedRow, date: string, publishedAt: string): RecentlyReleasedItem {
  return {
    key: `tv-${row.id}`,
    id: row.id,
    tmdb_id: row.tmdb_id,
    media_type: 'tv',
    title: row.title,
    poster_path: row.poster_path,
    dateISO: date,
    publishedAt,
    episodeLabel: epCode(row.last_aired_season, row.last_aired_episode),
    source: 'user',
    score: null,
  };
}

/** Looks up the last aired episode of a row, stores it and makes the row's item from it. */
async function healRow(
  row: ReleasedRow,
  window: ReleaseWindow,
): Promise<RecentlyReleasedItem | null> {
  try {
    const resolved = await resolveLastAiredEpisode(row, window);
    if (!resolved) return null;
    const patch = buildLastAiredHealPatch(row, resolved.lastAired);
    if (resolved.persist) {
      await writeIfUnchanged(row, patch, { bump: false }).catch((error) =>
        logWarning('[recentlyReleased] last_aired persist failed:', error),
      );
    }
    const airedAt = resolved.lastAired.last_aired_at;
    const date = datePart(airedAt);
    return date ? tvItemFromRow({ ...row, ...resolved.lastAired }, date, airedAt) : null;
  } catch (error) {
    logWarning('[recentlyReleased] last_aired heal failed:', row.title, error);
    return null;
  }
}

type Answer<Row> = { data: Row[] | null; error: { message: string } | null };

/** The rows of a response; a failed read counts as empty. */
function rowsOf<Row>(what: string, { data, error }: Answer<Row>): Row[] {
  if (error) logWarning(`[recentlyReleased] ${what} query failed:`, error);
  return data ?? [];
}

async function readRows(userId: string, { start, today }: ReleaseWindow, limit: number) {
  const series = () =>
    supabase.from('watchlist').select(TV_COLUMNS).eq('user_id', userId).eq('media_type', 'tv');
  const [films, shows, undated, completed] = await Promise.all([
    supabase
      .from('watchlist')
      .select('id, tmdb_id, title, poster_path, release_date')
      .eq('user_id', userId)
      .eq('media_type', 'movie')
      .gte('release_date', start)
      .lte('release_date', today)
      .order('release_date', { ascending: false })
      .limit(limit),
    series()
      .not('last_aired_at', 'is', null)
      .gte('last_aired_at', start)
      .lte('last_aired_at', `${today}T23:59:59.999Z`)
      .order('last_aired_at', { ascending: false })
      .limit(limit),
    series()
      .is('last_aired_at', null)
      .in('status', ['watching', 'rewatching', 'planned', 'completed'])
      .order('last_progress_at', { ascending: false, nullsFirst: false })
      .limit(REPAIR_QUERY_ROWS),
    series()
      .eq('status', 'completed')
      .not('up_next_season', 'is', null)
      .not('up_next_episode', 'is', null)
      .order('last_progress_at', { ascending: false, nullsFirst: false })
      .limit(REPAIR_QUERY_ROWS),
  ]);
  return {
    films: rowsOf('movies', films),
    shows: rowsOf('shows', shows),
    undated: rowsOf('heal', undated),
    completed: rowsOf('wake heal', completed),
  };
}

function uniqueBy<Value>(values: Value[], keyOf: (value: Value) => unknown): Value[] {
  const seen = new Set<unknown>();
  return values.filter((value) => !seen.has(keyOf(value)) && seen.add(keyOf(value)));
}

/** Fills in TMDB's scores; without the network only those of titles that are cached. */
export async function attachScores(
  items: RecentlyReleasedItem[],
  allowNetwork = true,
): Promise<RecentlyReleasedItem[]> {
  return Promise.all(
    items.map(async (item) => {
      const fetchDetails = item.media_type === 'movie' ? getMovieDetails : getTvShowDetails;
      const details =
        getCachedDetails(item.media_type, item.tmdb_id) ??
        (allowNetwork ? await fetchDetails(item.tmdb_id).catch(() => null) : null);
      return { ...item, score: details?.vote_average ? details.vote_average.toFixed(1) : null };
    }),
  );
}

/** The titles of the member's library that came out within the last 30 days, newest first. */
export async function getRecentlyReleased(
  userId: string,
  { limit = 10 }: { limit?: number } = {},
): Promise<RecentlyReleasedItem[]> {
  const window = recentReleaseWindow();
  const { films, shows, undated, completed } = await readRows(userId, window, limit);

  const filmItems = films.map((row): RecentlyReleasedItem => {
    const date = row.release_date ?? '';
    return {
      key: `movie-${row.id}`,
      tmdb_id: row.tmdb_id,
      media_type: 'movie',
      title: row.title,
      poster_path: row.poster_path,
      dateISO: date,
      publishedAt: date,
      episodeLabel: null,
      source: 'user',
      score: null,
    };
  });
  const items = new Map(
    shows.flatMap((row) => {
      const airedAt = row.last_aired_at;
      return airedAt ? [[row.tmdb_id, tvItemFromRow(row, airedAt.slice(0, 10), airedAt)]] : [];
    }),
  );

  const toRepair: ReleasedRow[] = [
    ...shows.filter((row) => needsLastAiredRefresh(row, window.today)),
    ...undated,
    ...completed.filter((row) => upNextPlace(row) > lastAiredPlace(row)),
  ];
  const repairs = uniqueBy(toRepair, (row) => row.id).slice(0, MAX_REPAIRS);
  for (const healed of await inBatches(repairs, REPAIRS_AT_ONCE, (row) => healRow(row, window))) {
    const stored = healed && items.get(healed.tmdb_id);
    if (healed && (!stored || healed.dateISO >= stored.dateISO)) items.set(healed.tmdb_id, healed);
  }

  const newestFirst = [...filmItems, ...items.values()]
    .sort((one, other) => other.dateISO.localeCompare(one.dateISO))
    .slice(0, limit);
  return attachScores(newestFirst, false);
}
