import { logWarning } from '@/core/log';
import { localToday } from '@/core/values/calendarDay';
import type { LibraryFilmRow, LibraryTvRow } from '@/tracking/libraryRow';
import { libraryFilms, librarySeries, wholeRows } from '@/tracking/libraryStore';

import { fetchDigitalDates } from './digitalDates';
import { backfillMissingNextAir, hydrateMissingAirstamps } from './nextAirRepairs';
import {
  isAwaited,
  sortByAirDay,
  upcomingEpisodes,
  upcomingFilms,
  type UpNextItem,
} from './upNextItems';

type Options = { limit?: number; maxAgeMs?: number };

/** The next episodes of the user's series, soonest first. Throws when the library could not be read. */
export async function fetchUpcomingShows({ limit = 50, maxAgeMs }: Options = {}): Promise<
  UpNextItem[]
> {
  const rows = wholeRows(await librarySeries.load(maxAgeMs));
  return upcomingEpisodes(rows).slice(0, limit);
}

/** The films with a release still to come, soonest first. Throws when their digital dates can't be read. */
export async function dateFilms(rows: LibraryFilmRow[]): Promise<UpNextItem[]> {
  const digital = await fetchDigitalDates(rows, 'gt', localToday());
  return upcomingFilms(rows.filter(isAwaited), digital);
}

/** A page of the user's coming films. A limit of 0 returns all from the offset. Throws like the series. */
export async function fetchUpcomingMovies({
  limit = 50,
  offset = 0,
  maxAgeMs,
}: Options & { offset?: number } = {}): Promise<{ items: UpNextItem[]; hasMore: boolean }> {
  const items = await dateFilms(wholeRows(await libraryFilms.load(maxAgeMs)));
  const end = offset + (limit || items.length);
  return { items: items.slice(offset, end), hasMore: items.length > end };
}

const repairSchedules = (rows: LibraryTvRow[]) =>
  backfillMissingNextAir(rows, new Set(upcomingEpisodes(rows).map(({ id }) => id)));

/**
 * Looks up outdated schedules, and the missing air instants of the next episodes. Resolves with all rows as
 * they are stored then.
 */
export async function repairUpcoming(limit: number): Promise<LibraryTvRow[]> {
  await repairSchedules(librarySeries.getRows());
  await hydrateMissingAirstamps(upcomingEpisodes(librarySeries.getRows()).slice(0, limit));
  return librarySeries.getRows();
}

/** `fetchUpNext` for a caller that already holds the library's rows, without any repair. */
export async function buildUpNext(
  series: LibraryTvRow[],
  films: LibraryFilmRow[],
  limit: number,
): Promise<UpNextItem[]> {
  const datedFilms = await dateFilms(films).catch((error) => {
    logWarning('[upcoming] digital dates failed:', error);
    return upcomingFilms(films.filter(isAwaited), new Map());
  });
  return sortByAirDay([...upcomingEpisodes(series), ...datedFilms]).slice(0, limit);
}

/**
 * Coming episodes and films in one list, by day. Also starts the repair of outdated schedules.
 * No screen calls this. @public
 */
export async function fetchUpNext({ limit = 12, maxAgeMs }: Options = {}): Promise<UpNextItem[]> {
  const [series, films] = await Promise.all([
    librarySeries.load(maxAgeMs),
    libraryFilms.load(maxAgeMs),
  ]);
  repairSchedules(series.rows).catch((error) =>
    logWarning('[upcoming] background next_air heal failed:', error),
  );
  const items = await buildUpNext(series.rows, films.rows, limit);
  await hydrateMissingAirstamps(items);
  // An instant can move an episode to another day.
  return sortByAirDay(items);
}
