import { dayOf, isoDay } from './catalogue/days.ts';

const MINUTE = 60_000;

/**
 * An instant some days before the start, so many minutes after 11:00 UTC. Up to 14:00 it is the
 * same calendar day from Los Angeles to Tokyo, and whatever came out that day is out.
 */
export function daysAgo(start: Date, days: number, minutes = 0): string {
  const morning = Date.parse(`${isoDay(dayOf(start) - days)}T11:00:00Z`);
  return new Date(morning + Math.min(179, minutes) * MINUTE).toISOString();
}

export function minutesAgo(start: Date, minutes: number): string {
  return new Date(start.getTime() - minutes * MINUTE).toISOString();
}
