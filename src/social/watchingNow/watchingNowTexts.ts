import { localizedNumber } from '@/i18n/duration';
import { leadingCode } from '@/i18n/leadingCode';
import { isRtlLocale } from '@/i18n/locales';
import type { Translate } from '@/i18n/textKeys';
import {
  type WatchingNowGroup,
  watchingNowRemainingSeconds,
} from '@/playback/watchingNow/watchingNow';
import {
  watchingNowEpisodeCode,
  watchingNowViewerName,
} from '@/playback/watchingNow/watchingNowLabels';

function localizedWatchingNowRemaining(t: Translate, seconds: number, language: string): string {
  if (seconds < 60) return t('watchingNow.finishing');
  const total = Math.ceil(Math.floor(seconds) / 60);
  const hours = localizedNumber(Math.floor(total / 60), language);
  const minutes = localizedNumber(total % 60, language);
  if (total < 60) return t('watchingNow.minutesLeft', { count: minutes });
  return total % 60
    ? t('watchingNow.hoursMinutesLeft', { hours, minutes })
    : t('watchingNow.hoursLeft', { count: hours });
}

export function localizedWatchingNowNames(
  t: Translate,
  { viewers }: WatchingNowGroup,
  language: string,
): string {
  const [first = '', second] = viewers
    .map(watchingNowViewerName)
    .map((name) => (name === 'Someone' ? t('watchingNow.someone') : name))
    .map((name) => leadingCode(name, isRtlLocale(language)));
  if (viewers.length < 2) return first;
  if (viewers.length === 2) return t('watchingNow.namesPair', { first, second });
  return t('watchingNow.namesOverflow', {
    first,
    count: localizedNumber(viewers.length - 1, language),
  });
}

export function localizedWatchingNowMeta(
  t: Translate,
  group: WatchingNowGroup,
  now: number,
  language: string,
): string {
  const [first] = group.viewers;
  const seconds = first ? watchingNowRemainingSeconds(first, now) : group.remainingSeconds;
  const code = watchingNowEpisodeCode(group.season, group.episode);
  return [
    code && leadingCode(code, isRtlLocale(language)),
    localizedWatchingNowRemaining(t, seconds, language),
  ]
    .filter(Boolean)
    .join(' · ');
}

export function localizedWatchingNowStatus(
  t: Translate,
  { watcherCount }: WatchingNowGroup,
  language: string,
): string {
  return watcherCount > 1
    ? t('watchingNow.watchingNowCount', { count: localizedNumber(watcherCount, language) })
    : t('watchingNow.watchingNow');
}

export function localizedWatchingNowTogether(
  t: Translate,
  group: WatchingNowGroup,
  language: string,
): string {
  return group.isGroup
    ? t('watchingNow.together', { count: localizedNumber(group.watcherCount, language) })
    : '';
}

export function localizedWatchingNowA11y(
  t: Translate,
  group: WatchingNowGroup,
  now: number,
  language: string,
): string {
  return t('watchingNow.a11yCard', {
    who: localizedWatchingNowNames(t, group, language),
    title: group.title,
    meta: localizedWatchingNowMeta(t, group, now, language),
    count: group.watcherCount || 1,
  });
}

export function localizedWatchingNowTitle(t: Translate, title: string | null): string {
  return title && title !== 'Untitled' ? title : t('watchingNow.untitled');
}
