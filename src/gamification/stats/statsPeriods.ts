import { dateText } from '@/core/values/dateText';
import type { Translate } from '@/i18n/textKeys';

/** Local time, from `start` up to but not including `end`. */
export type Span = { start: Date; end: Date };

export function addDays(date: Date, days: number): Date {
  const moved = new Date(date);
  moved.setDate(moved.getDate() + days);
  return moved;
}

export const addWeeks = (date: Date, weeks: number) => addDays(date, weeks * 7);

export function startOfWeekMonday(date: Date): Date {
  return new Date(date.getFullYear(), date.getMonth(), date.getDate() - ((date.getDay() + 6) % 7));
}

export const startOfMonth = (date: Date) => new Date(date.getFullYear(), date.getMonth(), 1);

export function addMonths(date: Date, months: number): Date {
  return new Date(date.getFullYear(), date.getMonth() + months, date.getDate());
}

/** A month's four to six weeks from Monday, the first and the last cut to the month. */
export function weeksOfMonth(monthStart: Date): Span[] {
  const monthEnd = addMonths(monthStart, 1);
  const weeks: Span[] = [];
  for (let start = monthStart; start < monthEnd;) {
    const nextMonday = addWeeks(startOfWeekMonday(start), 1);
    weeks.push({ start, end: nextMonday < monthEnd ? nextMonday : monthEnd });
    start = nextMonday;
  }
  return weeks;
}

const WEEKDAYS = ['sun', 'mon', 'tue', 'wed', 'thu', 'fri', 'sat'] as const;

const isPersian = (language: string) => language.startsWith('fa');

/** Persian labels name Gregorian months too, as the figures cover those. */
function fieldText(date: Date, language: string, fields: Intl.DateTimeFormatOptions): string {
  return dateText(date, fields, isPersian(language) ? 'fa-u-ca-gregory' : 'en-US');
}

const yearText = (date: Date, language: string) => fieldText(date, language, { year: 'numeric' });

export function localizedDayOfMonth(date: Date, language: string): string {
  return fieldText(date, language, { day: 'numeric' });
}

export function localizedWeekdayShort(t: Translate, date: Date, language: string): string {
  return isPersian(language)
    ? fieldText(date, language, { weekday: 'short' })
    : t(`stats.weekdays.${WEEKDAYS[date.getDay()]!}`);
}

/** "Dec 7". */
export function localizedFormatShortDate(date: Date, language: string): string {
  return fieldText(date, language, { month: 'short', day: 'numeric' });
}

/** "Dec 7 – 13, 2026" or "Dec 28 – Jan 3, 2026": the year is that of the first day. */
export function localizedFormatWeekRange(weekStart: Date, language: string): string {
  const lastDay = addDays(weekStart, 6);
  const monthOf = (date: Date) => fieldText(date, language, { month: 'short' });
  const first = localizedFormatShortDate(weekStart, language);
  const last =
    monthOf(weekStart) === monthOf(lastDay)
      ? localizedDayOfMonth(lastDay, language)
      : localizedFormatShortDate(lastDay, language);
  return `${first} – ${last}${isPersian(language) ? '،' : ','} ${yearText(weekStart, language)}`;
}

/** "Dec 2026". */
export function localizedFormatMonthYear(date: Date, language: string): string {
  const month = fieldText(date, language, { month: isPersian(language) ? 'long' : 'short' });
  return `${month} ${yearText(date, language)}`;
}

export function localizedWeekLabel(t: Translate, index: number): string {
  return t('stats.weekLabel', { num: index + 1 });
}

// The same in English, whatever the app's language. No screen calls these.

/** @public */
export const formatShortDate = (date: Date) => localizedFormatShortDate(date, 'en');
/** @public */
export const formatWeekRange = (weekStart: Date) => localizedFormatWeekRange(weekStart, 'en');
/** @public */
export const formatMonthYear = (date: Date) => localizedFormatMonthYear(date, 'en');
