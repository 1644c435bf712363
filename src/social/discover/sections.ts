import { toNumber } from '@/core/toNumber';
import type { Translate } from '@/i18n/textKeys';

/** In the order in which the people view shows them. */
export const DISCOVER_SECTION_IDS = [
  'similar_taste',
  'watching_overlap',
  'both_loved',
  'active',
  'top_users',
  'new_users',
] as const;

export type DiscoverSectionId = (typeof DISCOVER_SECTION_IDS)[number];

export function isDiscoverSectionId(id: unknown): id is DiscoverSectionId {
  return DISCOVER_SECTION_IDS.some((known) => known === id);
}

export function localizedDiscoverSection(t: Translate, id: DiscoverSectionId) {
  return {
    title: t(`discover.sections.${id}.title`),
    subtitle: t(`discover.sections.${id}.subtitle`),
  };
}

export function localizedDiscoverActionLabel(t: Translate, action: string | null): string {
  if (!action) return t('discover.actions.updated');
  return t(`discover.actions.${action}`, { defaultValue: action.replaceAll('_', ' ') });
}

const whole = (value: unknown, least: number) => Math.max(least, Math.floor(toNumber(value)));

export function localizedLevelLine(t: Translate, level: unknown, title: string | null): string {
  return t('discover.levelLine', {
    level: whole(level, 1),
    title: title?.trim() || t('discover.newcomer'),
  });
}

export function localizedMovieShowCounts(t: Translate, movies: unknown, shows: unknown): string {
  return t('discover.counts', {
    movies: whole(movies, 0).toLocaleString(),
    shows: whole(shows, 0).toLocaleString(),
  });
}
