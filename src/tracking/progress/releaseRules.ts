import { resolveEpisodeAirstamp } from '@/catalog/airStamps';
import { episodePos, furthestWatched, placeOf, watchedKeyIncludes } from '@/catalog/episodeKeys';
import type { ProgressRow } from '@/tracking/libraryRow';
import {
  hasSeenAllAired,
  isBehindAired,
  isBelowAired,
  lastAiredPlace,
  lastWatchedPlace,
  scheduledPlace,
  upNextPlace,
  watchedCount,
} from '@/tracking/rowFields';

import { isUpNextStillToAir } from './airInstant';
import { isAirDateOnOrBeforeToday } from './airSchedule';
import { hasEpisodesLeftInPass, withEffectiveUpNext } from './effectiveUpNext';

// An up next counts as released as soon as any stored sign says so. The signs disagree for a while
// after each release, because TMDB's counts lag behind.

/** The schedule has moved past the up next. */
export function isSchedulePointerAheadOfUpNext(row: ProgressRow): boolean {
  const place = upNextPlace(row);
  return place > 0 && (scheduledPlace(row) ?? 0) > place;
}

/** The last aired episode has reached the up next. */
export function isLastAiredAtOrPastUpNext(row: ProgressRow): boolean {
  const place = upNextPlace(row);
  return place > 0 && lastAiredPlace(row) >= place;
}

export function isUpNextTicked(row: ProgressRow): boolean {
  return watchedKeyIncludes(row.watched_episodes, row.up_next_season, row.up_next_episode);
}

export function isUnwatchedUpNext(row: ProgressRow): boolean {
  const place = upNextPlace(row);
  if (!place) return false;
  if (row.watched_episodes?.length) return !isUpNextTicked(row);
  const { last_watched_season: season, last_watched_episode: episode } = row;
  return season ? place > episodePos(season, episode) : true;
}

/** The stored next instant in milliseconds, NaN without one. */
export function nextAirInstant(row: ProgressRow): number {
  const stamp = resolveEpisodeAirstamp(row.next_air_stamp, null, row.next_air_date);
  return stamp ? Date.parse(stamp) : NaN;
}

/** Whether the stored next date or instant has come. */
export function isStoredNextAirReleased(row: ProgressRow, now = new Date()): boolean {
  const instant = nextAirInstant(row);
  if (!Number.isNaN(instant)) return instant <= now.getTime();
  return isAirDateOnOrBeforeToday(row.next_air_date, now);
}

function hasNextAir(row: ProgressRow): boolean {
  return Boolean(row.next_air_date || row.next_air_stamp);
}

export function isNextAirStillUpcoming(row: ProgressRow, now?: Date): boolean {
  return hasNextAir(row) && !isStoredNextAirReleased(row, now);
}

/**
 * The up next lies past the last aired episode, and no date is stored for it.
 * No screen calls this. @public
 */
export function isUndatedUpNextAfterLastAired(row: ProgressRow): boolean {
  const lastAired = lastAiredPlace(row);
  return !hasNextAir(row) && lastAired > 0 && lastAired < upNextPlace(row);
}

/** The counts say caught up, but the schedule has moved past an unwatched up next. */
function isStaleAiredWithReleasedUpNext(row: ProgressRow): boolean {
  return hasSeenAllAired(row) && isSchedulePointerAheadOfUpNext(row) && isUnwatchedUpNext(row);
}

/** Episodes lie between the furthest watched one and the up next, and something there has aired. */
export function isReleasedGapBeforeUpNext(row: ProgressRow): boolean {
  const { watched_episodes: keys, last_aired_season, last_aired_episode } = row;
  const upNext = upNextPlace(row);
  const lastWatched = lastWatchedPlace(row);
  if (upNext <= lastWatched + 1) return false;
  const lastAired = lastAiredPlace(row);
  const hasReleased = isBelowAired(row) || isSchedulePointerAheadOfUpNext(row);
  // Most rows have seen the last aired episode, which is faster to find than the furthest one.
  const hasSeenLast = !lastAired || watchedKeyIncludes(keys, last_aired_season, last_aired_episode);
  if (!hasReleased && hasSeenLast) return false;
  const watched = furthestWatched(keys);
  const furthest = watched ? placeOf(watched) : lastWatched;
  return furthest > 0 && upNext > furthest + 1 && (hasReleased || lastAired > furthest);
}

/** The up next follows the last watched episode, and nothing stored says that it is still to come. */
export function isAdjacentReleasedUpNext(row: ProgressRow, now?: Date): boolean {
  const lastWatched = lastWatchedPlace(row);
  const place = upNextPlace(row);
  const aired = row.aired_episodes ?? 0;
  if (!lastWatched || place !== lastWatched + 1 || aired <= 0) return false;
  if (watchedCount(row) > aired || !isUnwatchedUpNext(row)) return false;
  if (watchedCount(row) < aired) return true;
  const isDatedAhead =
    scheduledPlace(row) === place &&
    Boolean(row.next_air_date) &&
    !isAirDateOnOrBeforeToday(row.next_air_date, now);
  const lastAired = lastAiredPlace(row);
  return !isDatedAhead && !(lastAired > 0 && lastAired < place);
}

/** Any sign but a stored date. */
function hasReleaseSign(row: ProgressRow, now?: Date): boolean {
  return (
    isLastAiredAtOrPastUpNext(row) ||
    isSchedulePointerAheadOfUpNext(row) ||
    isStaleAiredWithReleasedUpNext(row) ||
    isReleasedGapBeforeUpNext(row) ||
    isAdjacentReleasedUpNext(row, now)
  );
}

export function isUpNextReleasedOrUnknown(row: ProgressRow, now?: Date): boolean {
  if (!upNextPlace(row) || isUpNextStillToAir(row, now)) return false;
  return hasReleaseSign(row, now) || (hasNextAir(row) && isStoredNextAirReleased(row, now));
}

/** Whether anything of the series has aired; the first fact that is stored decides. */
export function hasStartedAiring(row: ProgressRow, now = new Date()): boolean {
  if (watchedCount(row) > 0 || (row.aired_episodes ?? 0) > 0 || lastAiredPlace(row)) return true;
  if (row.first_air_date) return isAirDateOnOrBeforeToday(row.first_air_date, now);
  if (row.next_air_stamp) return Date.parse(row.next_air_stamp) <= now.getTime();
  if (row.next_air_date) return isAirDateOnOrBeforeToday(row.next_air_date, now);
  return true;
}

/** The schedule dates the up next or an earlier episode, and that time has not come. */
function isUpNextDatedAhead(row: ProgressRow, now?: Date): boolean {
  const scheduled = scheduledPlace(row);
  return scheduled !== null && scheduled <= upNextPlace(row) && isNextAirStillUpcoming(row, now);
}

/** Whether the up next, stored or inferred, may be ticked now: the gate of every one-tap tick. */
export function canCheckUpNext(stored: ProgressRow, now?: Date): boolean {
  if (hasEpisodesLeftInPass(stored)) return true;
  const row = withEffectiveUpNext(stored);
  if (!upNextPlace(row) || isUpNextStillToAir(row, now)) return false;
  if (isBehindAired(row)) return true;
  if (row.aired_episodes == null)
    return hasStartedAiring(row, now) && !isUpNextDatedAhead(row, now);
  return isUpNextReleasedOrUnknown(row, now);
}
