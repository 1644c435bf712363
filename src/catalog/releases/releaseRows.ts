import type { MovieCacheRow } from '@/catalog/movies';

/** The lowest confidence at which an unverified match to TMDB is shown. */
const MATCH_CONFIDENCE_MIN = 0.7;

/** The `or` filter of every release catalogue. */
export const TRUSTED_MATCH = `is_verified.eq.true,match_confidence.gte.${MATCH_CONFIDENCE_MIN}`;

/** Merges the joined film into its release. The release keeps its own date; the film's gives the year. */
export function flattenRelease<Release, Film extends Pick<MovieCacheRow, 'release_date'>>({
  movies,
  ...release
}: Release & { movies: Film }) {
  const { release_date: premiere, ...film } = movies;
  return { ...film, ...release, year: premiere?.slice(0, 4) ?? null };
}
