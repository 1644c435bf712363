import { daysUntil, HOUR_MS, MINUTE_MS } from '@/core/values/calendarDay';
import { localizedTimeAgoLabel } from '@/i18n/dateLabels';
import type { Translate } from '@/i18n/textKeys';

type Instant = string | null | undefined;

/**
 * A poll's remaining time, rounded up. The days leave out the seconds: by a clock that is a little
 * behind, a new poll's 24 hours would be two days.
 */
function timeLeft(endsAt: string, now: number) {
  const left = Date.parse(endsAt) - now;
  const minutes = Math.ceil(left / MINUTE_MS);
  const days = Math.ceil(Math.floor(left / MINUTE_MS) / (24 * 60));
  return { minutes, hours: Math.ceil(minutes / 60), days };
}

export function localizedPollEndsInLabel(t: Translate, endsAt: Instant, now = Date.now()): string {
  if (!endsAt) return t('together.group.shared.time.noEndDate');
  const { minutes, hours, days } = timeLeft(endsAt, now);
  if (Number.isNaN(minutes)) return '';
  if (minutes <= 0) return t('together.group.shared.time.ended');
  if (minutes < 60) return t('together.group.shared.time.endsInMinutes', { count: minutes });
  if (hours < 24) return t('together.group.shared.time.endsInHours', { count: hours });
  if (days === 1) return t('together.group.shared.time.endsInOneDay');
  return t('together.group.shared.time.endsInDays', { count: days });
}

export function localizedPollLeftStat(t: Translate, endsAt: Instant, now = Date.now()): string {
  if (!endsAt) return t('together.group.poll.detail.noEnd');
  const { minutes, hours, days } = timeLeft(endsAt, now);
  if (Number.isNaN(minutes)) return '—';
  if (minutes <= 0) return t('together.group.shared.time.ended');
  if (minutes < 60) return t('together.group.poll.detail.minutesLeft', { count: minutes });
  if (hours < 24) return t('together.group.poll.detail.hoursLeft', { count: hours });
  return t('together.group.poll.detail.daysLeftToVote', { count: days });
}

/**
 * Unlike the poll texts, the countdown rounds down. A night stays until a manager ends it, but nothing is said
 * of it once its day is over.
 */
export function localizedWatchNightCountdownLabel(
  t: Translate,
  scheduledAt: Instant,
  now = Date.now(),
): string {
  const left = Date.parse(scheduledAt ?? '') - now;
  if (Number.isNaN(left)) return '';
  if (left <= 0) {
    const isToday = daysUntil(scheduledAt, new Date(now)) === 0;
    return isToday ? t('together.group.watchNight.tonight') : '';
  }
  const hours = Math.floor(left / HOUR_MS);
  const days = Math.floor(hours / 24);
  if (days) return t('together.group.shared.time.countdownDaysHours', { days, hours: hours % 24 });
  if (hours) return t('together.group.shared.time.countdownHours', { count: hours });
  const minutes = Math.max(1, Math.floor(left / MINUTE_MS));
  return t('together.group.shared.time.countdownMinutes', { count: minutes });
}

export const localizedRelativeTimeLabel = localizedTimeAgoLabel;
