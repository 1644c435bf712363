import { resolveEpisodeAirstamp } from '@/catalog/airStamps';
import { getSeasonEpisodes } from '@/catalog/tmdb';
import { logWarning } from '@/core/log';
import { localToday } from '@/core/values/calendarDay';
import type { LibraryFilmRow, LibraryTvRow } from '@/tracking/libraryRow';
import { libraryFilms, librarySeries, loadLibrary, wholeRows } from '@/tracking/libraryStore';
import { updateLibraryRows } from '@/tracking/libraryWrites';
import { checkDueSeries } from '@/tracking/refresh/dueSeries';

import { fetchDigitalDates } from './digitalDates';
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

const AIRSTAMP_HYDRATE_LIMIT = 8;

async function hydrateAirstamp(item: UpNextItem): Promise<void> {
  const episodes = await getSeasonEpisodes(item.tmdb_id, item.next_season ?? 0).catch(() => []);
  const episode = episodes.find(({ episode_number: number }) => number === item.next_episode);
  const stamp = resolveEpisodeAirstamp(episode?.airstamp, null, episode?.air_date || item.dateISO);
  if (!stamp) return;
  item.airstamp = stamp;
  const options = { isRepair: true, bump: false };
  await updateLibraryRows([item.id], { next_air_stamp: stamp }, options).catch((error) =>
    logWarning('[upcoming] airstamp persist failed:', error),
  );
}

/** Looks up the instant of the first episodes that have only a date. Changes the items in place. */
async function hydrateMissingAirstamps(items: UpNextItem[]): Promise<void> {
  const lacking = items.filter((item) => !item.airstamp && item.next_season && item.next_episode);
  await Promise.all(lacking.slice(0, AIRSTAMP_HYDRATE_LIMIT).map(hydrateAirstamp));
}

/**
 * Coming episodes and films in one list, by day. Also starts the checks that are due.
 * No screen calls this. @public
 */
export async function fetchUpNext({ limit = 12, maxAgeMs }: Options = {}): Promise<UpNextItem[]> {
  const [series, films] = await loadLibrary(maxAgeMs);
  void checkDueSeries();
  const items = await buildUpNext(series.rows, films.rows, limit);
  await hydrateMissingAirstamps(items);
  // An instant can move an episode to another day.
  return sortByAirDay(items);
}
