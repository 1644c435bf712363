import { localizedRelativeDateLabel } from '@/i18n/dateLabels';
import type { Translate } from '@/i18n/textKeys';
import { PAUSED_DAYS } from '@/tracking/progress/attention';

import type { ShowSegmentKey } from './segments';

/** The texts of the card above a list: how many rows there are, and a line about them. */
export type ShowSummary = { count: number; label: string; sub: string };

type Text = string | null | undefined;

export function localizedShowSummary(
  t: Translate,
  key: ShowSegmentKey,
  count: number,
  days = PAUSED_DAYS,
): ShowSummary {
  return {
    count,
    label: t(`watchlist.showSummary.${key}.label`, { count }),
    sub: t(`watchlist.showSummary.${key}.sub`, { count, days }),
  };
}

/** `label` names the season. No screen calls this. @public */
export function localizedShowSeasonalSummary(
  t: Translate,
  count: number,
  label: string,
): ShowSummary {
  return {
    count,
    label: t('watchlist.showSummary.seasonal.label', { count }),
    sub: t('watchlist.showSummary.seasonal.sub', { label }),
  };
}

/** No screen calls this. @public */
export function localizedShowPopularSummary(
  t: Translate,
  count: number,
  kind = 'series',
): ShowSummary {
  const texts = `watchlist.showSummary.popular.${kind === 'films' ? 'films' : 'series'}` as const;
  return { count, label: t(`${texts}.label`, { count }), sub: t(`${texts}.sub`) };
}

/**
 * When the next episode airs, or what the list is about when that is unknown.
 * No screen calls this. @public
 */
export function localizedShowWaitingSub(
  t: Translate,
  stamp: Text,
  date: Text,
  resolve: (stamp: Text, date: Text) => string | null,
): string {
  if (!stamp && !date) return t('watchlist.showSummary.waiting.sub');
  const day = localizedRelativeDateLabel(t, resolve(stamp, date));
  return t('moviesLibrary.upcoming.nextUp', { date: day.toLowerCase() });
}

export function localizedEmptyShowsCopy(
  t: Translate,
  key: ShowSegmentKey | 'seasonal' | 'popular',
  days = PAUSED_DAYS,
): string {
  return t(`watchlist.showSummary.empty.${key}`, { days });
}
