import { countNewTrailers } from '@/catalog/newTrailers';
import { getTopFiveHoldoverCount } from '@/catalog/releases/boxOffice';
import { getTrendingDigitalCount } from '@/catalog/releases/digitalReleases';
import { logWarning, type LogTag } from '@/core/log';
import { utcDate } from '@/core/values/calendarDay';
import { healFinishedRewatchPass } from '@/tracking/continue/healFinishedRewatchPass';
import { parkStaleContinueRowPatch } from '@/tracking/continue/repairRules';
import { selectActiveWatching } from '@/tracking/continue/selection';
import type { LibraryChange } from '@/tracking/libraryChanges';
import type { LibraryFilmRow, LibraryTvRow } from '@/tracking/libraryRow';
import { loadLibrary, wholeRows } from '@/tracking/libraryStore';
import { mergeEntries } from '@/tracking/mergeEntries';
import { releasedProgress } from '@/tracking/progress/statusRules';
import { fetchDigitalDates } from '@/tracking/upcoming/digitalDates';
import { buildUpNext } from '@/tracking/upcoming/upcoming';
import { type DigitalDates, entryOfRow } from '@/tracking/upcoming/upNextItems';

import {
  type Availability,
  byDateDesc,
  classifyMovieRow,
  classifyTvRow,
  type RowClassification,
} from './availability';
import { DASHBOARD_CONFIG } from './dashboardConfig';
import { runReleaseDateBackfill } from './releaseDateBackfill';

/** A title that has just become available. */
export type NowAvailableItem = ReturnType<typeof entryOfRow> &
  Availability & { _row: LibraryTvRow | LibraryFilmRow };

/** A series to continue. No screen uses this. @public */
export type ContinueItem = ReturnType<typeof toContinueItem>;

/** No screen uses this. @public */
export type HomeDashboard = Awaited<ReturnType<typeof fetchHomeDashboard>>;

const { continueCard, nowAvailable, upNext, digital, theaters } = DASHBOARD_CONFIG;
const TV_STATUSES = new Set([...continueCard.statuses, ...nowAvailable.tvStatuses]);

function logAndUse<Fallback>(tag: LogTag, fallback: Fallback) {
  return (error: unknown) => {
    logWarning(tag, error);
    return fallback;
  };
}

function toContinueItem(row: LibraryTvRow) {
  const { up_next_season, up_next_episode, up_next_episode_name, last_progress_at } = row;
  return {
    ...entryOfRow(row),
    ...releasedProgress(row),
    up_next_season,
    up_next_episode,
    up_next_episode_name,
    last_progress_at,
    _row: row,
  };
}

function toNowAvailable(
  row: NowAvailableItem['_row'],
  classification: RowClassification | null,
): NowAvailableItem[] {
  if (classification?.bucket !== 'nowAvailable') return [];
  const { bucket, ...availability } = classification;
  return [{ ...entryOfRow(row), ...availability, _row: row }];
}

/** Heals the tracked series, and parks them as their next check will store it. */
async function repairSeries(stored: LibraryTvRow[]): Promise<LibraryTvRow[]> {
  const now = new Date();
  const tracked = stored.filter((row) => TV_STATUSES.has(row.status));
  return Promise.all(
    tracked.map(async (row) => {
      const patch = (await healFinishedRewatchPass(row)) ?? parkStaleContinueRowPatch(row, now);
      return patch ? { ...row, ...patch } : row;
    }),
  );
}

async function fetchClassifiedTv(stored: LibraryTvRow[]) {
  const rows = await repairSeries(stored);
  const now = new Date();
  return {
    rows,
    nowAvailableTv: rows.flatMap((row) => toNowAvailable(row, classifyTvRow(row, now))),
  };
}

const fetchReleasedDates = (films: LibraryFilmRow[]) =>
  fetchDigitalDates(films, 'lte', utcDate(new Date()));

