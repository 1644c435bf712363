import { titleKey } from '@/catalog/titleKey';
import { getPosterPath } from '@/catalog/tmdb';
import { mapPool } from '@/core/async/mapPool';
import { queryInChunks } from '@/core/backend/bulkReads';
import type { MediaType } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { utcDate } from '@/core/values/calendarDay';
import { clamp } from '@/core/values/clamp';
import { numberOf } from '@/core/values/jsonValues';

import { type AdvancedFilters, isMediaType, resolveGenreTmdbIds } from './advancedFilters';

export type RatingsBrowseItem = Awaited<ReturnType<typeof browseRatingsLocal>>[number];

type BrowseOptions = Partial<AdvancedFilters> & {
  /** Only titles of the last months; a year takes precedence. */
  months?: number | null;
  limit?: number;
  offset?: number;
};

type Title = { tmdb_id: number; media_type: MediaType };

const SCORE_COLUMNS = [
  ['minVotes', 'imdb_votes'],
  ['minImdb', 'imdb_rating'],
  ['minRt', 'rt_critic'],
  ['minMetacritic', 'metacritic'],
  ['minLetterboxd', 'letterboxd'],
] as const;

const TMDB_REQUESTS_AT_ONCE = 6;

const isNumber = (value: unknown): value is number => Number.isFinite(value);
const keyOf = (title: Title) => titleKey(title.media_type, title.tmdb_id);

function utcDateMonthsAgo(months: number): string {
  const date = new Date();
  date.setUTCMonth(date.getUTCMonth() - months);
  return utcDate(date);
}

/**
 * Titles by their outside scores, the most voted first. Throws the backend's error. A poster that no
 * table holds is left undefined, for `fetchMissingPosters`.
 */
export async function browseRatingsLocal(options: BrowseOptions) {
  const { year, months, mediaType, genreId } = options;
  const limit = clamp(numberOf(options.limit) || 40, 1, 100);
  const offset = Math.max(0, numberOf(options.offset));
  let request = supabase
    .from('ratings_cache')
    .select(
      'tmdb_id, media_type, title, year, release_date, imdb_rating, imdb_votes, rt_critic, metacritic, letterboxd, genre_ids',
    )
    .eq('sync_status', 'ok')
    .order('imdb_votes', { ascending: false, nullsFirst: false })
    .order('imdb_rating', { ascending: false, nullsFirst: false })
    .range(offset, offset + limit - 1);

  for (const [filter, column] of SCORE_COLUMNS) {
    if (isNumber(options[filter])) request = request.gte(column, options[filter]);
  }
  if (isNumber(year)) request = request.eq('year', Math.trunc(year));
  else if (isNumber(months)) {
    request = request.gte('release_date', utcDateMonthsAgo(clamp(months, 1, 36)));
  }
  if (isMediaType(mediaType)) request = request.eq('media_type', mediaType);
  if (genreId) {
    const ids = resolveGenreTmdbIds(genreId, mediaType);
    if (ids.length === 0) return [];
    request = request.or(ids.map((id) => `genre_ids.cs.{${id}}`).join(','));
  }

  const { data } = await request.throwOnError();
  const items = data.map((row) => {
    const type: MediaType = row.media_type === 'tv' ? 'tv' : 'movie';
    const title = row.title || `Untitled ${type}`;
    const genre_ids = row.genre_ids ?? [];
    return { ...row, id: row.tmdb_id, media_type: type, title, name: title, genre_ids };
  });
  const posters = await storedPosters(items);
  return items.map((item) => ({ ...item, poster_path: posters.get(keyOf(item)) }));
}

async function catalogPosters(mediaType: MediaType, titles: Title[]) {
  const table = mediaType === 'movie' ? 'movies' : 'tv_premieres';
  const ids = titles.filter((title) => title.media_type === mediaType).map((row) => row.tmdb_id);
  const rows = await queryInChunks(ids, (part) =>
    supabase.from(table).select('tmdb_id, poster_path').in('tmdb_id', part),
  ).catch(() => []);
  return rows.map((row) => ({ ...row, media_type: mediaType }));
}

function libraryPosters(titles: Title[]) {
  return queryInChunks(
    titles.map((title) => title.tmdb_id),
    (ids) =>
      supabase.from('watchlist').select('tmdb_id, media_type, poster_path').in('tmdb_id', ids),
  ).catch(() => []);
}

/** A failing table gives no posters. */
async function storedPosters(titles: Title[]): Promise<Map<string, string>> {
  const posters = new Map<string, string>();
  const stored = await Promise.all([
    catalogPosters('movie', titles),
    catalogPosters('tv', titles),
    libraryPosters(titles),
  ]);
  for (const row of stored.flat()) {
    if (row.poster_path && !posters.has(keyOf(row))) posters.set(keyOf(row), row.poster_path);
  }
  return posters;
}

/** Asks TMDB for the posters that the items lack and reports each as it arrives. Never rejects. */
export async function fetchMissingPosters(
  items: RatingsBrowseItem[],
  onPoster: (item: RatingsBrowseItem, path: string) => void,
): Promise<void> {
  const missing = items.filter((item) => !item.poster_path);
  await mapPool(missing, TMDB_REQUESTS_AT_ONCE, async (item) => {
    const path = await getPosterPath(item.media_type, item.tmdb_id).catch(() => null);
    if (path) onPoster(item, path);
  });
}
