import { clampVondrelScore } from '@/catalog/communityScore';
import type { MediaType } from '@/core/database';
import { toResult } from '@/core/result';
import { supabase } from '@/core/supabase';
import { writeReview } from '@/tracking/activity/writeReview';

type ScoredTitle = {
  tmdbId: number;
  mediaType: MediaType;
  title: string;
  posterPath?: string | null;
};

/** What a member's review row holds: the score and the written review share it. */
export type OwnReview = {
  score: number | null;
  /** Null when the row could not be read. */
  body: string | null;
};

export async function readOwnReview(
  userId: string,
  { tmdbId, mediaType }: Pick<ScoredTitle, 'tmdbId' | 'mediaType'>,
): Promise<OwnReview> {
  const { data, error } = await supabase
    .from('reviews')
    .select('score, body')
    .eq('user_id', userId)
    .eq('tmdb_id', tmdbId)
    .eq('media_type', mediaType)
    .maybeSingle();
  if (error) return { score: null, body: null };
  return { score: clampVondrelScore(data?.score), body: data?.body ?? '' };
}

/** Saves a score; a null body leaves the stored text untouched. Returns the error message, if any. */
export async function saveOwnScore(
  userId: string,
  { tmdbId, mediaType, title, posterPath }: ScoredTitle,
  score: number,
  body: string | null,
): Promise<string | null> {
  const row = {
    user_id: userId,
    tmdb_id: tmdbId,
    media_type: mediaType,
    title,
    poster_path: posterPath || null,
    ...(body !== null && { body }),
    score,
  };
  return (await toResult(null, () => writeReview(row))).error ?? null;
}
