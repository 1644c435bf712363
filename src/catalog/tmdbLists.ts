import type { MediaType } from '@/core/backend/database';
import { logWarning } from '@/core/log';

import type { TmdbId } from './tmdb';
import type { TmdbSearchResult, TmdbTitleDetails } from './tmdbRecords';
import { TMDB_LANGUAGE, tmdbFetch } from './tmdbRequest';

/** One page of titles, with the total count if TMDB sends one. */
type TaggedList = TmdbSearchResult[] & { totalResults: number | null };

type Payload = { results?: TmdbSearchResult[]; total_results?: unknown };

async function taggedList(mediaType: MediaType, path: string): Promise<TaggedList> {
  const payload = await tmdbFetch<Payload>(path);
  const hits = (payload.results ?? []).map((hit) => ({ ...hit, media_type: mediaType }));
  const total = payload.total_results;
  const totalResults = typeof total === 'number' && Number.isFinite(total) ? total : null;
  return Object.assign(hits, { totalResults });
}

/** News, soaps and talk shows: TMDB's most popular series, as they run every day. */
export const DAILY_GENRES = '10763,10766,10767';

export function tmdbDiscover(
  mediaType: MediaType,
  params: Record<string, string | number | boolean> = {},
): Promise<TaggedList> {
  const query = new URLSearchParams(
    Object.entries(params).map(([name, value]) => [name, String(value)]),
  );
  return taggedList(mediaType, `/discover/${mediaType}?${query}`);
}

/** A title with fewer votes is hardly known, however popular TMDB calls it. */
export const MIN_VOTES = 200;

/** What people look for. TMDB's own list also has series that hardly anybody has rated. */
const popularSeries = (page: number) =>
  tmdbDiscover('tv', {
    sort_by: 'popularity.desc',
    without_genres: DAILY_GENRES,
    'vote_count.gte': MIN_VOTES,
    language: TMDB_LANGUAGE,
    page,
  });

/** A named list such as "popular" or "top_rated". */
export function tmdbList(mediaType: MediaType, listName: string, page = 1): Promise<TaggedList> {
  if (mediaType === 'tv' && listName === 'popular') return popularSeries(page);
  return taggedList(mediaType, `/${mediaType}/${listName}?language=${TMDB_LANGUAGE}&page=${page}`);
}

export async function tmdbTrending(
  mediaType: MediaType | 'all' | 'person' = 'all',
  window: 'day' | 'week' = 'week',
  page = 1,
): Promise<TmdbSearchResult[]> {
  const { results = [] } = await tmdbFetch<Payload>(
    `/trending/${mediaType}/${window}?page=${page}`,
  );
  const own = mediaType === 'all' ? undefined : mediaType;
  return results.map((hit) => ({ ...hit, media_type: hit.media_type ?? own }));
}

/** This week's trending titles as TMDB sends them. No screen calls this. @public */
export async function getTrending(mediaType: string, page = 1): Promise<TmdbSearchResult[]> {
  const { results } = await tmdbFetch<Payload>(`/trending/${mediaType}/week?page=${page}`);
  return results ?? [];
}

/** No screen calls this. @public */
export async function getUpcomingMovies(): Promise<TmdbSearchResult[]> {
  const { results } = await tmdbFetch<Payload>(`/movie/upcoming?language=${TMDB_LANGUAGE}`);
  return results ?? [];
}

type WatchProvider = { logo_path: string | null; provider_name: string };

type ProviderRecord = { provider_id?: number } & Partial<WatchProvider>;

/** A region's streaming services by id; an empty map on failure. */
export async function getWatchProviders(region = 'US'): Promise<Map<number, WatchProvider>> {
  const providers = new Map<number, WatchProvider>();
  try {
    const { results = [] } = await tmdbFetch<{ results?: ProviderRecord[] }>(
      `/watch/providers/movie?language=${TMDB_LANGUAGE}&watch_region=${region}`,
    );
    for (const { provider_id: id, logo_path, provider_name } of results) {
      if (!id) continue;
      providers.set(id, { logo_path: logo_path ?? null, provider_name: provider_name ?? '' });
    }
  } catch (error) {
    logWarning('[tmdb] getWatchProviders failed:', error);
  }
  return providers;
}

type TmdbCollection = {
  id: number;
  name: string;
  overview?: string;
  poster_path?: string | null;
  backdrop_path?: string | null;
  parts?: TmdbTitleDetails[];
};

export function tmdbCollection(collectionId: TmdbId): Promise<TmdbCollection> {
  return tmdbFetch(`/collection/${collectionId}?language=${TMDB_LANGUAGE}`);
}
