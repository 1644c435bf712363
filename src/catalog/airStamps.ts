import { DAY_MS, datePart, daysUntil, localDay } from '@/core/values/calendarDay';
import { twoDigits } from '@/core/values/twoDigits';

/** The instant at which an episode becomes available: an ISO-8601 text in UTC. */
export type AirStamp = string;

type Text = string | null | undefined;

/** Exactly noon UTC marks an air date whose time is unknown. */
const NOON_PLACEHOLDER = /T12:00:00(\.000)?(Z|[+-]00:00)$/i;
const PACIFIC_MIDNIGHT = 'T07:00:00.000Z';
const STORED_PACIFIC_MIDNIGHT = /T07:00:00(\.000)?(Z|[+-]00:00)$/i;

function isMiddayUtcPlaceholder(stamp: Text): boolean {
  return NOON_PLACEHOLDER.test(stamp ?? '');
}

/** No screen calls this. @public */
export const isPlaceholderAirstamp = isMiddayUtcPlaceholder;

/**
 * Older stored rows hold such stamps where the hour of a streaming drop was unknown.
 * No screen calls this. @public
 */
export function isLegacyPacificMidnightStamp(stamp: Text): boolean {
  return STORED_PACIFIC_MIDNIGHT.test(stamp ?? '');
}

function pacificMidnightUtcIso(date: Text): AirStamp | null {
  const day = datePart(date);
  return day && day + PACIFIC_MIDNIGHT;
}

const wallClocks = new Map<string, Intl.DateTimeFormat>();

function wallClockFormat(timeZone: string): Intl.DateTimeFormat {
  let format = wallClocks.get(timeZone);
  if (!format) {
    format = new Intl.DateTimeFormat('en-US-u-ca-gregory-nu-latn', {
      timeZone,
      hourCycle: 'h23',
      year: 'numeric',
      month: '2-digit',
      day: '2-digit',
      hour: '2-digit',
      minute: '2-digit',
    });
    wallClocks.set(timeZone, format);
  }
  return format;
}

/** An instant as local time in a time zone, formatted YYYY-MM-DDTHH:MM. */
export function zonedWallClock(instant: number, timeZone: string): string {
  const parts: Partial<Record<Intl.DateTimeFormatPartTypes, string>> = {};
  for (const { type, value } of wallClockFormat(timeZone).formatToParts(instant)) {
    parts[type] = value;
  }
  // Some engines print midnight as 24.
  const hour = parts.hour === '24' ? '00' : parts.hour;
  return `${parts.year}-${parts.month}-${parts.day}T${hour}:${parts.minute}`;
}

/** The instant at which clocks of a time zone show this time; null for a time the zone skips. */
export function zonedWallClockToUtcIso(
  date: Text,
  hour: number,
  minute = 0,
  timeZone = 'UTC',
): AirStamp | null {
  const target = `${datePart(date)}T${twoDigits(hour)}:${twoDigits(minute)}`;
  const targetTime = Date.parse(`${target}Z`);
  if (Number.isNaN(targetTime)) return null;
  let guess = targetTime;
  for (let test = 0; test < 8; test += 1) {
    const seen = zonedWallClock(guess, timeZone);
    if (seen === target) return new Date(guess).toISOString();
    guess += targetTime - Date.parse(`${seen}Z`);
  }
  return null;
}

function easternWallClockToUtcIso(date: Text, hour: number, minute = 0): AirStamp | null {
  return zonedWallClockToUtcIso(date, hour, minute, 'America/New_York');
}

/** Cached by air date: time zone arithmetic is slow, and a library repeats the same few dates. */
const drops = new Map<string, AirStamp | null>();

/** Streaming services release at 21:00 in New York on the day before the air date. */
function streamingPremiereDropUtcIso(date: Text): AirStamp | null {
  const day = datePart(date);
  if (!day) return null;
  let drop = drops.get(day);
  if (drop === undefined) {
    const dayBefore = new Date(`${day}T00:00:00Z`);
    dayBefore.setUTCDate(dayBefore.getUTCDate() - 1);
    drop = Number.isNaN(dayBefore.getTime())
      ? null
      : easternWallClockToUtcIso(dayBefore.toISOString(), 21);
    drops.set(day, drop);
  }
  return drop;
}

/** The instant that a bare air date stands for. */
export function dateOnlyAirStamp(date: Text): AirStamp | null {
  return streamingPremiereDropUtcIso(date) ?? pacificMidnightUtcIso(date);
}

/** Whether an instant is only the one that its episode's air date stands for. */
export function isGuessedFromDate(instant: Text, airDate: Text): boolean {
  return !!instant && Date.parse(instant) === Date.parse(dateOnlyAirStamp(airDate) ?? '');
}

const MAX_DIFFERENCE_MS = 60 * DAY_MS;

/**
 * Whether a date or instant of another source is too far from TMDB's date to be the same episode's.
 * Other sources can count the seasons differently, as where TMDB has merged some.
 */
export function isOtherEpisode(airedAt: Text, airDate: Text): boolean {
  return Math.abs(Date.parse(airedAt ?? '') - Date.parse(airDate ?? '')) > MAX_DIFFERENCE_MS;
}

/** The effective air instant: a noon placeholder becomes the streaming drop of its date. */
export function resolveEpisodeAirstamp(
  stamp: Text,
  _airtime: Text,
  airDate: Text,
): AirStamp | null {
  if (!stamp) return null;
  if (!isMiddayUtcPlaceholder(stamp)) return stamp;
  return streamingPremiereDropUtcIso(datePart(stamp) ?? airDate);
}

/**
 * The instant of a known hour: at exactly noon a second later, as noon itself marks an unknown one.
 */
export function knownHourStamp(stamp: AirStamp): AirStamp {
  return isMiddayUtcPlaceholder(stamp) ? new Date(Date.parse(stamp) + 1000).toISOString() : stamp;
}

/** The instant of a TVmaze episode, from its stamp or else its date. */
export function preciseTvMazeAirstamp(
  airstamp: Text,
  airtime: Text,
  airdate: Text,
): AirStamp | null {
  if (airstamp && airtime) return knownHourStamp(airstamp);
  // With an empty hour, the stamp is noon in the country of the channel.
  const isDateOnly = !airstamp || airtime === '';
  if (!isDateOnly || !airdate) return resolveEpisodeAirstamp(airstamp, airtime, airdate);
  return streamingPremiereDropUtcIso(airdate);
}

/**
 * The day to show for an episode, as YYYY-MM-DD: the local one if its hour is known, else its air
 * date.
 */
export function nextAirCalendarDate(stamp: Text, airDate: Text): string | null {
  if (isMiddayUtcPlaceholder(stamp) || isLegacyPacificMidnightStamp(stamp)) return datePart(stamp);
  return (isGuessedFromDate(stamp, airDate) ? null : localDay(stamp)) ?? datePart(airDate);
}

export function nextAirDaysUntil(stamp: Text, airDate: Text, now?: Date): number | null {
  return daysUntil(nextAirCalendarDate(stamp, airDate), now);
}
