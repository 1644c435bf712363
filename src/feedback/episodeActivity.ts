import type { MediaType, Row, RowPatch } from '@/core/backend/database';
import { type Result, toUserResult } from '@/core/backend/result';
import { supabase } from '@/core/backend/supabase';
import { requestBadgeEvaluation, requestXpFeedbackCheck } from '@/core/rewardSignals';

/** A member's feedback on one episode, or on a whole title, with the watched mark. */
export type EpisodeActivityRow = Row<'episode_activity'>;

/** The rating for a group's log. Everybody can read that of a public group, so it respects "Share to Feed". */
export function sharedRating({ rating, share_to_feed }: EpisodeActivityRow): number | null {
  return share_to_feed ? rating : null;
}

/** Title-level activity is kept under season and episode 0. */
export const TITLE_FEEDBACK_SEASON = 0;
export const TITLE_FEEDBACK_EPISODE = 0;

export const ACTIVITY_TAG = '[episodeActivity]';

export type EpisodeTarget = {
  tmdbId: number;
  /** 'tv' when left out. */
  mediaType?: MediaType;
  seasonNumber: number;
  episodeNumber: number;
};

const activities = () => supabase.from('episode_activity');

const keyOf = (userId: string, target: EpisodeTarget) => ({
  user_id: userId,
  tmdb_id: target.tmdbId,
  media_type: target.mediaType ?? 'tv',
  season_number: target.seasonNumber,
  episode_number: target.episodeNumber,
});

/** Writes some columns of a member's activity, and adds the row when there is none. */
export async function writeActivity(
  userId: string,
  target: EpisodeTarget,
  columns: RowPatch<'episode_activity'>,
): Promise<EpisodeActivityRow> {
  const { data } = await activities()
    .upsert(
      { ...columns, ...keyOf(userId, target) },
      { onConflict: 'user_id,tmdb_id,media_type,season_number,episode_number' },
    )
    .select()
    .single()
    .throwOnError();
  return data;
}

export async function readActivity(
  userId: string,
  target: EpisodeTarget,
): Promise<EpisodeActivityRow | null> {
  const { data } = await activities()
    .select()
    .match(keyOf(userId, target))
    .maybeSingle()
    .throwOnError();
  return data;
}

export function getEpisodeActivity(
  target: EpisodeTarget,
): Promise<Result<EpisodeActivityRow | null>> {
  return toUserResult(ACTIVITY_TAG, (userId) => readActivity(userId, target));
}

type Title = { tmdbId: number; mediaType?: MediaType };

const titleTarget = ({ tmdbId, mediaType = 'movie' }: Title) => ({
  tmdbId,
  mediaType,
  seasonNumber: TITLE_FEEDBACK_SEASON,
  episodeNumber: TITLE_FEEDBACK_EPISODE,
});

export function getTitleActivity(title: Title) {
  return getEpisodeActivity(titleTarget(title));
}

/**
 * All of the member's feedback on a series, by episode key; title-level feedback is S0E0.
 * No screen calls this. @public
 */
export function getShowActivity(
  tmdbId: number,
): Promise<Result<Record<string, EpisodeActivityRow>>> {
  return toUserResult(ACTIVITY_TAG, async (userId) => {
    const { data } = await supabase
      .from('episode_activity')
      .select()
      .eq('user_id', userId)
      .eq('tmdb_id', tmdbId)
      .eq('media_type', 'tv')
      .throwOnError();
    return Object.fromEntries(
      data.map((row) => [`S${row.season_number}E${row.episode_number}`, row]),
    );
  });
}

/** Whether a row holds feedback besides the watched mark. */
export function hasFeedback(row: Partial<EpisodeActivityRow> | null | undefined): boolean {
  return Boolean(
    row?.rating || row?.favorite_character_name || row?.emotions?.length || row?.comment?.trim(),
  );
}

type Watched = EpisodeTarget & {
  /** Null when the member does not remember; now when left out. */
  watchedAt?: string | null;
};

export async function markEpisodeWatched(watched: Watched): Promise<Result<EpisodeActivityRow>> {
  const { watchedAt: watched_at = new Date().toISOString() } = watched;
  const result = await toUserResult(ACTIVITY_TAG, (userId) =>
    writeActivity(userId, watched, { watched_at }),
  );
  if (result.success) {
    requestXpFeedbackCheck();
    requestBadgeEvaluation();
  }
  return result;
}

export function markTitleWatched(title: Title & Pick<Watched, 'watchedAt'>) {
  return markEpisodeWatched({ ...title, ...titleTarget(title) });
}

/** Clears the watched mark; a row without feedback is deleted. */
export function markEpisodeUnwatched(
  target: EpisodeTarget,
): Promise<Result<EpisodeActivityRow | null>> {
  return toUserResult(ACTIVITY_TAG, async (userId) => {
    const { data } = await activities()
      .update({ watched_at: null })
      .match(keyOf(userId, target))
      .select()
      .maybeSingle()
      .throwOnError();
    if (!data || hasFeedback(data)) return data;
    // The backend looks again: feedback or another tick may have arrived since.
    await activities()
      .delete()
      .eq('id', data.id)
      .is('watched_at', null)
      .is('rating', null)
      .is('favorite_character_name', null)
      .is('emotions', null)
      .is('comment', null)
      .throwOnError();
    return null;
  });
}
