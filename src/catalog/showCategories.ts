import type { Translate } from '@/i18n/textKeys';

import {
  isLikelyAnime,
  isLikelyAsianDrama,
  TMDB_ANIMATION_GENRE_ID,
  type TitleOrigin,
} from './titleKind';

/**
 * A series' category, computed on the device. "kdrama" covers live action from all of East Asia and
 * Thailand.
 */
export type ShowCategory = 'tv' | 'anime' | 'kdrama';

/** The library's category filters; plain series appear under "all" only. */
export type ShowCatalogFilterKey = 'all' | Exclude<ShowCategory, 'tv'>;

/** What the classifier reads of a library row, a TMDB title or a premiere. */
export type ClassifiableShow = {
  original_language?: string | null;
  origin_country?: string[] | null;
  genre_ids?: (number | string)[] | null;
  /** TMDB's records, or the names as a library row stores them: "Animation, Comedy". */
  genres?: TitleOrigin['genres'] | string;
};

export const SHOW_CATEGORIES = [
  { key: 'all', labelKey: 'all', emoji: '✨' },
  { key: 'tv', labelKey: 'tv', emoji: '📺' },
  { key: 'anime', labelKey: 'anime', emoji: '🎌' },
  { key: 'kdrama', labelKey: 'kdrama', emoji: '🇰🇷' },
] as const;

const ANIMATION = /\banimation\b/i;

function normalizeShowClassifyInput(show: ClassifiableShow | null | undefined): TitleOrigin {
  const { genres, original_language, origin_country } = show ?? {};
  const genreIds = (show?.genre_ids ?? []).map(Number).filter(Number.isFinite);
  const isNamedAnimation = typeof genres === 'string' && ANIMATION.test(genres);
  if (isNamedAnimation && !genreIds.includes(TMDB_ANIMATION_GENRE_ID)) {
    genreIds.push(TMDB_ANIMATION_GENRE_ID);
  }
  return {
    original_language: original_language ?? null,
    origin_country: Array.isArray(origin_country) ? origin_country : undefined,
    genre_ids: genreIds,
    genres: Array.isArray(genres) ? genres : undefined,
  };
}

export function classifyShow(show: ClassifiableShow | null | undefined): ShowCategory {
  const origin = normalizeShowClassifyInput(show);
  if (isLikelyAnime(origin)) return 'anime';
  return isLikelyAsianDrama(origin) ? 'kdrama' : 'tv';
}

/** The items of one category; returns the same array when there is no filter. */
export function filterByShowCategory<Item>(
  items: Item[] | null | undefined,
  category: string | null | undefined,
  getItem = (item: Item) => item as ClassifiableShow | null | undefined,
): Item[] {
  const all = items ?? [];
  if (!category || category === 'all') return all;
  return all.filter((item) => classifyShow(getItem(item)) === category);
}

export function showCatalogFilterLabel(t: Translate, key: string): string {
  return t(`watchlist.catalogFilter.${isShowCatalogFilterKey(key) ? key : 'all'}`);
}

export function isShowCatalogFilterKey(key: unknown): key is ShowCatalogFilterKey {
  return key === 'all' || key === 'anime' || key === 'kdrama';
}

/** No screen calls this. @public */
export function isShowCategory(key: unknown): key is ShowCategory | 'all' {
  return SHOW_CATEGORIES.some((category) => category.key === key);
}
