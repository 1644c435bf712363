import { twoDigits } from './twoDigits';

export const MINUTE_MS = 60_000;
export const HOUR_MS = 60 * MINUTE_MS;
export const DAY_MS = 24 * HOUR_MS;

/** Whether that much time has passed. A time as far ahead counts too: it was taken by a wrong clock. */
export const isExpired = (since: number, ttlMs: number, now = Date.now()) =>
  Math.abs(now - since) >= ttlMs;

type Text = string | null | undefined;

/** The date part of a date or an instant, null when it does not begin with YYYY-MM-DD. */
export function datePart(value: Text): string | null {
  const day = value?.slice(0, 10) ?? '';
  return /^\d{4}-\d{2}-\d{2}$/.test(day) ? day : null;
}

/** The year of a date or an instant; null when there is none. */
export function yearOf(date: Text): number | null {
  return Number(date?.slice(0, 4)) || null;
}

/** The UTC calendar date of an instant, as YYYY-MM-DD. */
export function utcDate(date: Date): string {
  return date.toISOString().slice(0, 10);
}

/** An ISO text in milliseconds; 0 when it is missing or invalid, so that it sorts as the oldest. */
export function timeOrZero(text: Text): number {
  return Date.parse(text ?? '') || 0;
}

function toDateText(date: Date): string {
  const [year, month, day] = [date.getFullYear(), date.getMonth() + 1, date.getDate()];
  return `${String(year).padStart(4, '0')}-${twoDigits(month)}-${twoDigits(day)}`;
}

/** The day to show for a value, as YYYY-MM-DD: a calendar date stays, an instant gives its local date. */
export function localDay(value: Text): string | null {
  const day = datePart(value);
  if (!value || !day || day === value) return day;
  const instant = new Date(value);
  return Number.isNaN(instant.getTime()) ? day : toDateText(instant);
}

/** The instant to store for a calendar date: it falls on that day from Hawaii to New Zealand. */
export function instantOfDay(day: string): string {
  return `${day}T10:00:00.000Z`;
}

/** Midnight at the start of a value's local day. */
export function localMidnight(value: string): Date {
  return new Date(`${localDay(value)}T00:00:00`);
}

/** The local calendar date some days from now, as YYYY-MM-DD. */
export function localDatePlusDays(days: number, now = new Date()): string {
  return toDateText(new Date(now.getFullYear(), now.getMonth(), now.getDate() + days));
}

let cachedToday = { time: NaN, date: '' };

/** Today's local date. Cached, because a pass over the library calls it thousands of times. */
export function localToday(now = new Date()): string {
  const time = now.getTime();
  if (cachedToday.time !== time) cachedToday = { time, date: toDateText(now) };
  return cachedToday.date;
}

/** Whole local days from today to a value's day, negative in the past; days of 23 or 25 hours count as one. */
export function daysUntil(value: Text, now = new Date()): number | null {
  const day = localDay(value);
  if (!day) return null;
  const midnight = new Date(now).setHours(0, 0, 0, 0);
  const days = Math.round((localMidnight(day).getTime() - midnight) / DAY_MS);
  return Number.isNaN(days) ? null : days;
}
