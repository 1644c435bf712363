import { type EpisodeKey, type EpisodePosition, placeOf } from '@/catalog/episodeKeys';
import type { LibraryStatus } from '@/core/backend/database';
import type { LibraryPatch, ProgressRow } from '@/tracking/libraryRow';
import {
  hasSeenAllAired,
  lastAiredPlace,
  scheduledPlace,
  upNextPlace,
  watchedCount,
} from '@/tracking/rowFields';
import {
  countEpisodes,
  type EpisodeFacts,
  isEndedShow,
  positionOf,
  type SeasonFacts,
  type ShowFacts,
} from '@/tracking/showFacts';
import { findLastWatched } from '@/tracking/upNext';

import {
  isSchedulePointerAheadOfUpNext,
  isUnwatchedUpNext,
  isUpNextReleasedOrUnknown,
} from './releaseRules';

/** Both are null when the aired count is unknown; writers then leave the stored values alone. */
export type AiredStats = { airedTotal: number | null; behindCount: number | null };

/** How many episodes there are up to and including this one. */
function ordinal(seasons: SeasonFacts[], { season, episode }: EpisodePosition): number {
  return countEpisodes(seasons.filter((one) => one.season_number < season)) + episode;
}

function countAired(details: ShowFacts, seasons: SeasonFacts[]): number {
  if (isEndedShow(details)) return countEpisodes(seasons);
  const last: EpisodeFacts = details.last_episode_to_air ?? {};
  const next = positionOf(details.next_episode_to_air);
  const upToLast = last.season_number
    ? ordinal(seasons, { season: last.season_number, episode: last.episode_number ?? 0 })
    : 0;
  const sameSeason = next && (!last.season_number || last.season_number === next.season);
  const beforeNext = sameSeason ? ordinal(seasons, next) - 1 : 0;
  return Math.max(upToLast, beforeNext);
}

/** How many episodes have aired, and how many of them lie after the last watched one. */
export function computeAiredStats(
  details: ShowFacts,
  seasons: SeasonFacts[],
  keys: EpisodeKey[] | null | undefined,
): AiredStats {
  const airedTotal = countAired(details, seasons);
  if (airedTotal <= 0) return { airedTotal: null, behindCount: null };
  const lastWatched = findLastWatched(seasons, keys);
  const reached = lastWatched ? ordinal(seasons, lastWatched) : 0;
  return { airedTotal, behindCount: Math.max(0, airedTotal - reached) };
}

/** Makes a released up next a backlog of one in the patch when TMDB's counts have not caught up with it. */
export function showReleasedUpNext(
  patch: LibraryPatch,
  details: ShowFacts | null | undefined,
  upNext: EpisodePosition,
  watched: number,
): void {
  const last = positionOf(details?.last_episode_to_air);
  const isReleased = last && placeOf(last) >= placeOf(upNext);
  if (!isReleased || (patch.aired_episodes ?? 0) > watched) return;
  patch.aired_episodes = watched + 1;
  patch.behind_count = Math.max(1, patch.behind_count ?? 0);
}

/** Episodes left after the up next itself; null when no episode count is known. */
export function computeUpNextRemaining(
  airedTotal: number | null | undefined,
  watchedCount: number | null | undefined,
  total: number | null | undefined,
): number | null {
  const available = airedTotal ?? total ?? 0;
  return available > 0 ? Math.max(0, available - (watchedCount ?? 0) - 1) : null;
}

type Progress = {
  /** Watched episodes after the change. */
  nextCount: number | null | undefined;
  /** Episodes of the whole show, 0 or null when unknown. */
  realTotal: number | null | undefined;
  airedTotal: number | null | undefined;
  hasNextEp: boolean;
};

/** The status that a change of progress leads to. */
export function statusAfterTvProgress(progress: Progress): LibraryStatus {
  const watched = progress.nextCount || 0;
  const total = progress.realTotal || 0;
  const aired = progress.airedTotal || 0;
  if (watched <= 0) return 'planned';
  const isCaughtUp = aired > 0 && watched >= aired;
  const hasSeenAll = total > 0 && watched >= total;
  // With an episode still to come, everything seen means that TMDB's total lags behind.
  if (progress.hasNextEp) return isCaughtUp && !hasSeenAll ? 'completed' : 'watching';
  return hasSeenAll || isCaughtUp ? 'completed' : 'watching';
}

/** The episodes before the scheduled one, which are known while TMDB counts none: on the day of a premiere. */
function airedBySchedule(row: ProgressRow): number | null {
  const isLater = row.next_season === row.up_next_season && isSchedulePointerAheadOfUpNext(row);
  return isLater ? watchedCount(row) + (scheduledPlace(row) ?? 0) - upNextPlace(row) : null;
}

/** The aired episodes. A released up next and those after it are among them, also before they are counted. */
function airedCount(row: ProgressRow): number {
  const isUncounted =
    hasSeenAllAired(row) && isUnwatchedUpNext(row) && isUpNextReleasedOrUnknown(row);
  if (!isUncounted) return row.aired_episodes ?? airedBySchedule(row) ?? row.total_episodes ?? 0;
  const isSameSeason = row.last_aired_season === row.up_next_season;
  const later = isSameSeason ? lastAiredPlace(row) - upNextPlace(row) : 0;
  return watchedCount(row) + 1 + Math.max(0, later);
}

/** How much of what has aired is watched. */
export function releasedProgress(row: ProgressRow): {
  aired: number;
  watched: number;
  pct: number;
} {
  const aired = airedCount(row);
  const watched = Math.min(watchedCount(row), aired);
  return { aired, watched, pct: aired > 0 ? watched / aired : 0 };
}
