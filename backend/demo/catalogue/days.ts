import { DAY_MS } from '@/core/values/calendarDay';

/** A calendar day in UTC, counted from 1970. */
export type Day = number;

export function dayOf(date: Date): Day {
  return Math.floor(date.getTime() / DAY_MS);
}

export function dayInYear(year: number, month: number, date: number): Day {
  return Date.UTC(year, month - 1, date) / DAY_MS;
}

export function yearOf(day: Day): number {
  return new Date(day * DAY_MS).getUTCFullYear();
}

/** The day as YYYY-MM-DD. */
export function isoDay(day: Day): string {
  return new Date(day * DAY_MS).toISOString().slice(0, 10);
}

/** An instant on that day, such as "10:30". */
export function instantOn(day: Day, time: string): string {
  return `${isoDay(day)}T${time}:00.000Z`;
}

/**
 * When an episode known by its date alone comes out: at 21:00 in New York on the evening before,
 * which is 01:00 UTC of the day itself, 02:00 in winter.
 */
export function dropOf(date: string): number {
  const midnight = Date.parse(date);
  const year = Number(date.slice(0, 4));
  const firstSundayFrom = (month: number, day: number) => {
    const from = new Date(Date.UTC(year, month, day));
    return from.getTime() + ((7 - from.getUTCDay()) % 7) * DAY_MS;
  };
  const evening = midnight - DAY_MS;
  const summer = evening >= firstSundayFrom(2, 8) && evening < firstSundayFrom(10, 1);
  return midnight + (summer ? 1 : 2) * 3_600_000;
}
