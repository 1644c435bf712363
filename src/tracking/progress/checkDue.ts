import { HOUR_MS, timeOrZero } from '@/core/values/calendarDay';
import type { ProgressRow } from '@/tracking/libraryRow';

import { nextAirInstant } from './releaseRules';

/** How long a row counts as up to date with the catalogue after it was checked. */
export const RECHECK_MS = 12 * HOUR_MS;

/** When the catalogue was last asked about a row; 0 for never, or by a device whose clock was ahead. */
export function lastCheckedAt(row: ProgressRow, now = new Date()): number {
  const checkedAt = timeOrZero(row.next_checked_at);
  return checkedAt > now.getTime() ? 0 : checkedAt;
}

/** When it should be asked again: after a while, or as soon as the next episode is out. */
export function checkDueAt(row: ProgressRow, now?: Date, interval = RECHECK_MS): number {
  const checkedAt = lastCheckedAt(row, now);
  const airsAt = nextAirInstant(row) || timeOrZero(row.next_air_date);
  return airsAt > checkedAt ? Math.min(airsAt, checkedAt + interval) : checkedAt + interval;
}
