import { supabase } from '@/core/backend/supabase';
import { listOf } from '@/core/values/jsonValues';

import { recheckLibrary } from './libraryChanges';
import type { LibraryRow } from './libraryRow';

/** How many films one request may name. */
export const MAX_BACKFILL_IDS = 30;

type Backfill = {
  updates: (Pick<LibraryRow, 'id'> &
    Partial<Pick<LibraryRow, 'runtime' | 'genres' | 'release_date' | 'poster_path'>>)[];
  unavailableTmdbIds: number[];
};

/**
 * Has the backend fill in what it can find out about the user's films, and correct their release dates. Throws
 * its errors.
 */
export async function backfillMovieWatchlistMetadata(ids: number[]): Promise<Backfill> {
  const tmdbIds = [...new Set(ids)].filter((id) => id > 0).slice(0, MAX_BACKFILL_IDS);
  if (!tmdbIds.length) return { updates: [], unavailableTmdbIds: [] };
  const { data, error } = await supabase.functions.invoke<Partial<Backfill>>(
    'backfill-movie-watchlist-metadata',
    { body: { tmdbIds } },
  );
  if (error) throw error;
  const updates = listOf<Backfill['updates'][number]>(data?.updates);
  if (updates.length) recheckLibrary();
  return { updates, unavailableTmdbIds: listOf<number>(data?.unavailableTmdbIds) };
}
