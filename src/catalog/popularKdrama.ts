import type { MediaType } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { yearOf } from '@/core/values/calendarDay';

type Options = { limit?: number; offset?: number; mediaType?: MediaType };

type PopularKdramaPage = Awaited<ReturnType<typeof getPopularKdrama>>;

/** No screen uses this. @public */
export type PopularKdramaItem = PopularKdramaPage['items'][number];

/** A page of the K-drama ranking, without doubtful matches. Throws the backend's error. */
export async function getPopularKdrama({ limit = 30, offset = 0, mediaType = 'tv' }: Options = {}) {
  const { data, count } = await supabase
    .from('kdrama_popular')
    .select(
      'tmdb_id, media_type, rank, mdl_rating, mdl_year, name, first_air_date, poster_path, backdrop_path, overview, network, original_language, genre_ids, vote_average, vote_count, source_title',
      { count: 'exact' },
    )
    .eq('media_type', mediaType)
    .or('is_verified.eq.true,match_confidence.gte.0.7')
    .order('rank')
    .range(offset, offset + limit - 1)
    .throwOnError();
  const items = data.flatMap(({ tmdb_id, name, mdl_year, ...row }) => {
    if (!tmdb_id) return [];
    return {
      ...row,
      id: tmdb_id,
      tmdb_id,
      title: name || row.source_title || 'Untitled',
      year: mdl_year || yearOf(row.first_air_date),
      genre_ids: row.genre_ids ?? [],
    };
  });
  return { items, hasMore: items.length === limit, totalCount: count ?? items.length };
}
