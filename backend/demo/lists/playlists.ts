/*
 * Builds two playlists for one member and fills the first with copies of featured video data. The
 * videos come from videoRows, so the items carry the same keys, titles and thumbnails as the
 * featured ones.
 */
import type { Catalogue } from '../catalogue/catalogue.ts';
import { memberId, uuid } from '../ids.ts';
import { daysAgo } from '../moments.ts';
import type { Rows } from '../rows.ts';
import { videoRows } from '../shared/videos.ts';

/** Mina's playlists: one with six of the featured videos, one empty. */
export function playlistRows(catalogue: Catalogue): Rows {
  const { start } = catalogue;
  const playlist = (name: string, isPublic: boolean, made: number, changed: number) => ({
    id: uuid('playlist', name),
    user_id: memberId('demo'),
    name,
    is_public: isPublic,
    created_at: daysAgo(start, made),
    updated_at: daysAgo(start, changed, 60),
  });
  const nightDrive = playlist('Night Drive', true, 30, 5);
  // Takes indexes 3 to 8 and turns them round, so the earliest featured one is added last. Items
  // are ten minutes apart from 11:10 UTC; the sixth lands on 12:00, exactly the updated_at of
  // nightDrive.
  const videos = videoRows(catalogue).featured_videos!.slice(3, 9).reverse();
  return {
    video_playlists: [nightDrive, playlist('Later', false, 12, 12)],
    video_playlist_items: videos.map((video, index) => ({
      id: uuid('playlist item', index),
      playlist_id: nightDrive.id,
      youtube_key: video.youtube_key,
      title: video.title,
      thumbnail_url: video.thumbnail_url,
      category: video.category,
      duration: video.duration,
      tmdb_id: video.tmdb_id,
      media_type: video.media_type,
      source_title: video.title?.split(' | ')[0],
      added_at: daysAgo(start, 5, 10 + index * 10),
    })),
  };
}
