import { dateText } from '@/core/values/dateText';
import { gregorianMonthInPersian } from '@/i18n/gregorianMonth';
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

function numberText(value: number, language: string): string {
  return isPersian(language)
    ? value.toLocaleString('fa-IR', { useGrouping: false })
    : String(value);
}

const yearText = (date: Date, language: string) => numberText(date.getFullYear(), language);

/** Persian labels name Gregorian months too, as the figures cover those. */
function monthText(date: Date, language: string): string {
  return isPersian(language)
    ? gregorianMonthInPersian(date)
    : dateText(date, { month: 'short' }, 'en-US');
}

export function localizedDayOfMonth(date: Date, language: string): string {
  return numberText(date.getDate(), language);
}

export function localizedWeekdayShort(t: Translate, date: Date, language: string): string {
  return isPersian(language)
    ? dateText(date, { weekday: 'short' }, 'fa')
    : t(`stats.weekdays.${WEEKDAYS[date.getDay()]!}`);
}

/** "Dec 7". */
export function localizedFormatShortDate(date: Date, language: string): string {
  const [day, month] = [localizedDayOfMonth(date, language), monthText(date, language)];
  return isPersian(language) ? `${day} ${month}` : `${month} ${day}`;
}

/** "Dec 7 – 13, 2026" or "Dec 28 – Jan 3, 2026": the year is that of the first day. */
export function localizedFormatWeekRange(weekStart: Date, language: string): string {
  const lastDay = addDays(weekStart, 6);
  const first = localizedFormatShortDate(weekStart, language);
  const last =
    weekStart.getMonth() === lastDay.getMonth()
      ? localizedDayOfMonth(lastDay, language)
      : localizedFormatShortDate(lastDay, language);
  return `${first} – ${last}${isPersian(language) ? '،' : ','} ${yearText(weekStart, language)}`;
}

/** "Dec 2026". */
export function localizedFormatMonthYear(date: Date, language: string): string {
  return `${monthText(date, language)} ${yearText(date, language)}`;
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
