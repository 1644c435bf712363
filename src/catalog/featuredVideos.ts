import type { MediaType, Row } from '@/core/database';
import { supabase } from '@/core/supabase';

import { youtubeThumbUrl } from './images';

const FEATURED_VIDEO_COLUMNS =
  'id, tmdb_id, media_type, youtube_key, youtube_url, title, category, published_at, published_channel, duration, thumbnail_url, poster_path, backdrop_path, featured, featured_order, created_at';

/** A video that the admins picked for a title. */
export type FeaturedVideoRow = Omit<
  Row<'featured_videos'>,
  'display_on_home' | 'featured_until' | 'pin_featured' | 'is_active'
>;

/** The picked videos of one title, pinned ones first; rejects with the backend's error. */
export async function getFeaturedVideosForTitle(
  tmdbId: number | null | undefined,
  mediaType: MediaType | null | undefined,
): Promise<FeaturedVideoRow[]> {
  if (!tmdbId || !mediaType) return [];
  const { data } = await supabase
    .from('featured_videos')
    .select(FEATURED_VIDEO_COLUMNS)
    .eq('tmdb_id', tmdbId)
    .eq('media_type', mediaType)
    .order('pin_featured', { ascending: false })
    .order('featured_order', { ascending: true, nullsFirst: false })
    .order('created_at', { ascending: false })
    .throwOnError();
  return data.map((row) => ({
    ...row,
    thumbnail_url: youtubeThumbUrl(row.thumbnail_url, row.youtube_key),
  }));
}
