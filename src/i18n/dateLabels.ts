import {
  DAY_MS,
  daysUntil,
  HOUR_MS,
  localDay,
  localMidnight,
  MINUTE_MS,
} from '@/core/values/calendarDay';
import { dateText } from '@/core/values/dateText';

import type { Translate } from './textKeys';

/** How the tracking engine reads an episode's air stamp. */
type AirStampResolvers = {
  resolveEpisodeAirstamp: (
    stamp: string | null,
    airtime: string | null,
    airDate: string | null,
  ) => string | null;
  nextAirCalendarDate: (stamp: string | null, airDate: string | null) => string | null;
};

type Day = string | null | undefined;

/** A calendar date as a day label: "Today", "In 3 days", "Mar 4, 2024". */
export function localizedRelativeDateLabel(t: Translate, date: Day, now?: Date): string {
  if (!date) return '';
  const days = daysUntil(date, now);
  if (days === null) return '';
  if (days === 0) return t('common.dates.today');
  if (days === 1) return t('common.dates.tomorrow');
  if (days === -1) return t('common.dates.yesterday');
  if (days > 1) return t('common.dates.inDays', { count: days });
  if (days >= -14) return t('common.dates.daysAgoLong', { count: -days });
  return dateText(localMidnight(date), {
    month: 'short',
    day: 'numeric',
    year: 'numeric',
  });
}

/** The age of an instant: "Just now", "5m ago", "Mar 4". A calendar date counts from its local midnight. */
export function localizedTimeAgoLabel(t: Translate, instant: Day, now = new Date()): string {
  if (!instant) return '';
  const date = localDay(instant) === instant ? localMidnight(instant) : new Date(instant);
  const elapsed = now.getTime() - date.getTime();
  if (elapsed < 0) return localizedRelativeDateLabel(t, instant, now);
  if (elapsed < MINUTE_MS) return t('common.dates.justNow');
  if (elapsed < HOUR_MS)
    return t('common.dates.minutesAgo', { count: Math.floor(elapsed / MINUTE_MS) });
  if (elapsed < DAY_MS) return t('common.dates.hoursAgo', { count: Math.floor(elapsed / HOUR_MS) });
  const days = Math.floor(elapsed / DAY_MS);
  if (days < 7) return t('common.dates.daysAgo', { count: days });
  const weeks = Math.floor(days / 7);
  if (weeks < 5) return t('common.dates.weeksAgo', { count: weeks });
  return dateText(date, { month: 'short', day: 'numeric' });
}

/** Day and clock time of something that happened: "Yesterday • 9:41 PM". */
export function localizedActivityTimeLabel(t: Translate, instant: Day, now?: Date): string {
  if (!instant) return '';
  const time = dateText(new Date(instant), {
    hour: 'numeric',
    minute: '2-digit',
  });
  return t('common.dates.dayAndTime', { day: localizedRelativeDateLabel(t, instant, now), time });
}

/** The section heading for an activity. Weeks are rolling spans of seven days. */
export function localizedActivitySectionLabel(
  t: Translate,
  instant: Day,
  now = new Date(),
): string {
  if (!instant) return t('common.dates.earlier');
  const day = localMidnight(instant);
  const daysAgo = -(daysUntil(instant, now) ?? 0);
  if (daysAgo <= 0) return t('common.dates.today');
  if (daysAgo === 1) return t('common.dates.yesterday');
  if (daysAgo < 7) return t('common.dates.thisWeek');
  if (daysAgo < 14) return t('common.dates.lastWeek');
  // In the calendar of the device, which also names the month.
  const month = dateText(day, { month: 'long' });
  const year = dateText(day, { year: 'numeric' });
  if (year !== dateText(now, { year: 'numeric' })) return `${month} ${year}`;
  return month === dateText(now, { month: 'long' }) ? t('common.dates.thisMonth') : month;
}

/** When an episode airs or aired: "In 20 min", "3 hours ago", else its day. */
export function localizedAirStampLabel(
  t: Translate,
  airStamp: Day,
  airDate: Day,
  { resolveEpisodeAirstamp, nextAirCalendarDate }: AirStampResolvers,
  now = new Date(),
): string {
  const instant = airStamp ? resolveEpisodeAirstamp(airStamp, null, airDate ?? null) : null;
  const difference = instant ? new Date(instant).getTime() - now.getTime() : NaN;
  if (Number.isNaN(difference)) return localizedRelativeDateLabel(t, airDate, now);

  const minutes = Math.round(Math.abs(difference) / MINUTE_MS);
  const hours = Math.round(Math.abs(difference) / HOUR_MS);
  if (difference > 0) {
    if (minutes < 60) return t('common.dates.inMinutes', { count: Math.max(1, minutes) });
    if (hours < 24) return t('common.dates.inHours', { count: hours });
  } else {
    if (minutes <= 1) return t('common.dates.justNow');
    if (minutes < 60) return t('common.dates.minutesAgoLong', { count: minutes });
    if (hours < 24) return t('common.dates.hoursAgoLong', { count: hours });
  }
  const day = nextAirCalendarDate(airStamp ?? null, airDate ?? null);
  return localizedRelativeDateLabel(t, day, now);
}
