import type { MediaType } from '@/core/backend/database';
import type { LibraryPatch, ProgressRow } from '@/tracking/libraryRow';
import type { Ticked } from '@/tracking/ticks/tickRules';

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

/** What a prompt needs of a stored tick. */
export type StoredTick = { updated: LibraryPatch; ticked: Ticked | null };

/** The episode that a tick has just stored; `row` is the row before the tick. */
export function quickFeedbackFromTvTick(
  row: TickedTitle,
  { updated, ticked }: StoredTick,
  fallbackType: TvMilestone = 'watched',
): QuickFeedbackItem {
  const { activityType } = resolveFeedTvMilestone(row, { ...updated, media_type: 'tv' });
  return {
    tmdbId: row.tmdb_id,
    mediaType: 'tv',
    seasonNumber: ticked?.season ?? 0,
    episodeNumber: ticked?.episode ?? 0,
    title: row.title ?? null,
    episodeName: ticked?.name ?? null,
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
