import { readAllPages } from '@/core/bulkReads';
import type { MediaType, Row } from '@/core/database';
import { supabase } from '@/core/supabase';
import { hasRow, writeOrConfirm } from '@/core/writeOrConfirm';
import { type Authors, fetchAuthors } from '@/episodes/authors';
import { writeReview } from '@/tracking/activity/writeReview';

const COLUMNS = 'id, user_id, body, score, created_at, updated_at';

/** A member's row for a title; without a body it is a score alone. */
export type TitleReview = Pick<
  Row<'reviews'>,
  'id' | 'user_id' | 'body' | 'score' | 'created_at' | 'updated_at'
>;

export type ReviewDraft = Pick<TitleReview, 'body' | 'score'>;

export type TitleReviews = { own: TitleReview | null; others: TitleReview[]; authors: Authors };

type TitleId = { tmdbId: number; mediaType: MediaType };

export type ReviewedTitle = TitleId & {
  title: string | null;
  posterPath: string | null;
};

export const isWritten = (review: TitleReview) => review.body.trim() !== '';

/**
 * The written reviews, newest first, and the user's own row, written or not. The scores of others
 * are left out: a popular title has thousands.
 */
export async function fetchReviews(
  { tmdbId, mediaType }: TitleId,
  userId: string | null,
): Promise<TitleReviews> {
  const ofTitle = () =>
    supabase.from('reviews').select(COLUMNS).eq('tmdb_id', tmdbId).eq('media_type', mediaType);
  const [rows, own] = await Promise.all([
    readAllPages((from, to) =>
      ofTitle()
        .neq('body', '')
        .order('created_at', { ascending: false })
        .order('id')
        .range(from, to),
    ),
    userId ? ofTitle().eq('user_id', userId).maybeSingle().throwOnError() : null,
  ]);
  const others = rows.filter((review) => review.user_id !== userId && isWritten(review));
  const authorIds = others.map((review) => review.user_id);
  const authors = await fetchAuthors(userId ? [userId, ...authorIds] : authorIds, '[Reviews]');
  return { own: own?.data ?? null, others, authors };
}

export function saveReview(
  userId: string,
  { tmdbId, mediaType, title, posterPath }: ReviewedTitle,
  review: ReviewDraft,
): Promise<TitleReview> {
  return writeReview({
    user_id: userId,
    tmdb_id: tmdbId,
    media_type: mediaType,
    title,
    poster_path: posterPath,
    ...review,
  });
}

/** Removes the score along with the text. */
export async function deleteReview(id: string): Promise<void> {
  const reviews = () => supabase.from('reviews');
  await writeOrConfirm(
    () => reviews().delete().eq('id', id).throwOnError(),
    async () => !(await hasRow(reviews().select('id').eq('id', id))),
  );
}
