import { ensureMovieById } from '@/catalog/movies';
import { inBatches } from '@/core/async/inBatches';
import { supabase } from '@/core/backend/supabase';
import { logWarning } from '@/core/log';
import { localToday } from '@/core/values/calendarDay';

import { flattenRelease, TRUSTED_MATCH } from './releaseRows';

const THEATRICAL_PAGE_SIZE = 9;
const POPULARITY_HYDRATE_MAX = 80;
const POPULARITY_HYDRATE_BATCH = 6;

const THEATRICAL_RELEASE_COLUMNS =
  'id, tmdb_id, release_date, release_scale, distributor, imdb_id, movies!inner(title, poster_path, backdrop_path, release_date, imdb_rating, imdb_votes, age_rating, popularity)';

/** One coming cinema release, with its film. `release_date` is the cinema date. */
export type TheatricalReleaseRow = Awaited<
  ReturnType<typeof getTheatricalReleases>
>['items'][number];

/** A page of the releases from today on, soonest first. Throws the backend's errors. */
export async function getTheatricalReleases({ limit = THEATRICAL_PAGE_SIZE, offset = 0 } = {}) {
  const { data } = await supabase
    .from('theatrical_releases')
    .select(THEATRICAL_RELEASE_COLUMNS)
    .or(TRUSTED_MATCH)
    .gte('release_date', localToday())
    .order('release_date')
    .order('created_at')
    .order('id')
    .range(offset, offset + limit - 1)
    .throwOnError();
  return { items: data.map(flattenRelease), hasMore: data.length === limit };
}

/** Fills in missing popularity values from TMDB. Returns the given list when nothing changed. */
export async function hydrateTheatricalPopularity(
  rows: TheatricalReleaseRow[],
): Promise<TheatricalReleaseRow[]> {
  const lacking = rows.filter((row) => row.popularity === null).slice(0, POPULARITY_HYDRATE_MAX);
  const ids = [...new Set(lacking.map((row) => row.tmdb_id))];
  if (!ids.length) return rows;
  await inBatches(ids, POPULARITY_HYDRATE_BATCH, ensureMovieById);
  const { data, error } = await supabase
    .from('movies')
    .select('tmdb_id, popularity')
    .in('tmdb_id', ids);
  if (error) {
    logWarning('[theatrical] popularity hydrate read failed:', error);
    return rows;
  }
  const popularityById = new Map(data.map((film) => [film.tmdb_id, film.popularity]));
  const filled = rows.map((row) => {
    const popularity = popularityById.get(row.tmdb_id) ?? row.popularity;
    return popularity === row.popularity ? row : { ...row, popularity };
  });
  return filled.some((row, index) => row !== rows[index]) ? filled : rows;
}
