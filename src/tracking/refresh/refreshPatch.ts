import { countWatched, type EpisodeKey } from '@/catalog/episodeKeys';
import { storedGenres } from '@/catalog/genreNames';
import type { TmdbEpisode, TmdbTitleDetails } from '@/catalog/tmdbRecords';
import { renumberedLastWatched } from '@/tracking/countedProgress';
import { finishedRewatchUpdate, type LibraryPatch, type LibraryTvRow } from '@/tracking/libraryRow';
import { applyAirSchedule, findNextUnairedAfterUpNext } from '@/tracking/progress/airSchedule';
import {
  isRewatchPassFinished,
  isSetAsideOrRewatching,
  shouldReactivateCompleted,
} from '@/tracking/progress/progressState';
import {
  computeAiredStats,
  computeUpNextRemaining,
  showReleasedUpNext,
} from '@/tracking/progress/statusRules';
import { isWeeklyDropWakeCandidate } from '@/tracking/progress/weeklyDrop';
import { hasEnded, hasRecentProgress } from '@/tracking/rowFields';
import { seriesFields } from '@/tracking/seriesFields';
import { countEpisodes, regularSeasons, type SeasonFacts } from '@/tracking/showFacts';
import type { UpNextEpisode } from '@/tracking/upNext';

/** The columns that describe the series itself. */
export function catalogueFields(details: TmdbTitleDetails) {
  return {
    ...seriesFields(details),
    original_language: details.original_language || null,
    genres: storedGenres(details),
  } satisfies LibraryPatch;
}

/** The columns that don't depend on progress: the series and its schedule. */
export function schedulePatch(details: TmdbTitleDetails): LibraryPatch {
  const patch: LibraryPatch = catalogueFields(details);
  applyAirSchedule(patch, details, null);
  return patch;
}

type Counts = { watched: number; total: number; aired: number | null };

function statusWithUpNext(row: LibraryTvRow, { watched, total, aired }: Counts): LibraryPatch {
  if (watched <= 0) return {};
  if (row.status === 'planned') return { status: 'watching' };
  const hasNewEpisode = shouldReactivateCompleted({ ...row, status: 'completed' });
  if (row.status === 'completed') return hasNewEpisode ? { status: 'watching' } : {};
  const hasSeenAll = aired === null ? total > 0 && watched >= total : aired > 0 && watched >= aired;
  // The next refresh would reactivate a row with a new episode.
  const isFinished = hasSeenAll && !hasNewEpisode && !isSetAsideOrRewatching(row);
  return isFinished ? { status: 'completed' } : {};
}

function statusWithoutUpNext(row: LibraryTvRow, { watched, total, aired }: Counts): LibraryPatch {
  if (watched <= 0) return {};
  const isFinished = (aired && watched >= aired) || (total > 0 && watched >= total);
  if (isFinished && isRewatchPassFinished(row)) {
    return finishedRewatchUpdate(row.rewatch_count);
  }
  if (isFinished && !isSetAsideOrRewatching(row)) {
    return { status: 'completed' };
  }
  return row.status === 'completed' && watched < total ? { status: 'watching' } : {};
}

/** The status of a row that a refresh has changed, dates included: one that has moved can undo a release. */
export function refreshedStatus(
  row: LibraryTvRow,
  patch: LibraryPatch,
  keys: EpisodeKey[],
  upNext: UpNextEpisode | null,
): LibraryPatch {
  // Other trackers let members put a finished series away like one that they gave up.
  const isUndecided =
    row.status === 'dropped' && !row.show_status && hasEnded({ ...row, ...patch });
  const status = isUndecided ? 'watching' : row.status;
  const refreshed = { ...row, ...patch, status, watched_episodes: keys } as LibraryTvRow;
  const counts: Counts = {
    watched: refreshed.watched_count,
    total: refreshed.total_episodes ?? 0,
    aired: patch.aired_episodes ?? null,
  };
  return upNext ? statusWithUpNext(refreshed, counts) : statusWithoutUpNext(refreshed, counts);
}

/** The patch of a row but for its status, from the catalogue and the watched episodes. */
export function refreshPatch(
  row: LibraryTvRow,
  keys: EpisodeKey[],
  details: TmdbTitleDetails,
  upNext: UpNextEpisode | null,
  /** The episodes of the up next's season; null when they could not be read. */
  episodes: TmdbEpisode[] | null,
): LibraryPatch {
  const seasons: SeasonFacts[] = regularSeasons(details.seasons);
  const total = countEpisodes(seasons);
  const watched = total > 0 ? Math.min(countWatched(keys), total) : countWatched(keys);
  const { airedTotal, behindCount } = computeAiredStats(details, seasons, keys);

  const patch: LibraryPatch = catalogueFields(details);
  if (total > 0 && total !== row.total_episodes) patch.total_episodes = total;
  if (watched !== row.watched_count) patch.watched_count = watched;
  if (airedTotal !== null) patch.aired_episodes = airedTotal;
  if (behindCount !== null) patch.behind_count = behindCount;
  // In old numbers, a new season would look like one that the member is in the middle of.
  Object.assign(patch, renumberedLastWatched(row, keys));
  if (!upNext) {
    applyAirSchedule(patch, details, null);
    return patch;
  }

  const { season, episode } = upNext;
  const record = episodes?.find(({ episode_number: number }) => number === episode) ?? null;
  patch.up_next_season = season;
  patch.up_next_episode = episode;
  patch.up_next_remaining = computeUpNextRemaining(airedTotal, watched, total);
  patch.up_next_episode_name = record?.name || null;
  if (hasRecentProgress(row) || isWeeklyDropWakeCandidate(row)) {
    showReleasedUpNext(patch, details, upNext, watched);
  }
  const nextUnaired = findNextUnairedAfterUpNext(episodes, season, episode);
  applyAirSchedule(patch, details, record, nextUnaired);
  return patch;
}
