import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import { findByTvdbId } from '@/catalog/tmdbSearch';
import type { MediaType } from '@/core/backend/database';
import {
  bestHit,
  normalizeForCompare,
  partialScore,
  searchHits,
  type TitleMatch,
  toMatch,
} from '@/importers/titleMatch';
import { lookUp } from '@/importers/writes/requests';

import type { MatchCache, TitleMatchCacheEntry } from './matchCache';
import { bareTitle, normalizeTitle, showKey, splitNameAndYear } from './titleKeys';
import type { TvTimeListItem } from './types';

/** Titles that are matched at once. */
export const BATCH_SIZE = 16;
/** Spares the catalogue between batches. */
export const BATCH_PAUSE_MS = 50;

type Query = { name: string; year: string | null; country?: string | null };

/** The best search hit for a series or film, or null when none is close enough. */
export function pickBestMatch(hits: TmdbSearchResult[], { name, year, country }: Query) {
  const query = normalizeForCompare(name);
  if (!query) return null;
  return bestHit(hits, (hit) => {
    const title = normalizeForCompare(hit.name ?? hit.title);
    const original = normalizeForCompare(hit.original_name ?? hit.original_title);
    const base =
      title === query || original === query
        ? 1000
        : Math.max(partialScore(title, query), partialScore(original, query));
    if (!base) return 0;
    const yearBonus = year && (hit.first_air_date ?? hit.release_date)?.startsWith(year) ? 200 : 0;
    const countryBonus = country && hit.origin_country?.includes(country) ? 150 : 0;
    return base + yearBonus + countryBonus - 0.5 * Math.abs(title.length - query.length);
  });
}

/** Null: the catalogue has no such title. Undefined: it could not be asked. */
async function search(mediaType: MediaType, query: Query): Promise<TitleMatch | null | undefined> {
  const hits = await searchHits(mediaType, query.name);
  const wanted = mediaType === 'tv' ? query : { ...query, country: null };
  return hits && toMatch(pickBestMatch(hits, wanted), mediaType, query.name);
}

async function findShowById(tvdbId: number, fallbackTitle: string | null) {
  const found = await lookUp(() => findByTvdbId(tvdbId));
  return found && toMatch(found.tv, 'tv', fallbackTitle || `TMDB ${found.tv?.id}`);
}

function cachedTitleIsFaithful(cached: unknown, imported: string): boolean {
  if (typeof cached !== 'string' || !cached || !imported) return false;
  return normalizeForCompare(cached) === normalizeForCompare(imported);
}

function fromCache(
  entry: TitleMatchCacheEntry | null | undefined,
  mediaType: MediaType,
  name: string,
): TitleMatch | null {
  if (!entry?.tmdbId || !cachedTitleIsFaithful(entry.title, name)) return null;
  return {
    tmdbId: entry.tmdbId,
    mediaType,
    title: entry.title,
    posterPath: entry.poster ?? entry.posterPath ?? null,
    isAnime: entry.isAnime,
  };
}

function toEntry(
  { tmdbId, title, posterPath, isAnime }: TitleMatch,
  storedFor: string | null,
): TitleMatchCacheEntry {
  return { tmdbId, title, poster: posterPath, isAnime, storedFor };
}

/**
 * "Shameless" and "Shameless (US)" share a key; an entry serves only the name it was stored for, and
 * a show with a TheTVDB id only if that id led to it.
 */
function cachedShow(cache: MatchCache, name: string, tvdbId: number | null) {
  const entry = cache.get(bareTitle(name));
  if ((entry?.storedFor ?? bareTitle(name)) !== showKey(name)) return null;
  return !tvdbId || entry?.tvdbId === tvdbId ? entry : null;
}

/**
 * Matches a show by its TheTVDB id, or by its name when it has none or the catalogue doesn't know it.
 * `total` is the export's best guess.
 */
export async function matchShow(
  cache: MatchCache,
  name: string,
  tvdbId: number | null,
  total?: number,
) {
  const query = splitNameAndYear(name);
  const entry = cachedShow(cache, name, tvdbId);
  const cached = fromCache(entry, 'tv', query.name);
  if (cached) {
    const knownTotal = entry?.totalEpisodesReliable ? entry.totalEpisodes : null;
    return { match: cached, usedNetwork: false, knownTotal };
  }
  const byId = tvdbId ? await findShowById(tvdbId, query.name) : null;
  // After a failed lookup the name could lead to another show, which would then be cached.
  const match = byId === null ? await search('tv', query) : byId;
  if (match) {
    cache.set(bareTitle(name), {
      ...toEntry(match, showKey(name)),
      ...(tvdbId && byId && { tvdbId }),
      totalEpisodes: total,
      totalEpisodesReliable: false,
    });
  }
  return { match, usedNetwork: true, knownTotal: null };
}

export async function matchFilm(cache: MatchCache, name: string, year: string | null) {
  const key = normalizeTitle(name);
  const entry = cache.get(key);
  const isOtherYear = year && entry?.storedFor !== year;
  const cached = isOtherYear ? null : fromCache(entry, 'movie', name);
  if (cached) return { match: cached, usedNetwork: false };
  // The catalogue finds nothing for a name that ends in its year.
  const query = splitNameAndYear(name);
  const match = await search(
    'movie',
    query.year ? { name: query.name, year: year ?? query.year } : { name, year },
  );
  if (match) cache.set(key, toEntry(match, year));
  return { match, usedNetwork: true };
}

/**
 * Matches a list item; a film only by its name, as the catalogue knows none by its TheTVDB id. The
 * memo spares a second lookup of an item that is in several lists.
 */
export async function resolveTvdbItem(
  { mediaType, tvdbId, title }: TvTimeListItem,
  findShow: (name: string) => Promise<TitleMatch | null>,
  memo: Map<string, TitleMatch | null>,
): Promise<TitleMatch | null> {
  const key = `${mediaType}:${tvdbId ?? `title:${showKey(title ?? '')}`}`;
  const remembered = memo.get(key);
  if (remembered !== undefined) return remembered;
  let match = tvdbId && mediaType === 'tv' ? await findShowById(tvdbId, title) : null;
  if (match === null && title) {
    match = await (mediaType === 'tv' ? findShow(title) : search('movie', splitNameAndYear(title)));
  }
  memo.set(key, match ?? null);
  return match ?? null;
}

/** Matches the film of a comment. */
export async function matchCommentFilm(
  cache: MatchCache,
  title: string,
): Promise<TitleMatch | null> {
  const key = bareTitle(title);
  const entry = cache.get(key);
  if (entry !== undefined && !entry?.tmdbId) return null;
  const cached = fromCache(entry, 'movie', title);
  if (cached) return cached;
  const query = splitNameAndYear(title);
  const match = await search('movie', query);
  // A refused search is no miss: misses are trusted for good.
  if (match !== undefined) cache.set(key, match && toEntry(match, query.year));
  return match ?? null;
}
