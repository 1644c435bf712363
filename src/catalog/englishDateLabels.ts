import { DAY_MS, daysUntil, HOUR_MS, localMidnight, MINUTE_MS } from '@/core/values/calendarDay';
import { dateText } from '@/core/values/dateText';

import { nextAirCalendarDate, resolveEpisodeAirstamp } from './airStamps';

// These labels are always English; the translated ones are in `@/i18n/dateLabels`.

type Text = string | null | undefined;

const SHORT_DATE = { month: 'short', day: 'numeric', year: 'numeric' } as const;
const LONG_MONTH = { month: 'long', year: 'numeric' } as const;

function formatDate(date: Date, fields: Intl.DateTimeFormatOptions): string {
  return dateText(date, fields, 'en-US');
}

const formatTime = (date: Date) => formatDate(date, { hour: 'numeric', minute: '2-digit' });

/** "Today", "In 3 days", "Mar 5, 2024". */
export function relativeDateLabel(date: Text, now?: Date): string {
  const days = daysUntil(date, now);
  if (!date || days === null) return '';
  if (days === 0) return 'Today';
  if (days === 1) return 'Tomorrow';
  if (days === -1) return 'Yesterday';
  if (days > 1) return `In ${days} days`;
  if (days >= -14) return `${-days} days ago`;
  return formatDate(localMidnight(date), SHORT_DATE);
}

/** When an episode airs or aired: "In 20 min", "3 hours ago", else its day. */
export function airStampLabel(stamp: Text, airDate: Text, now = new Date()): string {
  const instant = Date.parse(resolveEpisodeAirstamp(stamp, null, airDate) ?? '');
  if (Number.isNaN(instant)) return relativeDateLabel(airDate, now);
  const distance = instant - now.getTime();
  const minutes = Math.round(Math.abs(distance) / MINUTE_MS);
  const hours = Math.round(Math.abs(distance) / HOUR_MS);
  if (hours >= 24) return relativeDateLabel(nextAirCalendarDate(stamp, airDate), now);
  if (distance > 0) {
    if (minutes < 60) return `In ${Math.max(1, minutes)} min`;
    return hours === 1 ? 'In 1 hour' : `In ${hours} hours`;
  }
  if (minutes <= 1) return 'Just now';
  if (minutes < 60) return `${minutes} min ago`;
  return hours === 1 ? '1 hour ago' : `${hours} hours ago`;
}

/** "Mar 5, 2024 at 9:05 PM". No screen calls this. @public */
export function airStampScheduleLabel(stamp: Text, airDate: Text, now?: Date): string {
  const instant = new Date(resolveEpisodeAirstamp(stamp, null, airDate) ?? NaN);
  if (Number.isNaN(instant.getTime())) return relativeDateLabel(airDate, now);
  return `${formatDate(instant, SHORT_DATE)} at ${formatTime(instant)}`;
}

/** "Today", "Tomorrow", "12 days". */
export function daysUntilExactLabel(date: Text, now?: Date): string {
  const days = daysUntil(date, now);
  if (days === null) return '';
  if (days <= 0) return 'Today';
  return days === 1 ? 'Tomorrow' : `${days} days`;
}

/**
 * "In 5 days", "Next Week", "In 3 weeks", "Next Month", "Mar 5, 2024".
 * No screen calls this. @public
 */
export function countdownLabel(date: Text, now = new Date()): string {
  const days = daysUntil(date, now);
  if (!date || days === null) return '';
  if (days <= 0) return 'Today';
  if (days === 1) return 'Tomorrow';
  if (days <= 7) return `In ${days} days`;
  if (days <= 14) return 'Next Week';
  const day = localMidnight(date);
  const months = (day.getFullYear() - now.getFullYear()) * 12 + (day.getMonth() - now.getMonth());
  if (months <= 0) return `In ${Math.round(days / 7)} weeks`;
  return months === 1 ? 'Next Month' : formatDate(day, SHORT_DATE);
}

/** "Just now", "5m ago", "2w ago", "Mar 5". */
export function timeAgoLabel(instant: Text, now = new Date()): string {
  if (!instant) return '';
  const date = new Date(instant);
  const age = now.getTime() - date.getTime();
  if (Number.isNaN(age)) return '';
  if (age < 0) return relativeDateLabel(instant, now);
  if (age < MINUTE_MS) return 'Just now';
  if (age < HOUR_MS) return `${Math.floor(age / MINUTE_MS)}m ago`;
  if (age < DAY_MS) return `${Math.floor(age / HOUR_MS)}h ago`;
  const days = Math.floor(age / DAY_MS);
  if (days < 7) return `${days}d ago`;
  if (days < 35) return `${Math.floor(days / 7)}w ago`;
  return formatDate(date, { month: 'short', day: 'numeric' });
}

/**
 * The section heading for an activity. Weeks are rolling spans of seven days.
 * No screen calls this. @public
 */
export function activitySectionLabel(date: Text, now = new Date()): string {
  const days = daysUntil(date, now);
  if (!date || days === null) return 'Earlier';
  if (days >= 0) return 'Today';
  if (days === -1) return 'Yesterday';
  if (days >= -6) return 'This Week';
  if (days >= -13) return 'Last Week';
  const day = localMidnight(date);
  if (day.getFullYear() !== now.getFullYear()) return formatDate(day, LONG_MONTH);
  return day.getMonth() === now.getMonth() ? 'This Month' : formatDate(day, { month: 'long' });
}

/** "Today • 9:05 PM". No screen calls this. @public */
export function activityTimeLabel(instant: Text, now?: Date): string {
  if (!instant) return '';
  return `${relativeDateLabel(instant, now)} • ${formatTime(new Date(instant))}`;
}

/** "March 2024". */
export function monthYearLabel(instant: Text): string {
  return instant ? formatDate(new Date(instant), LONG_MONTH) : '';
}
