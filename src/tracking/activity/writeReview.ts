import type { NewRow, Row } from '@/core/database';
import { supabase } from '@/core/supabase';
import { ifPatched, writeOrConfirm } from '@/core/writeOrConfirm';

/** Upserts a member's score and review of a title; omitted columns keep their values. Throws. */
export function writeReview(
  columns: Omit<NewRow<'reviews'>, 'updated_at'>,
): Promise<Row<'reviews'>> {
  const { user_id, tmdb_id, media_type } = columns;
  const reviews = () => supabase.from('reviews');
  const upsert = reviews().upsert(
    { ...columns, updated_at: new Date().toISOString() },
    { onConflict: 'user_id,tmdb_id,media_type' },
  );
  const stored = reviews().select().match({ user_id, tmdb_id, media_type }).single();
  return writeOrConfirm(
    async () => (await upsert.select().single().throwOnError()).data,
    async () => ifPatched((await stored.throwOnError()).data, columns),
  );
}
