import type { Row } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { localDatePlusDays, yearOf } from '@/core/values/calendarDay';
import { addPlannedRow } from '@/tracking/libraryWrites';
import { type PlanToWatchResult, seriesColumns, toPlanResult } from '@/tracking/planToWatch';

const PREMIERE_WINDOW_DAYS = 30;

export type PremiereSourceKey = 'tv_premieres' | 'anime_premieres' | 'kdrama_premieres';

export type PremiereItem = ReturnType<typeof flattenRow>;

type PageOptions = { limit?: number; offset?: number };

const COLUMNS =
  'tmdb_id, premiere_date, name, first_air_date, poster_path, backdrop_path, overview, network, original_language, genre_ids, vote_average, vote_count';

type PremiereRow = Pick<
  Row<'tv_premieres'>,
  | 'tmdb_id'
  | 'premiere_date'
  | 'name'
  | 'first_air_date'
  | 'poster_path'
  | 'backdrop_path'
  | 'overview'
  | 'network'
  | 'original_language'
  | 'genre_ids'
  | 'vote_average'
  | 'vote_count'
> & { episode_badge?: string | null };

function flattenRow({ name, episode_badge, ...row }: PremiereRow) {
  return {
    ...row,
    id: row.tmdb_id,
    title: name,
    year: yearOf(row.first_air_date),
    genre_ids: Array.isArray(row.genre_ids) ? row.genre_ids : [],
    ...(episode_badge !== undefined && { episode_badge: episode_badge || null }),
  };
}

/** The series of a source that began in the last 30 days, newest first; throws the backend's errors. */
async function getPremieres(
  source: PremiereSourceKey,
  { limit = 40, offset = 0 }: PageOptions = {},
) {
  const columns = source === 'tv_premieres' ? COLUMNS : `${COLUMNS}, episode_badge`;
  const { data, count } = await supabase
    .from(source)
    .select<string, PremiereRow>(columns, { count: 'exact' })
    .gte('premiere_date', localDatePlusDays(-PREMIERE_WINDOW_DAYS))
    .lte('premiere_date', localDatePlusDays(0))
    .order('premiere_date', { ascending: false })
    .order('vote_count', { ascending: false, nullsFirst: false })
    .range(offset, offset + limit - 1)
    .throwOnError();
  const total = count ?? 0;
  return { items: data.map(flattenRow), total, hasMore: offset + limit < total };
}

export const getJustReleasedShows = (page?: PageOptions) => getPremieres('tv_premieres', page);
export const getJustReleasedAnime = (page?: PageOptions) => getPremieres('anime_premieres', page);
export const getJustReleasedKdrama = (page?: PageOptions) => getPremieres('kdrama_premieres', page);

/** Adds a premiere to the library as planned. Never rejects. */
export function addPremiereToWatchlist(item: PremiereItem): Promise<PlanToWatchResult> {
  return toPlanResult('[tvPremieres] add to watchlist failed:', async (userId) => {
    return addPlannedRow(
      {
        user_id: userId,
        tmdb_id: item.tmdb_id,
        media_type: 'tv',
        title: item.title,
        poster_path: item.poster_path,
        ...(await seriesColumns(item.tmdb_id)),
        watched_episodes: [],
        watched_count: 0,
        network: item.network,
        original_language: item.original_language,
        first_air_date: item.first_air_date,
        first_air_year: item.year,
      },
      { bump: false },
    );
  });
}
