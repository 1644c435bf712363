import { DAY_MS, timeOrZero } from '@/core/values/calendarDay';
import type { ProgressRow } from '@/tracking/libraryRow';
import { isAirDateOnOrBeforeToday } from '@/tracking/progress/airSchedule';
import { NEW_EPISODE_WINDOW_DAYS } from '@/tracking/progress/attention';
import { isActivelyTracking } from '@/tracking/progress/progressState';
import {
  canCheckUpNext,
  hasStartedAiring,
  isStoredNextAirReleased,
  isUpNextReleasedOrUnknown,
  nextAirInstant,
} from '@/tracking/progress/releaseRules';
import { isWeeklyDropContinueEligible } from '@/tracking/progress/weeklyDrop';
import {
  hasRecentProgress,
  isAtPremiere,
  isBelowAired,
  isWithinDays,
  watchedCount,
} from '@/tracking/rowFields';

const RECENT_MS = NEW_EPISODE_WINDOW_DAYS * DAY_MS;

/** Whether something of the series came out within the last week. */
export function hasRecentContinueReleaseSignal(row: ProgressRow, now = new Date()): boolean {
  if (isWithinDays(row.last_aired_at, NEW_EPISODE_WINDOW_DAYS, now)) return true;
  const age = now.getTime() - nextAirInstant(row);
  if (age >= 0 && age <= RECENT_MS) return true;
  return (
    isWithinDays(row.next_air_date, NEW_EPISODE_WINDOW_DAYS, now) &&
    isStoredNextAirReleased(row, now)
  );
}

/** Whether a row still belongs in Continue: it has recent progress, or is idle with a recent release. */
export function qualifiesStaleContinueWake(row: ProgressRow, now = new Date()): boolean {
  if (hasRecentProgress(row, now)) return true;
  if (!hasRecentContinueReleaseSignal(row, now)) return false;
  if (isWeeklyDropContinueEligible(row, now)) return true;
  const hasWatched = watchedCount(row) > 0;
  const isNewSeason = isAtPremiere(row) && row.up_next_season === row.last_aired_season;
  const isAbandoned = !row.last_progress_at || (isBelowAired(row) && !isNewSeason);
  if (hasWatched && isAbandoned) return false;
  return isUpNextReleasedOrUnknown(row, now);
}

/** The time of the latest release in milliseconds, 0 without one. */
function continueDropAt(row: ProgressRow, now = new Date()): number {
  const airedAt = timeOrZero(row.last_aired_at);
  const stamp = timeOrZero(row.next_air_stamp);
  const date = isAirDateOnOrBeforeToday(row.next_air_date, now)
    ? Date.parse(row.next_air_date ?? '')
    : 0;
  return Math.max(airedAt, stamp <= now.getTime() ? stamp : 0, date);
}

/** Sorts the latest progress first; rows without a time come last. */
export function byLastProgress(one: ProgressRow, other: ProgressRow): number {
  return progressTime(other) - progressTime(one);
}

function progressTime(row: ProgressRow): number {
  return timeOrZero(row.last_progress_at);
}

function belongsInContinue(row: ProgressRow, now: Date): boolean {
  if (!isActivelyTracking(row, now) || !qualifiesStaleContinueWake(row, now)) return false;
  if (!canCheckUpNext(row, now)) return false;
  const isUnderWay = ['watching', 'rewatching', 'planned'].includes(row.status ?? '');
  if (row.aired_episodes != null || !isUnderWay) return true;
  return hasStartedAiring(row, now) && hasRecentProgress(row, now);
}

function rankOf(row: ProgressRow, now: Date) {
  const dropAt = continueDropAt(row, now);
  return {
    dropAt: dropAt >= now.getTime() - RECENT_MS ? dropAt : 0,
    progressAt: progressTime(row),
  };
}

type Rank = ReturnType<typeof rankOf>;

const compareRanks = (one: Rank, other: Rank) =>
  other.dropAt - one.dropAt || other.progressAt - one.progressAt;

/** The order of `selectActiveWatching`. */
export const byContinueRank = (one: ProgressRow, other: ProgressRow, now = new Date()) =>
  compareRanks(rankOf(one, now), rankOf(other, now));

/**
 * The series that the member is in the middle of, each with an episode that can be ticked now: those
 * with a release of the last week first, newest first, then by last progress.
 */
export function selectActiveWatching<Row extends ProgressRow>(
  rows: Row[],
  now = new Date(),
): Row[] {
  return rows
    .filter((row) => belongsInContinue(row, now))
    .map((row) => ({ row, ...rankOf(row, now) }))
    .sort(compareRanks)
    .map(({ row }) => row);
}
