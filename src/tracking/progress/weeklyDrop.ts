import type { ProgressRow } from '@/tracking/libraryRow';
import {
  hasSeenAllAired,
  lastAiredPlace,
  lastWatchedPlace,
  scheduledPlace,
  upNextPlace,
  watchedCount,
} from '@/tracking/rowFields';

import { isUpNextStillToAir } from './airInstant';
import { isAirDateOnOrBeforeToday } from './airSchedule';
import { isStaleCaughtUpAtAired } from './progressState';
import {
  isLastAiredAtOrPastUpNext,
  isReleasedGapBeforeUpNext,
  isSchedulePointerAheadOfUpNext,
  isUnwatchedUpNext,
} from './releaseRules';

// A weekly series whose new episode is out while TMDB's aired count still equals the watched count.

/** The unwatched up next follows the last watched or the last aired episode. */
function isWeeklyDropShape(row: ProgressRow): boolean {
  const before = upNextPlace(row) - 1;
  if (before <= 0) return false;
  const followsOne = lastWatchedPlace(row) === before || lastAiredPlace(row) === before;
  return followsOne && isUnwatchedUpNext(row);
}

function isCaughtUpForWeeklyDrop(row: ProgressRow): boolean {
  if (row.status === 'completed') return hasSeenAllAired(row);
  if (row.status !== 'watching' || !((row.aired_episodes ?? 0) > 0)) return false;
  return hasSeenAllAired(row) || row.aired_episodes === watchedCount(row) + 1;
}

/** The schedule shows that the up next is out. */
function isWeeklyDropScheduleLag(row: ProgressRow, now?: Date): boolean {
  if (!isWeeklyDropShape(row) || isUpNextStillToAir(row, now)) return false;
  return (
    isSchedulePointerAheadOfUpNext(row) ||
    isReleasedGapBeforeUpNext(row) ||
    isLastAiredAtOrPastUpNext(row) ||
    (scheduledPlace(row) === upNextPlace(row) && isAirDateOnOrBeforeToday(row.next_air_date, now))
  );
}

export function isWeeklyDropContinueEligible(row: ProgressRow, now?: Date): boolean {
  return (
    row.media_type === 'tv' && isCaughtUpForWeeklyDrop(row) && isWeeklyDropScheduleLag(row, now)
  );
}

export function isWeeklyDropWakeCandidate(row: ProgressRow, now?: Date): boolean {
  return isStaleCaughtUpAtAired(row) && isWeeklyDropScheduleLag(row, now);
}
