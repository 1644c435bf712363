import type { NewRow } from '@/core/database';
import { supabase } from '@/core/supabase';

/** Writes the row in which a member's score and review of a title stand; columns left out stay as they are. */
export function writeReview(columns: Omit<NewRow<'reviews'>, 'updated_at'>) {
  return supabase
    .from('reviews')
    .upsert(
      { ...columns, updated_at: new Date().toISOString() },
      { onConflict: 'user_id,tmdb_id,media_type' },
    );
}
