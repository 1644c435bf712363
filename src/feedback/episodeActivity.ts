import type { MediaType, Row } from '@/core/backend/database';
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

export async function readActivity(
  userId: string,
  { tmdbId, mediaType = 'tv', seasonNumber, episodeNumber }: EpisodeTarget,
): Promise<EpisodeActivityRow | null> {
  const { data } = await supabase
    .from('episode_activity')
    .select()
    .eq('user_id', userId)
    .eq('tmdb_id', tmdbId)
    .eq('media_type', mediaType)
    .eq('season_number', seasonNumber)
    .eq('episode_number', episodeNumber)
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
  const { tmdbId, seasonNumber, episodeNumber, mediaType = 'tv', watchedAt } = watched;
  const result = await toUserResult(ACTIVITY_TAG, async (userId) => {
    const { data } = await supabase
      .from('episode_activity')
      .upsert(
        {
          user_id: userId,
          tmdb_id: tmdbId,
          media_type: mediaType,
          season_number: seasonNumber,
          episode_number: episodeNumber,
          watched_at: watchedAt === undefined ? new Date().toISOString() : watchedAt,
        },
        { onConflict: 'user_id,tmdb_id,media_type,season_number,episode_number' },
      )
      .select()
      .single()
      .throwOnError();
    return data;
  });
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
    const row = await readActivity(userId, target);
    if (!row) return null;
    if (!hasFeedback(row)) {
      await supabase.from('episode_activity').delete().eq('id', row.id).throwOnError();
      return null;
    }
    const { data } = await supabase
      .from('episode_activity')
      .update({ watched_at: null })
      .eq('id', row.id)
      .select()
      .single()
      .throwOnError();
    return data;
  });
}
