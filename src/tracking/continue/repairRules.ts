import { isFollowed, type LibraryPatch, type ProgressRow } from '@/tracking/libraryRow';
import { hasBacklogWithoutUpNext } from '@/tracking/progress/effectiveUpNext';
import { isUnwatchedUpNext, isUpNextReleasedOrUnknown } from '@/tracking/progress/releaseRules';
import {
  isWeeklyDropContinueEligible,
  isWeeklyDropWakeCandidate,
} from '@/tracking/progress/weeklyDrop';
import {
  daysSince,
  hasEnded,
  isBehindAired,
  isBelowAired,
  hasRecentProgress,
  upNextPlace,
  watchedCount,
} from '@/tracking/rowFields';

import { hasRecentContinueReleaseSignal, qualifiesStaleContinueWake } from './selection';

/** An idle row that looks unfinished only because a repair or a lagging count left it so. */
function isHealPollutedWatchingRow(row: ProgressRow, now = new Date()): boolean {
  if (row.media_type !== 'tv' || hasRecentProgress(row, now)) return false;
  // No count of an ended series lags: an episode that it counts as left really is unwatched.
  if (hasEnded(row) && isBelowAired(row)) return false;
  if (isWeeklyDropContinueEligible(row, now) && !hasRecentContinueReleaseSignal(row, now)) {
    return true;
  }
  if (qualifiesStaleContinueWake(row, now)) return false;
  const watched = watchedCount(row);
  if ((row.status !== 'watching' && row.status !== 'planned') || watched <= 0) return false;
  if (row.behind_count === 1 && row.aired_episodes === watched + 1) return true;
  return (
    row.status === 'watching' &&
    row.aired_episodes != null &&
    watched >= row.aired_episodes &&
    !isUpNextReleasedOrUnknown(row, now)
  );
}

/** The patch that parks such a row; null for any other row, or one that is already parked. */
export function parkStaleContinueRowPatch(row: ProgressRow, now?: Date): LibraryPatch | null {
  const isAtRest = row.status === 'completed' && row.behind_count === 0 && !isBelowAired(row);
  if (isAtRest || !isHealPollutedWatchingRow(row, now)) return null;
  const patch: LibraryPatch = { status: 'completed', behind_count: 0 };
  if (isBelowAired(row)) patch.aired_episodes = watchedCount(row);
  return patch;
}

export function shouldHealMissingUpNextRow(row: ProgressRow, now?: Date): boolean {
  return hasBacklogWithoutUpNext(row) && hasRecentProgress(row, now);
}

/** Whether the stored data of a row may hide a released episode. */
function needsHomeWakeSync(row: ProgressRow, now?: Date): boolean {
  if (row.media_type !== 'tv' || !isFollowed(row)) return false;
  if (hasEnded(row)) return false;
  if (isBehindAired(row))
    return hasRecentProgress(row, now) || isWeeklyDropContinueEligible(row, now);
  if (watchedCount(row) <= 0) return isStartedWithoutCounts(row) && hasRecentProgress(row, now);
  if (isWeeklyDropWakeCandidate(row, now) || isWeeklyDropContinueEligible(row, now)) return true;
  return isUnwatchedUpNext(row) && isUpNextReleasedOrUnknown(row, now);
}

function isStartedWithoutCounts(row: ProgressRow): boolean {
  const isStarted = row.status === 'watching' || row.status === 'rewatching';
  return isStarted && upNextPlace(row) > 0 && row.aired_episodes == null;
}

const MAX_WEEKS = 5;

/**
 * How urgently to ask the catalogue about a row. The points have no unit, they only rank: first the rows whose
 * episodes were never counted, then those likely to have a new one. Idle weeks decide between equals.
 */
function wakeScore(row: ProgressRow, now: Date): number {
  const hasNothingWatched = watchedCount(row) <= 0;
  const weeksIdle = (daysSince(row.last_progress_at, now) ?? 0) / 7;
  return (
    (row.status === 'completed' ? 10 : 0) +
    (isWeeklyDropWakeCandidate(row, now) ? 14 : 0) +
    (isUnwatchedUpNext(row) ? 6 : 0) +
    ((row.behind_count ?? 0) > 0 ? 8 : 0) +
    (isBelowAired(row) ? 8 : 0) +
    (hasNothingWatched && row.aired_episodes == null && upNextPlace(row) > 0 ? 16 : 0) +
    Math.min(MAX_WEEKS, weeksIdle)
  );
}

/** The rows to refresh from the catalogue first, so that Home does not miss a new episode. */
export function pickHomeWakeCandidates<Row extends ProgressRow>(
  rows: Row[],
  limit = 8,
  now = new Date(),
): Row[] {
  return rows
    .filter((row) => needsHomeWakeSync(row, now))
    .map((row) => ({ row, score: wakeScore(row, now) }))
    .sort((one, other) => other.score - one.score)
    .slice(0, limit)
    .map(({ row }) => row);
}
