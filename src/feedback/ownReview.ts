import { createSignal } from '@/core/async/signal';
import type { NewRow, Row } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { hasRow, ifPatched, repeatIfLost, writeOrConfirm } from '@/core/writing/writeOrConfirm';

import { TITLE_FEEDBACK_EPISODE, TITLE_FEEDBACK_SEASON } from './episodeActivity';

/** A member's score and written review of a title, which share one row. */
export type Review = Row<'reviews'>;

export type ReviewKey = Pick<Review, 'user_id' | 'tmdb_id' | 'media_type'>;

/** What a write did to a review of the user. */
export type ReviewChange = { written?: Review; removedId?: string };

const changed = createSignal<ReviewChange>();

/** Hears each write of a review or score as it ends. Returns the function that unsubscribes. */
export const onReviewChange = changed.subscribe;

export async function readOwnReview({
  user_id,
  tmdb_id,
  media_type,
}: ReviewKey): Promise<Review | null> {
  const query = supabase.from('reviews').select().match({ user_id, tmdb_id, media_type });
  return (await query.maybeSingle().throwOnError()).data;
}

/** The rating in the feedback on a whole series, where imports and groups leave its score. */
const seriesRating = {
  season_number: TITLE_FEEDBACK_SEASON,
  episode_number: TITLE_FEEDBACK_EPISODE,
};

/** A member's score of a title. That of a series may be in its feedback instead of a review. */
export async function readOwnScore(key: ReviewKey): Promise<number | null> {
  const score = (await readOwnReview(key))?.score ?? null;
  if (score !== null || key.media_type === 'movie') return score;
  const query = supabase
    .from('episode_activity')
    .select('rating')
    .match({ ...key, ...seriesRating });
  return (await query.maybeSingle().throwOnError()).data?.rating ?? null;
}

/** Leaves a series that was scored in a review without a second score. */
async function clearSeriesRating({ user_id, tmdb_id, media_type }: ReviewKey): Promise<void> {
  await repeatIfLost(() =>
    supabase
      .from('episode_activity')
      .update({ rating: null })
      .match({ user_id, tmdb_id, media_type, ...seriesRating })
      .not('rating', 'is', null)
      .throwOnError(),
  );
}

/**
 * Upserts a member's score and review of a title; omitted columns keep their values. Throws.
 * The backend copies the changes to a film's feedback, unless `isCopy` says that they come from there.
 */
export async function writeReview(
  columns: Omit<NewRow<'reviews'>, 'updated_at'>,
  { isCopy = false } = {},
): Promise<Review> {
  const upsert = supabase
    .from('reviews')
    .upsert(
      { ...columns, updated_at: new Date().toISOString() },
      { onConflict: 'user_id,tmdb_id,media_type' },
    )
    .setHeader('x-feedback', isCopy ? '1' : '0');
  const written = await writeOrConfirm(
    async () => (await upsert.select().single().throwOnError()).data,
    async () => ifPatched(await readOwnReview(columns), columns),
  );
  changed.emit({ written });
  if (columns.media_type === 'tv' && columns.score) await clearSeriesRating(written);
  return written;
}

/** Removes the score along with the text. */
export async function deleteReview(id: string): Promise<void> {
  const reviews = () => supabase.from('reviews');
  await writeOrConfirm(
    () => reviews().delete().eq('id', id).throwOnError(),
    async () => !(await hasRow(reviews().select('id').eq('id', id))),
  );
  changed.emit({ removedId: id });
}
