/*
 * Reads and saves the review rows of a title and decides how a change made elsewhere affects the
 * user's own row. Both public reads run beside the stream of review changes and pass each change
 * through `withReviewChange`. The list is built from paged rows, the user's row and the authors'
 * profiles.
 */
import { readBeside } from '@/core/async/signal';
import { readAllPages } from '@/core/backend/bulkReads';
import type { MediaType } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { type Authors, fetchAuthors } from '@/episodes/authors';
import {
  onReviewChange,
  readOwnReview,
  type Review,
  type ReviewChange,
  writeReview,
} from '@/feedback/ownReview';

/**
 * Must name the same columns as `TitleReview`, which describes what the queries return.
 */
const COLUMNS = 'id, user_id, body, score, created_at, updated_at';

/** A member's row for a title; without a body it is a score alone. */
export type TitleReview = Pick<
  Review,
  'id' | 'user_id' | 'body' | 'score' | 'created_at' | 'updated_at'
>;

/** What the member has changed; the rest of their row is kept. */
export type ReviewDraft = Partial<Pick<TitleReview, 'body' | 'score'>>;

export type TitleReviews = { own: TitleReview | null; others: TitleReview[]; authors: Authors };

type TitleId = { tmdbId: number; mediaType: MediaType };

export type ReviewedTitle = TitleId & {
  title: string | null;
  posterPath: string | null;
};

export const isWritten = (review: TitleReview) => review.body.trim() !== '';

/** The user's row of the title after a write of any screen. */
export function withReviewChange(
  own: TitleReview | null,
  { written, removedId }: ReviewChange,
  { tmdbId, mediaType }: TitleId,
  userId: string | null,
): TitleReview | null {
  // Changes for other titles arrive here too, so user, number and media type must all match. For a
  // signed-out user the id is null, which matches no written row.
  if (written?.user_id === userId && written.tmdb_id === tmdbId && written.media_type === mediaType)
    return written;
  // An unrelated change returns the same `own` object, and `useReviews` relies on that identity to
  // skip an update.
  return own?.id === removedId ? null : own;
}

export function readOwn(title: TitleId, userId: string): Promise<TitleReview | null> {
  const { tmdbId: tmdb_id, mediaType: media_type } = title;
  return readBeside<ReviewChange, TitleReview | null>(
    onReviewChange,
    () => readOwnReview({ user_id: userId, tmdb_id, media_type }),
    (own, change) => withReviewChange(own, change, title, userId),
  );
}

/**
 * The written reviews, newest first, and the user's own row, written or not. The scores of others
 * are left out: a popular title has thousands.
 */
export function fetchReviews(title: TitleId, userId: string | null): Promise<TitleReviews> {
  return readBeside<ReviewChange, TitleReviews>(
    onReviewChange,
    () => readReviews(title, userId),
    (read, change) => ({ ...read, own: withReviewChange(read.own, change, title, userId) }),
  );
}

async function readReviews(
  { tmdbId, mediaType }: TitleId,
  userId: string | null,
): Promise<TitleReviews> {
  // Builds a new query per call, because each page and the own-row read add their own filters.
  const ofTitle = () =>
    supabase.from('reviews').select(COLUMNS).eq('tmdb_id', tmdbId).eq('media_type', mediaType);
  // Ordering by id as well settles equal creation times; otherwise such rows could change places
  // between two pages and be repeated or missed. The user's row is read apart, as the filter on
  // the body would hide a score alone.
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
  // Takes out the user's own review, which is returned separately, and bodies of nothing but
  // whitespace.
  const others = rows.filter((review) => review.user_id !== userId && isWritten(review));
  const authorIds = others.map((review) => review.user_id);
  // The user is included even without a review, so that a first one written later can show their
  // name without another read.
  const authors = await fetchAuthors(userId ? [userId, ...authorIds] : authorIds);
  return { own: own?.data ?? null, others, authors };
}

export function saveReview(
  userId: string,
  { tmdbId, mediaType, title, posterPath }: ReviewedTitle,
  review: ReviewDraft,
): Promise<TitleReview> {
  // Fields missing from the draft stay missing here: { score: 9 } passes on no body.
  return writeReview({
    user_id: userId,
    tmdb_id: tmdbId,
    media_type: mediaType,
    title,
    poster_path: posterPath,
    ...review,
  });
}
