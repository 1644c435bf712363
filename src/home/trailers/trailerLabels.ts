import type { FeaturedVideoRow } from '@/catalog/featuredVideos';
import { videoCategoryLabel } from '@/catalog/titleVideos';
import { localizedTimeAgoLabel } from '@/i18n/dateLabels';
import type { Translate } from '@/i18n/textKeys';

/** "all", the two media types, then the categories. */
export const TRAILER_FILTER_KEYS = [
  'all',
  'movie',
  'tv',
  'trailer',
  'teaser',
  'featurette',
  'clip',
  'behind_scenes',
  'opening_scene',
] as const;

export type TrailerFilterKey = (typeof TRAILER_FILTER_KEYS)[number];

export function passesFilter(video: FeaturedVideoRow, key: TrailerFilterKey): boolean {
  if (key === 'all') return true;
  return key === (key === 'movie' || key === 'tv' ? video.media_type : video.category);
}

export const trailerFilterLabel = (t: Translate, key: TrailerFilterKey) =>
  t(`trailers.filters.${key}`);

function trailerCategoryLabel(t: Translate, category: string | null): string {
  const key = (category || 'trailer').toLowerCase();
  return t(`trailers.categories.${key}`, { defaultValue: videoCategoryLabel(key) });
}

/** "Teaser · 3d ago". */
export function trailerSubLine(t: Translate, video: FeaturedVideoRow, now: Date): string {
  const age = localizedTimeAgoLabel(t, video.published_at, now);
  return [trailerCategoryLabel(t, video.category), age].filter(Boolean).join(' · ');
}
