import { countWatched, type EpisodeKey } from '@/catalog/episodeKeys';
import { getSeasonEpisodes, getTvShowRecord } from '@/catalog/tmdb';
import { logWarning } from '@/core/log';
import { keysForProgress } from '@/tracking/countedProgress';
import type { LibraryPatch, LibraryTvRow } from '@/tracking/libraryRow';
import {
  applyAirSchedule,
  findNextUnairedAfterUpNext,
  isAirDateOnOrBeforeToday,
  keepAirInstant,
} from '@/tracking/progress/airSchedule';
import { shouldReactivateCompleted } from '@/tracking/progress/progressState';
import {
  computeAiredStats,
  computeUpNextRemaining,
  showReleasedUpNext,
} from '@/tracking/progress/statusRules';
import { isWeeklyDropWakeCandidate } from '@/tracking/progress/weeklyDrop';
import { writeRepair } from '@/tracking/progressWrites';
import { hasRecentProgress } from '@/tracking/rowFields';
import { missingPoster } from '@/tracking/seriesFields';
import {
  countEpisodes,
  type EpisodeFacts,
  regularSeasons,
  type ShowFacts,
} from '@/tracking/showFacts';
import { resolveUpNextEpisode, type UpNextEpisode } from '@/tracking/upNext';

/** The counts and, when the watched episodes are known, the backlog and the up next. */
function progressPatch(
  row: LibraryTvRow,
  keys: EpisodeKey[] | null,
  details: ShowFacts,
  upNext: UpNextEpisode | null,
): LibraryPatch {
  const seasons = regularSeasons(details.seasons);
  const total = countEpisodes(seasons);
  const stored = row.watched_count ?? 0;
  const ticked = countWatched(keys ?? []) || stored;
  const watched = total > 0 ? Math.min(ticked, total) : ticked;
  const { airedTotal, behindCount } = computeAiredStats(details, seasons, keys);

  const patch: LibraryPatch = { show_status: details.status || null };
  if (total > 0) patch.total_episodes = total;
  if (watched !== stored) patch.watched_count = watched;
  if (airedTotal !== null) patch.aired_episodes = airedTotal;
  if (behindCount !== null && keys) patch.behind_count = behindCount;
  if (upNext) {
    if (hasRecentProgress(row) || isWeeklyDropWakeCandidate(row)) {
      showReleasedUpNext(patch, details, upNext, watched);
    }
    patch.up_next_season = upNext.season;
    patch.up_next_episode = upNext.episode;
    patch.up_next_episode_name = upNext.name;
    patch.up_next_remaining = computeUpNextRemaining(airedTotal, watched, total);
  }
  return patch;
}

async function cataloguePatch(row: LibraryTvRow): Promise<LibraryPatch> {
  const details = await getTvShowRecord(row.tmdb_id);
  const keys = keysForProgress(row, details.seasons);
  const upNext = keys && resolveUpNextEpisode(regularSeasons(details.seasons), keys, details);
  const patch = { ...progressPatch(row, keys, details, upNext), ...missingPoster(row, details) };
  if (!upNext) {
    applyAirSchedule(patch, details, null);
    keepAirInstant(patch, row);
    return patch;
  }

  const episodes: EpisodeFacts[] = await getSeasonEpisodes(row.tmdb_id, upNext.season).catch(
    () => [],
  );
  const episode = episodes.find(({ episode_number: number }) => number === upNext.episode);
  patch.up_next_episode_name = episode?.name || upNext.name;
  applyAirSchedule(
    patch,
    details,
    episode ?? {
      air_date: upNext.air_date,
      season_number: upNext.season,
      episode_number: upNext.episode,
      name: patch.up_next_episode_name,
    },
    findNextUnairedAfterUpNext(episodes, upNext.season, upNext.episode),
  );
  keepAirInstant(patch, row);
  const pointsToUpNext =
    patch.next_season === upNext.season && patch.next_episode === upNext.episode;
  if (
    pointsToUpNext &&
    isAirDateOnOrBeforeToday(episode?.air_date) &&
    !isAirDateOnOrBeforeToday(patch.next_air_date)
  ) {
    patch.next_air_date = episode?.air_date;
    patch.next_air_stamp = null;
  }
  return patch;
}

/** The patch that brings a row up to date with the catalogue; throws when the series cannot be read. */
async function findWakePatch(
  row: LibraryTvRow,
  keys: EpisodeKey[] = row.watched_episodes ?? [],
): Promise<LibraryPatch> {
  const patch = await cataloguePatch({ ...row, watched_episodes: keys });
  if (shouldReactivateCompleted({ ...row, ...patch, watched_episodes: keys })) {
    patch.status = 'watching';
  }
  return patch;
}

/**
 * Brings a series row up to date with the catalogue and resolves with it; with the row as given when it
 * could not be written or its progress has moved on. Throws when the catalogue cannot be read.
 */
export async function refreshTvWakeRow(
  row: LibraryTvRow,
  keys: EpisodeKey[] = row.watched_episodes ?? [],
): Promise<LibraryTvRow> {
  if (!row.id || !row.tmdb_id) return row;
  const patch = await findWakePatch(row, keys);
  try {
    const written = await writeRepair(row, patch);
    if (!written) return row;
    return { ...row, ...written, watched_episodes: keys };
  } catch (error) {
    logWarning('[progress] home wake refresh failed:', row.title, error);
    return row;
  }
}
