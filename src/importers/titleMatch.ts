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
  const title = (mediaType === 'movie' ? hit.title : hit.name) || fallbackTitle;
  return { tmdbId: hit.id, mediaType, title, posterPath: hit.poster_path ?? null };
}

/** The first page of hits; undefined when the search was refused. */
export async function searchHits(mediaType: MediaType, query: string) {
  if (mediaType === 'tv') return lookUp(() => searchTvOnly(query));
  return (await lookUp(() => searchMoviesOnly(query)))?.results;
}
