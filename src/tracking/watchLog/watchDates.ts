import { datePart, instantOfDay, timeOrZero } from '@/core/values/calendarDay';
import type { ProgressRow } from '@/tracking/libraryRow';
import { watchedCount } from '@/tracking/rowFields';

/** The user's answer to the question when something was watched. */
export const WATCH_DATE_MODE = {
  JUST_NOW: 'just_now',
  AIR_DATES: 'air_dates',
  DONT_REMEMBER: 'dont_remember',
  OTHER: 'other',
} as const;

export type WatchDateMode = (typeof WATCH_DATE_MODE)[keyof typeof WATCH_DATE_MODE];

export type WatchDateChoice = {
  mode?: WatchDateMode;
  /** Only for the mode "other". */
  otherDate?: Date | null;
  isRewatch?: boolean;
};

export type DatedEntry = { air_date?: string | null; release_date?: string | null };

/** What airs today was not watched later than now. */
function airDateToWatchedAt(date: string | null | undefined): string | null {
  const day = datePart(date);
  if (!day) return null;
  const airedAt = instantOfDay(day);
  const now = new Date().toISOString();
  return airedAt < now ? airedAt : now;
}

function maxWatchedAt(values: (string | null | undefined)[]): string | null {
  return values.reduce<string | null>(
    (latest, value) => (value && (!latest || value > latest) ? value : latest),
    null,
  );
}

const entryDate = (entry: DatedEntry) => entry.air_date || entry.release_date;

/** Whether "when it aired" can be offered as the date of a watch. No screen calls this. @public */
export function canUseAirDates(entries: DatedEntry[]): boolean {
  return entries.some((entry) => Boolean(entryDate(entry)));
}

function instantOf(date: unknown): string {
  const valid = date instanceof Date && !Number.isNaN(date.getTime());
  return (valid ? date : new Date()).toISOString();
}

type WatchedAtDates = { airDate?: string | null; otherDate?: Date | null };

/** The time stored with one watch; null when the user does not remember or no date is known. */
export function resolveWatchedAt(
  mode: WatchDateMode | undefined,
  { airDate = null, otherDate = null }: WatchedAtDates = {},
): string | null {
  if (mode === WATCH_DATE_MODE.DONT_REMEMBER) return null;
  if (mode === WATCH_DATE_MODE.AIR_DATES) return airDateToWatchedAt(airDate);
  return instantOf(mode === WATCH_DATE_MODE.OTHER ? otherDate : null);
}

type ProgressDates = { entries?: DatedEntry[]; otherDate?: Date | null };

/** The time of the last progress that a batch of ticks leaves on the library row. */
export function resolveLastProgressAt(
  mode: WatchDateMode | undefined,
  { entries = [], otherDate = null }: ProgressDates = {},
): string {
  if (mode === WATCH_DATE_MODE.AIR_DATES) {
    const latest = maxWatchedAt(entries.map((entry) => airDateToWatchedAt(entryDate(entry))));
    if (latest) return latest;
  }
  return instantOf(mode === WATCH_DATE_MODE.OTHER ? otherDate : null);
}

/** A planned series has none: its time is that of the planning. */
const hasProgress = (row: ProgressRow) => row.status === 'watching' || watchedCount(row) > 0;

/**
 * The later of a tick's time and the row's own, so that filling in a missed episode sets no series back. A time
 * to come, from a device whose clock was ahead, does not count.
 */
export function keepLastProgressAt(stored: ProgressRow | null, tickedAt: string): string {
  const own = stored?.media_type === 'tv' && hasProgress(stored) ? stored.last_progress_at : null;
  const ownTime = timeOrZero(own);
  return own && ownTime > Date.parse(tickedAt) && ownTime <= Date.now() ? own : tickedAt;
}
