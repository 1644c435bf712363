import { settings } from '@/core/settings';

import type { FeaturedVideoRow } from './featuredVideos';
import type { TmdbVideo } from './tmdbRecords';

/** One video of a title: picked by the admins or listed by TMDB. */
export type VideoEntry = Pick<
  FeaturedVideoRow,
  'youtube_key' | 'youtube_url' | 'title' | 'category' | 'duration' | 'thumbnail_url'
> & { id: string; created_at: string | null; source: string };

/** TMDB video types whose category has a different name here. */
const CATEGORIES: Record<string, string> = {
  'Behind the Scenes': 'behind_scenes',
  'Opening Credits': 'opening_scene',
};

export function youtubeWatchUrl(key: string): string {
  return `${settings.youtubeWebBaseUrl}/watch?v=${encodeURIComponent(key)}`;
}

function categoryOf(type: string | undefined): string {
  if (!type) return 'trailer';
  return CATEGORIES[type] ?? type.toLowerCase().replaceAll(' ', '_');
}

/** The picked videos first, then those of TMDB that are on YouTube and not among them. */
export function mergeTitleVideos(
  featured: FeaturedVideoRow[],
  tmdbVideos: TmdbVideo[] | null | undefined,
): VideoEntry[] {
  const videos: VideoEntry[] = featured.map((video) => ({ source: 'featured', ...video }));
  const keys = new Set(videos.map((video) => video.youtube_key));
  for (const video of tmdbVideos ?? []) {
    if (video.site !== 'YouTube' || !video.key || keys.has(video.key)) continue;
    keys.add(video.key);
    videos.push({
      id: `tmdb:${video.key}`,
      youtube_key: video.key,
      youtube_url: youtubeWatchUrl(video.key),
      title: video.name || video.type || '',
      category: categoryOf(video.type),
      duration: null,
      thumbnail_url: null,
      created_at: video.published_at ?? null,
      source: 'tmdb',
    });
  }
  return videos;
}

/** A category's label: "behind scenes". */
export function videoCategoryLabel(category: string | null | undefined): string {
  return (category || 'trailer').replaceAll('_', ' ');
}
