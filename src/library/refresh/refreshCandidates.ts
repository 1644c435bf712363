import { DAY_MS, daysUntil, HOUR_MS, isExpired, timeOrZero } from '@/core/values/calendarDay';
import type { LibraryTvRow } from '@/tracking/libraryRow';
import { RECHECK_MS } from '@/tracking/progress/checkDue';
import {
  hasEnded,
  isBelowAired,
  lastWatchedPlace,
  upNextPlace,
  watchedCount,
} from '@/tracking/rowFields';

const CATALOG_RECHECK_MS = 7 * DAY_MS;

function isDue(row: LibraryTvRow, age: number, now: Date): boolean {
  return isExpired(timeOrZero(row.next_checked_at), age, now.getTime());
}

/** A completed row of a running series that has unwatched episodes. */
function mayHaveNewEpisodes(row: LibraryTvRow, now: Date): boolean {
  if (row.status !== 'completed' || !row.show_status || hasEnded(row)) return false;
  if (row.aired_episodes === null || !isDue(row, RECHECK_MS, now)) return false;
  return isBelowAired(row) || upNextPlace(row) > lastWatchedPlace(row);
}

/** A series in progress whose schedule is old, missing or has come due. */
function hasStaleSchedule(row: LibraryTvRow, noUpNext: ReadonlySet<string>, now: Date): boolean {
  const isInProgress =
    row.status === 'watching' ||
    row.status === 'rewatching' ||
    (row.status === 'planned' && watchedCount(row) > 0) ||
    (row.status === 'completed' && !row.show_status);
  if (!isInProgress) return false;
  if (isDue(row, RECHECK_MS, now)) return true;
  if (!row.up_next_season && !noUpNext.has(row.id)) return true;
  return upNextPlace(row) > 0 && (daysUntil(row.next_air_date, now) ?? 0) <= 0;
}

/** A completed series whose catalogue data may be incomplete. */
function lacksCatalogueData(row: LibraryTvRow, now: Date): boolean {
  if (row.status !== 'completed' || !row.show_status) return false;
  const isIncomplete = !hasEnded(row) || !row.first_air_year || !row.original_title;
  return isIncomplete && isDue(row, CATALOG_RECHECK_MS, now);
}

/**
 * The rows to refresh from the catalogue, the most urgent first. `noUpNext` holds rows for which the
 * catalogue had no next episode when last asked.
 */
export function refreshCandidates<Row extends LibraryTvRow>(
  rows: Row[],
  noUpNext: ReadonlySet<string>,
  now = new Date(),
): Row[] {
  // Home has often just refreshed the others in the same way.
  const series = rows.filter((row) => row.media_type === 'tv' && isDue(row, HOUR_MS, now));
  const candidates = new Set([
    ...series.filter((row) => mayHaveNewEpisodes(row, now)),
    ...series.filter((row) => hasStaleSchedule(row, noUpNext, now)),
    ...series.filter((row) => lacksCatalogueData(row, now)),
  ]);
  // The longest unchecked come first. Otherwise the end of a long library would never get its turn.
  const checkedAt = (row: Row) => timeOrZero(row.next_checked_at);
  const isDated = (row: Row) => Number(Boolean(row.next_air_date));
  return [...candidates].sort(
    (one, other) => checkedAt(one) - checkedAt(other) || isDated(one) - isDated(other),
  );
}
