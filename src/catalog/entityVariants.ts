import type { Translate } from '@/i18n/textKeys';

const ENTITY_VARIANT_KEYS = ['trending', 'latest', 'all'] as const;
const ENTITY_MEDIA_FILTER_KEYS = ['all', 'movie', 'tv'] as const;

export type EntityVariant = (typeof ENTITY_VARIANT_KEYS)[number];
export type EntityMediaFilter = (typeof ENTITY_MEDIA_FILTER_KEYS)[number];

export function getEntityVariants(t: Translate) {
  return ENTITY_VARIANT_KEYS.map((key) => ({ key, label: t(`entityDetail.variants.${key}`) }));
}

export function getEntityMediaFilters(t: Translate) {
  return ENTITY_MEDIA_FILTER_KEYS.map((key) => ({
    key,
    label: t(`entityDetail.mediaFilters.${key}`),
  }));
}

export function getEntityEmptyNote(
  t: Translate,
  { newOnlyActive, variant }: { newOnlyActive: boolean; variant: EntityVariant },
): string {
  if (newOnlyActive) return t('entityDetail.empty.noNewArrivals');
  return t(`entityDetail.empty.${variant === 'latest' ? 'noRecentlyAdded' : 'nothingFound'}`);
}
