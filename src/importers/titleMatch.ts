import { genreNamesFromIds } from '@/catalog/genreNames';
import { isLikelyAnime } from '@/catalog/titleKind';
import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import { searchMoviesOnly, searchTvOnly } from '@/catalog/tmdbSearch';
import type { MediaType } from '@/core/backend/database';

import { lookUp } from './writes/requests';

/** The catalogue title that an imported one stands for. */
export type TitleMatch = {
  tmdbId: number;
  mediaType: MediaType;
  title: string;
  posterPath: string | null;
  /** What the library stores of a film; missing in a match of an earlier import. */
  filmFacts?: { genres: string | null; release_date: string | null };
  /** Of a series. */
  isAnime?: boolean;
};

/** A title without case, accents and punctuation. One in another script becomes empty. */
export function normalizeForCompare(text: string | null | undefined): string {
  return (text ?? '')
    .toLowerCase()
    .normalize('NFKD')
    .replace(/[\u0300-\u036f'`´]/g, '')
    .replace(/&/g, ' and ')
    .replace(/[^a-z0-9]+/g, ' ')
    .trim();
}

/** How well a loose name fits a loose query that it does not equal; 0 for not at all. */
export function partialScore(name: string, query: string): number {
  if (name.startsWith(`${query} `)) return 40;
  return name.includes(query) ? 20 : 0;
}

/** The first hit with the highest score, if that is at least 20. Earlier hits get a slight edge. */
export function bestHit(
  hits: TmdbSearchResult[],
  scoreOf: (hit: TmdbSearchResult) => number,
): TmdbSearchResult | null {
  let best = { hit: null as TmdbSearchResult | null, score: -Infinity };
  hits.forEach((hit, index) => {
    const score = scoreOf(hit) - 0.01 * index;
    if (score > best.score) best = { hit, score };
  });
  return best.score >= 20 ? best.hit : null;
}

export function toMatch(
  hit: TmdbSearchResult | null | undefined,
  mediaType: MediaType,
  fallbackTitle: string,
): TitleMatch | null {
  if (!hit?.id) return null;
  const match = { tmdbId: hit.id, mediaType, posterPath: hit.poster_path ?? null };
  if (mediaType === 'tv')
    return { ...match, title: hit.name || fallbackTitle, isAnime: isLikelyAnime(hit) };
  const filmFacts = {
    genres: genreNamesFromIds(hit.genre_ids, 4),
    release_date: hit.release_date || null,
  };
  return { ...match, title: hit.title || fallbackTitle, filmFacts };
}

/** The first page of hits; undefined when the search was refused. */
export async function searchHits(mediaType: MediaType, query: string) {
  if (mediaType === 'tv') return lookUp(() => searchTvOnly(query));
  return (await lookUp(() => searchMoviesOnly(query)))?.results;
}
