import type { NewRow } from '@/core/database';
import { supabase } from '@/core/supabase';

/** Upserts a member's score and review of a title; omitted columns keep their values. */
export function writeReview(columns: Omit<NewRow<'reviews'>, 'updated_at'>) {
  return supabase
    .from('reviews')
    .upsert(
      { ...columns, updated_at: new Date().toISOString() },
      { onConflict: 'user_id,tmdb_id,media_type' },
    );
}
