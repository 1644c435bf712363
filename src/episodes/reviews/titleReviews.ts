import type { MediaType, Row } from '@/core/database';
import { supabase } from '@/core/supabase';
import { writeReview } from '@/tracking/activity/writeReview';

const COLUMNS = 'id, user_id, body, score, created_at, updated_at';

/** A member's row for a title; without a body it is a score alone. */
export type TitleReview = Pick<
  Row<'reviews'>,
  'id' | 'user_id' | 'body' | 'score' | 'created_at' | 'updated_at'
>;

export type ReviewedTitle = {
  tmdbId: number;
  mediaType: MediaType;
  title: string | null;
  posterPath: string | null;
};

export const isWritten = (review: TitleReview) => review.body.trim() !== '';

/** Every row of the title, newest first; rejects with the backend's error. */
export async function fetchReviews({ tmdbId, mediaType }: ReviewedTitle): Promise<TitleReview[]> {
  const { data } = await supabase
    .from('reviews')
    .select(COLUMNS)
    .eq('tmdb_id', tmdbId)
    .eq('media_type', mediaType)
    .order('created_at', { ascending: false })
    .throwOnError();
  return data;
}

export async function saveReview(
  userId: string,
  { tmdbId, mediaType, title, posterPath }: ReviewedTitle,
  review: Pick<TitleReview, 'body' | 'score'>,
): Promise<TitleReview> {
  const { data } = await writeReview({
    user_id: userId,
    tmdb_id: tmdbId,
    media_type: mediaType,
    title,
    poster_path: posterPath,
    ...review,
  })
    .select(COLUMNS)
    .single()
    .throwOnError();
  return data;
}

/** Takes the text and the score away together. */
export async function deleteReview(id: string): Promise<void> {
  await supabase.from('reviews').delete().eq('id', id).throwOnError();
}
