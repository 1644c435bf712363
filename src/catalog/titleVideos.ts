import { Linking } from 'react-native';

import { settings } from '@/core/settings';
import { twoDigits } from '@/core/values/twoDigits';

import { type FeaturedVideoRow, pickLatestFeaturedVideo } from './featuredVideos';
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

function youtubeWatchUrl(key: string): string {
  return `${settings.youtubeWebBaseUrl}/watch?v=${encodeURIComponent(key)}`;
}

/** Plays a video on YouTube, outside the app. */
export function openYoutubeVideo(key: string | null): void {
  if (key) Linking.openURL(youtubeWatchUrl(key)).catch(() => {});
}

/** Seconds as "2:05", without an hour field; null when the duration is not known. */
export function formatDuration(seconds: number | null | undefined): string | null {
  if (seconds == null) return null;
  return `${Math.floor(seconds / 60)}:${twoDigits(Math.floor(seconds % 60))}`;
}

function categoryOf(type: string | undefined): string {
  if (!type) return 'trailer';
  return CATEGORIES[type] ?? type.toLowerCase().replace(/\s+/g, '_');
}

function tmdbVideoToEntry(video: TmdbVideo | undefined): VideoEntry | null {
  if (!video?.key) return null;
  return {
    id: `tmdb:${video.key}`,
    youtube_key: video.key,
    youtube_url: youtubeWatchUrl(video.key),
    title: video.name || video.type || 'Trailer',
    category: categoryOf(video.type),
    duration: null,
    thumbnail_url: null,
    created_at: video.published_at ?? null,
    source: 'tmdb',
  };
}

/** The picked videos first, then those of TMDB that are on YouTube and not among them. */
export function mergeTitleVideos(
  featured: FeaturedVideoRow[],
  tmdbVideos: TmdbVideo[] | null | undefined,
): VideoEntry[] {
  const videos: VideoEntry[] = featured.map((video) => ({ source: 'featured', ...video }));
  const keys = new Set(videos.map((video) => video.youtube_key));
  for (const video of tmdbVideos ?? []) {
    const entry = video.site === 'YouTube' && tmdbVideoToEntry(video);
    if (!entry || keys.has(entry.youtube_key)) continue;
    keys.add(entry.youtube_key);
    videos.push(entry);
  }
  return videos;
}

/**
 * The one video that stands for a title: the preferred one, else a picked one, else a trailer.
 * No screen calls this. @public
 */
export function pickHeroVideo({
  featuredVideos = [] as FeaturedVideoRow[],
  tmdbVideos = [] as TmdbVideo[],
  preferYoutubeKey = null as string | null,
}): VideoEntry | null {
  const videos = mergeTitleVideos(featuredVideos, tmdbVideos);
  const preferred = videos.find((video) => video.youtube_key === preferYoutubeKey);
  if (preferYoutubeKey && preferred) return preferred;
  if (featuredVideos.length) return pickLatestFeaturedVideo(mergeTitleVideos(featuredVideos, []));
  const playable = tmdbVideos.filter((video) => video.site === 'YouTube' && video.key);
  return tmdbVideoToEntry(
    playable.find((video) => video.type === 'Trailer' && video.official) ??
      playable.find((video) => video.type === 'Trailer') ??
      playable.find((video) => video.type === 'Teaser') ??
      playable[0],
  );
}

/** A category's label: "behind scenes". */
export function videoCategoryLabel(category: string | null | undefined): string {
  return (category || 'trailer').replaceAll('_', ' ');
}
