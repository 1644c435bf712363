import { HOUR_MS, timeOrZero } from '@/core/values/calendarDay';
import type { ProgressRow } from '@/tracking/libraryRow';

import { nextAirInstant } from './releaseRules';

/** How long a row counts as up to date with the catalogue after it was checked. */
export const RECHECK_MS = 12 * HOUR_MS;

/** When the catalogue should be asked again about a row: after a while, or as soon as the next episode is out. */
export function checkDueAt(row: ProgressRow, now = new Date(), interval = RECHECK_MS): number {
  const storedAt = timeOrZero(row.next_checked_at);
  // A time to come was stored by a device whose clock was ahead.
  const checkedAt = storedAt > now.getTime() ? 0 : storedAt;
  const airsAt = nextAirInstant(row) || timeOrZero(row.next_air_date);
  return airsAt > checkedAt ? Math.min(airsAt, checkedAt + interval) : checkedAt + interval;
}
