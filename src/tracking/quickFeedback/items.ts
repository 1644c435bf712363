import type { MediaType } from '@/core/backend/database';
import type { LibraryPatch, ProgressRow } from '@/tracking/libraryRow';

import { resolveFeedTvMilestone, type TvMilestone } from './milestone';

/** What a prompt is about; season and episode 0 stand for the whole title. */
export type QuickFeedbackItem = {
  tmdbId: number;
  mediaType: MediaType;
  seasonNumber: number;
  episodeNumber: number;
  title: string | null;
  episodeName: string | null;
  posterPath: string | null;
  stillPath: string | null;
  activityType: TvMilestone;
};

export type TickedTitle = ProgressRow & {
  tmdb_id: number;
  title?: string | null;
  poster_path?: string | null;
};

/** The episode that a tick has just stored, from the row before the tick and the tick's patch. */
export function quickFeedbackFromTvTick(
  row: TickedTitle,
  patch: LibraryPatch | null = null,
  fallbackType: TvMilestone = 'watched',
): QuickFeedbackItem {
  const { activityType } = resolveFeedTvMilestone(row, { ...patch, media_type: 'tv' });
  return {
    tmdbId: row.tmdb_id,
    mediaType: 'tv',
    seasonNumber: patch?.last_watched_season ?? row.up_next_season ?? 0,
    episodeNumber: patch?.last_watched_episode ?? row.up_next_episode ?? 0,
    title: row.title ?? null,
    episodeName: patch?.last_watched_episode_name ?? row.up_next_episode_name ?? null,
    posterPath: row.poster_path ?? null,
    stillPath: null,
    activityType: activityType === 'watched' ? fallbackType : activityType,
  };
}

export function quickFeedbackFromMovieTick(
  row: Pick<TickedTitle, 'tmdb_id' | 'title' | 'poster_path'>,
): QuickFeedbackItem {
  return {
    tmdbId: Number(row.tmdb_id),
    mediaType: 'movie',
    seasonNumber: 0,
    episodeNumber: 0,
    title: row.title ?? null,
    episodeName: null,
    posterPath: row.poster_path ?? null,
    stillPath: null,
    activityType: 'watched',
  };
}
