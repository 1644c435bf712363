import type { MediaType } from '@/core/database';
import { supabase } from '@/core/supabase';
import type { LibraryRow } from '@/tracking/libraryRow';

/** The member's own row of a title, null without one; rejects when it cannot be read. */
export async function findLibraryRow(title: {
  tmdbId: number;
  mediaType: MediaType;
}): Promise<LibraryRow | null> {
  const { data } = await supabase
    .from('watchlist')
    .select()
    .eq('tmdb_id', title.tmdbId)
    .eq('media_type', title.mediaType)
    .maybeSingle()
    .throwOnError();
  return data;
}
