import type { Keys } from '../auth/keys.ts';

/**
 * Defaults for the edge functions' environment: this backend and its stand-ins for outside
 * services. Some of these have no public API, and a new project starts without them.
 */
export function functionVariables(
  address: string,
  keys: Keys,
  withAllSources: boolean,
): Record<string, string> {
  return {
    SUPABASE_URL: address,
    SUPABASE_SECRET_KEYS: JSON.stringify({ default: keys.service }),
    TMDB_API_URL: `${address}/outside/tmdb/3`,
    ANILIST_URL: `${address}/outside/anilist`,
    YOUTUBE_API_URL: `${address}/outside/youtube`,
    ...(withAllSources && {
      RATINGS_URL: `${address}/outside/ratings`,
      MYDRAMALIST_URL: `${address}/outside/mydramalist`,
      FILIMO_URL: `${address}/outside/filimo`,
    }),
  };
}
