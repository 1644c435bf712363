import type { MediaType, Row } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { timeOrZero } from '@/core/values/calendarDay';

import { youtubeThumbUrl } from './images';

const FEATURED_VIDEO_COLUMNS =
  'id, tmdb_id, media_type, youtube_key, youtube_url, title, category, published_at, published_channel, duration, thumbnail_url, poster_path, backdrop_path, featured, featured_order, created_at';

/** A video that the admins picked for a title. */
export type FeaturedVideoRow = Omit<
  Row<'featured_videos'>,
  'display_on_home' | 'featured_until' | 'pin_featured' | 'is_active'
>;

// Every read here rejects with the backend's error.

const selectVideos = () => supabase.from('featured_videos').select(FEATURED_VIDEO_COLUMNS);

type VideoQuery = ReturnType<typeof selectVideos>;

function withProxiedThumb(row: FeaturedVideoRow): FeaturedVideoRow {
  return { ...row, thumbnail_url: youtubeThumbUrl(row.thumbnail_url, row.youtube_key) };
}

const byRank = (query: VideoQuery) =>
  query.order('featured_order', { ascending: true, nullsFirst: false });

async function readNewestFirst(query: VideoQuery): Promise<FeaturedVideoRow[]> {
  const { data } = await query.order('created_at', { ascending: false }).throwOnError();
  return data.map(withProxiedThumb);
}

/** Pinned videos first, then by rank, then the newest. */
const readInHubOrder = (query: VideoQuery) =>
  readNewestFirst(byRank(query.order('pin_featured', { ascending: false })));

/** The videos meant for Home whose time there has not run out. */
export function getHomeFeaturedVideos(limit = 10): Promise<FeaturedVideoRow[]> {
  return readInHubOrder(
    selectVideos()
      .eq('display_on_home', true)
      .or(`featured_until.is.null,featured_until.gt.${new Date().toISOString()}`)
      .limit(limit),
  );
}

export function getTrailerHubVideos({
  mediaType,
  category,
}: { mediaType?: MediaType; category?: string } = {}): Promise<FeaturedVideoRow[]> {
  let query = selectVideos();
  if (mediaType) query = query.eq('media_type', mediaType);
  if (category) query = query.eq('category', category);
  return readInHubOrder(query);
}

/** The best ranked of the videos flagged as featured. No screen calls this. @public */
export async function getTrailerHubHero(): Promise<FeaturedVideoRow | null> {
  const [hero] = await readNewestFirst(byRank(selectVideos().eq('featured', true).limit(1)));
  return hero ?? null;
}

/** The picked videos of one title, pinned ones first. */
export async function getFeaturedVideosForTitle(
  tmdbId: number | null | undefined,
  mediaType: MediaType | null | undefined,
): Promise<FeaturedVideoRow[]> {
  if (!tmdbId || !mediaType) return [];
  return readInHubOrder(selectVideos().eq('tmdb_id', tmdbId).eq('media_type', mediaType));
}

/** The newest picked video of one title. No screen calls this. @public */
export async function getFeaturedVideoForTitle(
  tmdbId: number | null | undefined,
  mediaType: MediaType | null | undefined,
): Promise<FeaturedVideoRow | null> {
  return pickLatestFeaturedVideo(await getFeaturedVideosForTitle(tmdbId, mediaType));
}

/** The video added last; one without a date counts as the oldest. */
export function pickLatestFeaturedVideo<Video extends { created_at: string | null }>(
  videos: Video[],
): Video | null {
  const timeOf = (video: Video) => timeOrZero(video.created_at);
  return [...videos].sort((one, other) => timeOf(other) - timeOf(one))[0] ?? null;
}
