import { withWesternDigits } from '@/core/values/typedText';

import { isLikelyAnime } from './titleKind';
import type { TmdbEpisode, TmdbSearchResult } from './tmdbRecords';
import { TMDB_LANGUAGE, tmdbFetch } from './tmdbRequest';

type SearchPage = { results: TmdbSearchResult[]; totalPages: number };

type Payload = { results?: TmdbSearchResult[]; total_pages?: number };

const EMPTY: SearchPage = { results: [], totalPages: 0 };

/** A Persian keyboard types ۲۰۴۹: if no name is written that way, Western digits are tried. */
async function search(kind: string, query: string, parameters = ''): Promise<Payload> {
  const ask = (text: string) =>
    tmdbFetch<Payload>(`/search/${kind}?query=${encodeURIComponent(text)}${parameters}`);
  const payload = await ask(query);
  const western = withWesternDigits(query);
  return payload.results?.length || western === query ? payload : ask(western);
}

async function searchPage(
  kind: 'movie' | 'tv' | 'person',
  query: string,
  page: number,
  language = '',
): Promise<SearchPage> {
  if (!query.trim()) return { ...EMPTY };
  const payload = await search(kind, query, `&include_adult=false${language}&page=${page}`);
  const results = (payload.results ?? []).map((hit) => ({ ...hit, media_type: kind }));
  return { results, totalPages: payload.total_pages ?? 0 };
}

export const searchMoviesOnly = (query: string, page = 1) => searchPage('movie', query, page);
/** No screen calls this. @public */
export const searchMovies = searchMoviesOnly;
export const searchTvShowsOnly = (query: string, page = 1) => searchPage('tv', query, page);
/** No screen calls this. @public */
export const searchTv = searchTvShowsOnly;

/** TMDB's own series hits, for matching names of an import. */
export async function searchTvOnly(query: string): Promise<TmdbSearchResult[]> {
  const payload = await search('tv', query);
  return payload.results ?? [];
}

/** Films and series together. */
export async function searchTitles(query: string): Promise<TmdbSearchResult[]> {
  if (!query.trim()) return [];
  const payload = await search('multi', query, '&include_adult=false');
  return (payload.results ?? []).filter(
    ({ media_type }) => media_type === 'movie' || media_type === 'tv',
  );
}

/** People, shaped like titles: the name as title, the portrait as poster. */
export async function searchPeopleOnly(query: string, page = 1): Promise<SearchPage> {
  const found = await searchPage('person', query, page, `&language=${TMDB_LANGUAGE}`);
  const results = found.results.map((person) => ({
    ...person,
    poster_path: person.profile_path ?? null,
    title: person.name,
  }));
  return { ...found, results };
}

export async function searchPeople(query: string, page = 1): Promise<TmdbSearchResult[]> {
  return (await searchPeopleOnly(query, page)).results;
}

/** Titles that suit what a group watches. */
export async function searchTitlesForGroup(
  query: string,
  kind: string = 'both',
): Promise<TmdbSearchResult[]> {
  const text = query.trim();
  if (!text) return [];
  if (kind === 'movies') return (await searchMoviesOnly(text)).results;
  if (kind === 'tv') return (await searchTvShowsOnly(text)).results;
  const titles = await searchTitles(text);
  return kind === 'anime' ? titles.filter(isLikelyAnime) : titles;
}

export type EpisodeHit = TmdbEpisode & { show_id: number };
type FindPayload = {
  movie_results?: TmdbSearchResult[];
  tv_results?: TmdbSearchResult[];
  tv_episode_results?: EpisodeHit[];
};
type Found = {
  movie: TmdbSearchResult | null;
  tv: TmdbSearchResult | null;
  episode?: EpisodeHit | null;
};

const findPath = (id: string | number, source: string) =>
  `/find/${encodeURIComponent(id)}?external_source=${source}&language=${TMDB_LANGUAGE}`;

export async function findByImdbId(imdbId: string): Promise<Found> {
  const id = String(imdbId ?? '').trim();
  if (!/^tt\d+$/i.test(id)) return { movie: null, tv: null };
  const payload = await tmdbFetch<FindPayload>(findPath(id, 'imdb_id'));
  return {
    movie: payload.movie_results?.[0] ?? null,
    tv: payload.tv_results?.[0] ?? null,
    episode: payload.tv_episode_results?.[0] ?? null,
  };
}

export async function findByTvdbId(tvdbId: string | number | null | undefined): Promise<Found> {
  if (!tvdbId) return { movie: null, tv: null };
  const payload = await tmdbFetch<FindPayload>(findPath(tvdbId, 'tvdb_id'));
  return { movie: payload.movie_results?.[0] ?? null, tv: payload.tv_results?.[0] ?? null };
}

/** The name of a hit: TMDB gives films a `title`, series and people a `name`. */
export function hitName(hit: { title?: string | null; name?: string | null }): string {
  return hit.title || hit.name || '';
}