async function fetchClassifiedMovies(
  stored: LibraryFilmRow[],
  releasedDates: Promise<DigitalDates | null>,
) {
  const now = new Date();
  const released = await releasedDates;
  return stored.flatMap((row) =>
    toNowAvailable(row, classifyMovieRow(row, released?.get(row.tmdb_id)?.release_date, now)),
  );
}

async function classifyLibrary(
  series: LibraryTvRow[],
  films: LibraryFilmRow[],
  releasedDates: Promise<DigitalDates | null>,
  { backfill = true } = {},
) {
  const [tv, nowAvailableMovies] = await Promise.all([
    fetchClassifiedTv(series),
    fetchClassifiedMovies(films, releasedDates),
  ]);
  if (backfill) runReleaseDateBackfill(films);
  return {
    seriesRows: tv.rows,
    nowAvailableItems: [...tv.nowAvailableTv, ...nowAvailableMovies],
  };
}

/** Season premieres by title, then everything else from the newest date down. Throws. */
export async function fetchNowAvailableItems({ maxAgeMs }: { maxAgeMs?: number } = {}): Promise<
  NowAvailableItem[]
> {
  const [series, films] = await loadLibrary(maxAgeMs);
  const { nowAvailableItems } = await classifyLibrary(
    wholeRows(series),
    wholeRows(films),
    fetchReleasedDates(films.rows),
  );
  return nowAvailableItems.sort(byDateDesc);
}

/** Merges a write into `fetchNowAvailableItems`. A film's digital release is not in its row. */
export function mergeNowAvailable(items: NowAvailableItem[], change: LibraryChange) {
  const now = new Date();
  return mergeEntries(items, change, {
    entryOf(row, held) {
      if (row.media_type === 'tv') return toNowAvailable(row, classifyTvRow(row, now))[0] ?? null;
      if (held && nowAvailable.movieStatuses.includes(row.status)) return held;
      return toNowAvailable(row, classifyMovieRow(row, null, now))[0] ?? null;
    },
    compare: byDateDesc,
  });
}

/**
 * Everything that Home lists from the library. `afterTick` says that only a tick has happened since the
 * last call: the backend is not asked what other devices have changed, and release dates are not looked up a
 * second time.
 */
export async function fetchHomeDashboard({
  maxAgeMs,
  afterTick = false,
}: { maxAgeMs?: number; afterTick?: boolean } = {}) {
  const [series, films] = await loadLibrary(afterTick ? Infinity : maxAgeMs);
  const releasedDates = fetchReleasedDates(films.rows).catch(
    logAndUse('[homeDashboard] digital query failed:', null),
  );
  const [{ seriesRows, nowAvailableItems }, upNextItems] = await Promise.all([
    classifyLibrary(series.rows, films.rows, releasedDates, { backfill: !afterTick }),
    buildUpNext(series.rows, films.rows, upNext.limit),
  ]);
  const continueItems = selectActiveWatching(seriesRows).map(toContinueItem);
  return {
    continueItems,
    continueCount: continueItems.length,
    nowAvailableItems,
    nowAvailableCount: nowAvailableItems.length,
    /** As stored; `checkDueSeries` completes them without holding the first render back. */
    upNextItems,
    upNextCount: upNextItems.length,
    /** The films in `upNextItems` have only their own dates, and those without one are missing. */
    lacksDigitalDates: (await releasedDates) === null,
    /** Healed and parked copies of the series that are not dropped or on hold. */
    seriesRows,
    /** All titles of the library, whatever their status. */
    total: series.rows.length + films.rows.length,
    /** A library read failed: the lists may lack titles, and an empty one means nothing. */
    cutShort: series.cutShort || films.cutShort,
  };
}

export type ReleaseCounts = {
  [Name in keyof ReturnType<typeof readReleaseCounts>]?: number;
};

/** What Home counts in the release catalogues: one read for each figure, under way. */
export const readReleaseCounts = () => ({
  trailerCount: countNewTrailers(),
  digitalCount: getTrendingDigitalCount({ sinceDays: digital.recentDays }),
  theaterCount: getTopFiveHoldoverCount(theaters),
});
