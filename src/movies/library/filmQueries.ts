import { readAllPages } from '@/core/backend/bulkReads';
import { supabase } from '@/core/backend/supabase';
import { searchPattern } from '@/core/backend/textSearch';
import type { LibrarySegmentKey } from '@/movies/segments';

export const LIBRARY_PAGE_SIZE = 30;
/** What a film without a runtime counts for. `movies_hero_stats` uses the same number. */
export const DEFAULT_RUNTIME_MINUTES = 114;

const COLUMNS =
  'id, tmdb_id, title, poster_path, status, watched_count, last_progress_at, runtime, genres, release_date, created_at, is_favorite';

export type LibraryMovieRow = Awaited<ReturnType<typeof loadLibraryPage>>[number];

export type MovieHeroStats = { count: number; minutes: number };

const WATCHED_SORTS = [
  { key: 'watchedAt', labelKey: 'recentlyWatched', column: 'last_progress_at', ascending: false },
  { key: 'added', labelKey: 'recentlyAdded', column: 'created_at', ascending: false },
  { key: 'az', labelKey: 'az', column: 'title', ascending: true },
  { key: 'year', labelKey: 'releaseYear', column: 'release_date', ascending: false },
  { key: 'runtime', labelKey: 'runtime', column: 'runtime', ascending: false },
] as const;
const [, ...OTHER_SORTS] = WATCHED_SORTS;

export type MovieSortOption = (typeof WATCHED_SORTS)[number];

/** The first option is the segment's default. */
export const sortOptionsOf = (segment: LibrarySegmentKey) =>
  segment === 'watched' ? WATCHED_SORTS : OTHER_SORTS;

export type LibraryQuery = {
  segment: LibrarySegmentKey;
  query: string;
  genre: string | null;
  /** The decade's first year. */
  decade: number | null;
  sort: MovieSortOption;
};

/** A page of the user's films, filtered and sorted by the backend. Throws its errors. */
export async function loadLibraryPage(
  { segment, query, genre, decade, sort }: LibraryQuery,
  offset: number,
) {
  let request = supabase.from('watchlist').select(COLUMNS).eq('media_type', 'movie');
  if (segment === 'watchlist') request = request.neq('status', 'completed');
  if (segment === 'watched') request = request.eq('status', 'completed');
  if (query) request = request.filter('title', 'imatch', searchPattern(query).source);
  if (genre) request = request.ilike('genres', `%${genre}%`);
  if (decade) {
    request = request
      .gte('release_date', `${decade}-01-01`)
      .lt('release_date', `${decade + 10}-01-01`);
  }
  const { data } = await request
    .order(sort.column, { ascending: sort.ascending, nullsFirst: false })
    .order('id', { ascending: false })
    .range(offset, offset + LIBRARY_PAGE_SIZE - 1)
    .throwOnError();
  return data;
}

/** The films that a filter misses as their genres or release date are not stored. Throws the backend's errors. */
export function fetchFilmsWithGaps() {
  return readAllPages((from, to) =>
    supabase
      .from('watchlist')
      .select('id, tmdb_id')
      .eq('media_type', 'movie')
      .or('genres.is.null,release_date.is.null')
      .order('id')
      .range(from, to),
  );
}

/** The number and the total runtime of the films still to see. Throws the backend's errors. */
export async function fetchHeroStats(): Promise<MovieHeroStats> {
  const { data } = await supabase.rpc('movies_hero_stats').throwOnError();
  return { count: Number(data[0]?.movie_count ?? 0), minutes: Number(data[0]?.total_minutes ?? 0) };
}
