import { epCode } from '@/catalog/episodeKeys';
import {
  getCachedDetails,
  getCachedTvRecord,
  getMovieDetails,
  getTvShowRecord,
} from '@/catalog/tmdb';
import { inBatches } from '@/core/async/inBatches';
import type { MediaType } from '@/core/backend/database';
import { logWarning } from '@/core/log';
import { datePart } from '@/core/values/calendarDay';
import { isFollowed, type LibraryTvRow } from '@/tracking/libraryRow';
import { libraryFilms, librarySeries } from '@/tracking/libraryStore';
import { writeRepair } from '@/tracking/progressWrites';
import { lastAiredPlace, upNextPlace } from '@/tracking/rowFields';

import {
  buildLastAiredHealPatch,
  needsLastAiredRefresh,
  recentReleaseWindow,
  type ReleaseWindow,
} from './lastAired';
import { resolveLastAiredEpisode } from './lastAiredHeal';
import { byLastProgress } from './selection';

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

const REPAIR_CANDIDATES = 12;
const MAX_REPAIRS = 6;
const REPAIRS_AT_ONCE = 3;

function tvItemFromRow(row: LibraryTvRow, date: string, publishedAt: string): RecentlyReleasedItem {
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
  row: LibraryTvRow,
  window: ReleaseWindow,
): Promise<RecentlyReleasedItem | null> {
  try {
    const resolved = await resolveLastAiredEpisode(row, window);
    if (!resolved) return null;
    const patch = buildLastAiredHealPatch(row, resolved.lastAired);
    if (resolved.persist) {
      await writeRepair(row, patch, { bump: false }).catch((error) =>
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

async function healLastAiredRows(rows: LibraryTvRow[], window: ReleaseWindow) {
  const items = await inBatches(rows, REPAIRS_AT_ONCE, (row) => healRow(row, window));
  return items.filter((item) => item !== null);
}

/** The rows whose date lies in the window, newest first. */
function releasedRows<Row>(
  rows: Row[],
  dateOf: (row: Row) => string | null,
  { start, today }: ReleaseWindow,
): Row[] {
  return rows
    .filter((row) => {
      const day = datePart(dateOf(row));
      return day !== null && day >= start && day <= today;
    })
    .sort((one, other) => (dateOf(other) ?? '').localeCompare(dateOf(one) ?? ''));
}

async function readRows(window: ReleaseWindow, limit: number, maxAgeMs: number) {
  const [series, films] = await Promise.all([
    librarySeries.load(maxAgeMs),
    libraryFilms.load(maxAgeMs),
  ]);
  const latest = (isWanted: (row: LibraryTvRow) => unknown) =>
    series.rows.filter(isWanted).sort(byLastProgress).slice(0, REPAIR_CANDIDATES);
  return {
    films: releasedRows(films.rows, (row) => row.release_date, window).slice(0, limit),
    shows: releasedRows(series.rows, (row) => row.last_aired_at, window).slice(0, limit),
    undated: latest((row) => !row.last_aired_at && isFollowed(row)),
    completed: latest(
      (row) => row.status === 'completed' && row.up_next_season && row.up_next_episode,
    ),
  };
}

function uniqueBy<Value>(values: Value[], keyOf: (value: Value) => unknown): Value[] {
  const seen = new Set<unknown>();
  return values.filter((value) => !seen.has(keyOf(value)) && seen.add(keyOf(value)));
}

/** Fills in TMDB's scores; without the network only those of titles that are cached. */
async function attachScores(
  items: RecentlyReleasedItem[],
  allowNetwork = true,
): Promise<RecentlyReleasedItem[]> {
  return Promise.all(
    items.map(async (item) => {
      const { tmdb_id: id, media_type: type } = item;
      const fetchDetails = type === 'movie' ? getMovieDetails : getTvShowRecord;
      const details =
        (type === 'movie' ? getCachedDetails(type, id) : getCachedTvRecord(id)) ??
        (allowNetwork ? await fetchDetails(id).catch(() => null) : null);
      return { ...item, score: details?.vote_average ? details.vote_average.toFixed(1) : null };
    }),
  );
}

/**
 * The titles of the member's library that came out within the last 30 days, newest first. Home asks for no heal:
 * it brings its series up to date by itself.
 */
export async function getRecentlyReleased({ limit = 10, maxAgeMs = 0, heal = true } = {}): Promise<
  RecentlyReleasedItem[]
> {
  const window = recentReleaseWindow();
  const { films, shows, undated, completed } = await readRows(window, limit, maxAgeMs);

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

  const toRepair: LibraryTvRow[] = [
    ...shows.filter((row) => needsLastAiredRefresh(row, window.today)),
    ...undated,
    ...completed.filter((row) => upNextPlace(row) > lastAiredPlace(row)),
  ];
  const repairs = heal ? uniqueBy(toRepair, (row) => row.id).slice(0, MAX_REPAIRS) : [];
  for (const healed of await healLastAiredRows(repairs, window)) {
    const stored = items.get(healed.tmdb_id);
    if (!stored || healed.dateISO >= stored.dateISO) items.set(healed.tmdb_id, healed);
  }

  const newestFirst = [...filmItems, ...items.values()]
    .sort((one, other) => other.dateISO.localeCompare(one.dateISO))
    .slice(0, limit);
  return attachScores(newestFirst, false);
}
