/*
 * Averages cached ratings for the first 200 titles: read rows by id, match them by type and id,
 * then drop unusable ratings.
 */
import { titleKey } from '@/catalog/titleKey';
import { queryInChunks } from '@/core/backend/bulkReads';
import { supabase } from '@/core/backend/supabase';
import type { ListItemRecord } from '@/lists/service/records';

const MAX_TITLES = 200;

/** The mean IMDb rating of a list's first titles, as "7.0"; null when none has one. Throws. */
export async function getAverageRating(items: Pick<ListItemRecord, 'mediaType' | 'tmdbId'>[]) {
  const first = items.slice(0, MAX_TITLES);
  // The query filters by id alone, and a film and a series can share one; these keys tell them
  // apart. The set also merges repeats.
  const keys = new Set(first.map((item) => titleKey(item.mediaType, item.tmdbId)));
  const rows = await queryInChunks(
    first.flatMap((item) => item.tmdbId ?? []),
    (ids) =>
      supabase.from('ratings_cache').select('tmdb_id, media_type, imdb_rating').in('tmdb_id', ids),
    MAX_TITLES,
  );
  const ratings = rows
    .filter((row) => keys.has(titleKey(row.media_type, row.tmdb_id)))
    .map((row) => Number(row.imdb_rating))
    .filter((rating) => Number.isFinite(rating) && rating > 0);
  // Must precede the reduce, which has no initial value and would throw on an empty array.
  if (ratings.length === 0) return null;
  return (ratings.reduce((sum, rating) => sum + rating) / ratings.length).toFixed(1);
}
