import { epCode } from '@/catalog/episodeKeys';
import {
  getCachedDetails,
  getCachedTvRecord,
  getMovieDetails,
  getTvShowRecord,
} from '@/catalog/tmdb';
import { inBatches } from '@/core/async/inBatches';
import type { MediaType } from '@/core/backend/database';
import { datePart } from '@/core/values/calendarDay';
import { compareDates } from '@/core/values/compareTexts';
import { isFollowed, type LibraryTvRow } from '@/tracking/libraryRow';
import { loadLibrary } from '@/tracking/libraryStore';
import { lastAiredPlace, upNextPlace } from '@/tracking/rowFields';

import { needsLastAiredRefresh, recentReleaseWindow, type ReleaseWindow } from './lastAired';
import { refreshTvWakeRow } from './repairs';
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

function tvItemFromRow(row: LibraryTvRow): RecentlyReleasedItem {
  const publishedAt = row.last_aired_at ?? '';
  return {
    key: `tv-${row.id}`,
    id: row.id,
    tmdb_id: row.tmdb_id,
    media_type: 'tv',
    title: row.title,
    poster_path: row.poster_path,
    dateISO: publishedAt.slice(0, 10),
    publishedAt,
    episodeLabel: epCode(row.last_aired_season, row.last_aired_episode),
    source: 'user',
    score: null,
  };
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
    .sort((one, other) => compareDates(dateOf(other) ?? '', dateOf(one) ?? ''));
}

function uniqueBy<Value>(values: Value[], keyOf: (value: Value) => unknown): Value[] {
  const seen = new Set<unknown>();
  return values.filter((value) => !seen.has(keyOf(value)) && seen.add(keyOf(value)));
}

/** Brings the rows up to date whose last aired episode is missing, or looks outdated. */
function refreshOutdated(
  rows: LibraryTvRow[],
  released: LibraryTvRow[],
  { today }: ReleaseWindow,
): Promise<LibraryTvRow[]> {
  const latest = (isWanted: (row: LibraryTvRow) => unknown) =>
    rows.filter(isWanted).sort(byLastProgress).slice(0, REPAIR_CANDIDATES);
  const completed = latest(
    (row) => row.status === 'completed' && row.up_next_season && row.up_next_episode,
  );
  const outdated = [
    ...released.filter((row) => needsLastAiredRefresh(row, today)),
    ...latest((row) => !row.last_aired_at && isFollowed(row)),
    ...completed.filter((row) => upNextPlace(row) > lastAiredPlace(row)),
  ];
  const repairs = uniqueBy(outdated, (row) => row.id).slice(0, MAX_REPAIRS);
  return inBatches(repairs, REPAIRS_AT_ONCE, (row) => refreshTvWakeRow(row));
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
  const [series, films] = await loadLibrary(maxAgeMs);
  const releasedFilms = releasedRows(films.rows, (row) => row.release_date, window);
  const filmItems = releasedFilms.slice(0, limit).map((row): RecentlyReleasedItem => {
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
  const shows = releasedRows(series.rows, (row) => row.last_aired_at, window).slice(0, limit);
  const healed = heal ? await refreshOutdated(series.rows, shows, window) : [];
  const current = uniqueBy([...healed, ...shows], (row) => row.id);
  const showItems = releasedRows(current, (row) => row.last_aired_at, window).map(tvItemFromRow);

  const newestFirst = [...filmItems, ...showItems]
    .sort((one, other) => compareDates(other.dateISO, one.dateISO))
    .slice(0, limit);
  return attachScores(newestFirst, false);
}
