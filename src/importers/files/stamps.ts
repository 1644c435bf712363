import { MINUTE_MS } from '@/core/values/calendarDay';
import { isRecord } from '@/core/values/jsonValues';
import { twoDigits } from '@/core/values/twoDigits';

import { inSlices } from './inSlices';

/**
 * The one form in which dates leave a file: it sorts as text, and the backend reads it. The first day
 * of 1970 is no date: Trakt writes it for an unknown one.
 */
const STAMP =
  /^(?!1970-01-01)([1-9]\d{3})-(\d\d)-(\d\d)(?: ([01]\d|2[0-3]):([0-5]\d):([0-5]\d)(\.\d{1,9})?(Z|([+-])(0\d|1[0-4]):?([0-5]\d)?)?)?$/;

const TIME =
  /(\d\d?):(\d\d)(?::(\d\d)(\.\d+)?)?(?:\s?([AP])M)?(?:\s?(Z|UTC|GMT|[+-]\d\d:?(?:\d\d)?))?(?:\sUTC)?(?=\s|$)/i;
const YEAR_FIRST = /^(\d{4})([-/.])(\d\d?)\2(\d\d?)$/;
const YEAR_LAST = /^(\d\d?)([-/.])(\d\d?)\2(\d{4})$/;
/** "4 March 2021", "March 4 2021" or "Thu Mar 4 2021". */
const SPELLED_OUT = /^(?:[a-z]{3} )?(?:(\d\d?) )?([a-z]{3,9})(?: (\d\d?))? (\d{4})$/i;
const MONTHS = ['jan', 'feb', 'mar', 'apr', 'may', 'jun', 'jul', 'aug', 'sep', 'oct', 'nov', 'dec'];
/** A date whose first number can only be a day. */
const DAY_FIRST = /^(1[3-9]|2\d|3[01])[-/]\d\d?[-/]\d{4}/;

function normalizeDate(text: string, isDayFirst: boolean): string | null {
  const format = (year?: string, month?: string | number, day?: string) =>
    `${year}-${twoDigits(Number(month))}-${twoDigits(Number(day))}`;
  const yearFirst = YEAR_FIRST.exec(text);
  if (yearFirst) return format(yearFirst[1], yearFirst[3], yearFirst[4]);
  const yearLast = YEAR_LAST.exec(text);
  if (yearLast) {
    const [, first, separator, second, year] = yearLast;
    return isDayFirst || separator === '.'
      ? format(year, second, first)
      : format(year, first, second);
  }
  const [, dayBefore, name = '', dayAfter, year] = SPELLED_OUT.exec(text) ?? [];
  const month = MONTHS.indexOf(name.slice(0, 3).toLowerCase()) + 1;
  return month ? format(year, month, dayBefore ?? dayAfter) : null;
}

/** Rewrites a date of another common form as "2021-03-04 12:00:00"; any other text stays as it is. */
function normalizeStamp(text: string, isDayFirst = false): string {
  const spaced = text.replace(/T(?=\d)/, ' ');
  if (STAMP.test(spaced)) return spaced;
  const time = TIME.exec(spaced);
  const date = normalizeDate(
    (time ? spaced.replace(time[0], ' ') : spaced).replace(/[\s,]+/g, ' ').trim(),
    isDayFirst,
  );
  if (!date) return text;
  if (!time) return date;
  const [, hour, minute, second = '00', fraction = '', half, zone = ''] = time;
  const isAfternoon = half?.toLowerCase() === 'p';
  const hours = half ? (Number(hour) % 12) + (isAfternoon ? 12 : 0) : Number(hour);
  const offset = /^[a-z]/i.test(zone) ? 'Z' : zone;
  return `${date} ${twoDigits(hours)}:${minute}:${second}${fraction}${offset}`;
}

/**
 * A date as an ISO instant; null when it names no real one. A time without a zone is local. Read by its
 * parts: Hermes rejects most forms and accepts a 13th month, and every engine rolls 30 February over
 * into March.
 */
export function stampToIso(text: string | null | undefined): string | null {
  const parts = STAMP.exec(normalizeStamp(text?.trim() ?? ''));
  if (!parts) return null;
  const part = (index: number) => Number(parts[index] ?? 0);
  const day = [part(1), part(2) - 1, part(3)] as const;
  const time = [part(4), part(5), part(6), Math.round(part(7) * 1000)] as const;
  if (new Date(Date.UTC(...day)).getUTCMonth() !== day[1]) return null;
  if (parts[4] && !parts[8]) return new Date(...day, ...time).toISOString();
  const offset = (parts[9] === '-' ? -1 : 1) * (part(10) * 60 + part(11));
  return new Date(Date.UTC(...day, ...time) - offset * MINUTE_MS).toISOString();
}

/** Replaces the dates in the fields of a record and of the records in it. */
function mapStamps(
  record: unknown,
  isDate: (field: string) => boolean,
  change: (stamp: string) => string,
): void {
  if (!isRecord(record)) return;
  for (const field of Object.keys(record)) {
    const value = record[field];
    if (Array.isArray(value)) value.forEach((item) => mapStamps(item, isDate, change));
    else if (typeof value === 'string' && isDate(field)) record[field] = change(value.trim());
  }
}

/**
 * Brings the dates of a file into one form, so that they can be compared as texts. "3/4/2021" is in
 * March, unless another date of the file shows that its days come first.
 */
export async function rewriteStamps(
  records: unknown[],
  isDate = (field: string) => field.endsWith('_at') || field.endsWith('_date'),
): Promise<void> {
  let isDayFirst = false;
  const findOrder = (stamp: string) => {
    isDayFirst ||= DAY_FIRST.test(stamp);
    return stamp;
  };
  await inSlices(records, (record) => mapStamps(record, isDate, findOrder));
  const normalize = (stamp: string) => normalizeStamp(stamp, isDayFirst);
  await inSlices(records, (record) => mapStamps(record, isDate, normalize));
}

/** The later of two dates in that form; one in no form only when there is nothing better. */
export function laterIso(
  a: string | null | undefined,
  b: string | null | undefined,
): string | null {
  const rank = (stamp: string | null | undefined) => (/^\d{4}-/.test(stamp ?? '') ? stamp! : '');
  return (rank(b) > rank(a) ? b : a || b) || null;
}
