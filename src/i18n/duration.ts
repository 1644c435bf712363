import type { Translate } from './textKeys';

type Minutes = number | null | undefined;

/** A month is 30 days; there are no years. */
export type DurationParts = { months: number; days: number; hours: number; minutes: number };

const UNITS = {
  months: { suffix: 'mo', key: 'profile.stats.durationMonth' },
  days: { suffix: 'd', key: 'profile.stats.durationDay' },
  hours: { suffix: 'h', key: 'profile.stats.durationHour' },
  minutes: { suffix: 'm', key: 'profile.stats.durationMin' },
} as const;

export function splitDuration(minutes: Minutes): DurationParts {
  const total = Math.max(0, Math.floor(minutes || 0));
  const days = Math.floor(total / 1440);
  return {
    months: Math.floor(days / 30),
    days: days % 30,
    hours: Math.floor((total % 1440) / 60),
    minutes: total % 60,
  };
}

/** The largest unit and the one below it, without zeros. */
function shownParts(minutes: Minutes) {
  const parts = splitDuration(minutes);
  let units: (keyof DurationParts)[] = ['hours', 'minutes'];
  if (parts.months) units = ['months', 'days'];
  else if (parts.days) units = ['days', 'hours'];
  return units
    .filter((unit) => parts[unit])
    .map((unit) => ({ ...UNITS[unit], count: parts[unit] }));
}

/** A compact English duration, such as "1d 2h". */
export function formatDuration(minutes: Minutes): string {
  const texts = shownParts(minutes).map(({ count, suffix }) => count + suffix);
  return texts.join(' ') || '0m';
}

/** A number with Persian digits in Persian, else in the device's format. */
export function localizedNumber(value: number, language: string): string {
  return value.toLocaleString(language.startsWith('fa') ? 'fa-IR' : undefined);
}

export function localizedFormatDuration(t: Translate, minutes: Minutes, language: string): string {
  const texts = shownParts(minutes).map(({ count, key }) =>
    t(key, { count: localizedNumber(count, language) }),
  );
  return texts.join(' ') || t('profile.stats.durationZero');
}

export function localizedStreakDays(t: Translate, days: number, language: string): string {
  return t('profile.stats.streakDays', { count: localizedNumber(days, language) });
}
