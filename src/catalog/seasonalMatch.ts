import { logWarning } from '@/core/log';
import { yearOf } from '@/core/values/calendarDay';
import { clamp } from '@/core/values/clamp';

import type { SeasonalAnimeItem } from './seasonalAnime';
import type { TmdbSearchResult } from './tmdbRecords';
import { searchMoviesOnly, searchTvOnly } from './tmdbSearch';

const GOOD_SCORE = 72;
const RESULTS_SCORED = 6;

type Year = number | null | undefined;

/** Keeps Latin letters, digits, kana and ideographs; everything else separates words. */
const normalizeTitle = (title = '') =>
  title
    .toLowerCase()
    .replace(/[^a-z0-9\u3040-\u30ff\u3400-\u9fff]+/g, ' ')
    .trim();

function similarity(one: string, other: string): number {
  if (one === other) return 100;
  if (one.includes(other) || other.includes(one)) return 84;
  const [words, otherWords] = [new Set(one.split(' ')), new Set(other.split(' '))];
  const shared = [...words].filter((word) => otherWords.has(word)).length;
  return Math.round((100 * shared) / (words.size + otherWords.size - shared));
}

/** How well a TMDB title and its year fit an entry's titles and year, from 0 to 100. */
export function titleScore(title: string | undefined, year: Year, queries: string[], wanted: Year) {
  const name = normalizeTitle(title);
  if (!name) return 0;
  const names = queries.map((query) => normalizeTitle(query)).filter(Boolean);
  const best = Math.max(0, ...names.map((query) => similarity(name, query)));
  const bonus = year && wanted ? ([10, 4, 0][Math.abs(year - wanted)] ?? -20) : 0;
  return clamp(best + bonus, 0, 100);
}

function queryTitles({ title_english, title_romaji, title }: SeasonalAnimeItem): string[] {
  const titles = [title_english, title_romaji, title].map((text) => text?.trim() ?? '');
  const lowered = titles.map((text) => text.toLowerCase());
  return titles.filter((text, i) => text && lowered.indexOf(text.toLowerCase()) === i).slice(0, 2);
}

async function search(query: string, isFilm: boolean): Promise<TmdbSearchResult[]> {
  try {
    return isFilm ? (await searchMoviesOnly(query)).results : await searchTvOnly(query);
  } catch (error) {
    logWarning('[animeSeasonal] TMDB search failed:', error);
    return [];
  }
}

/** The entry with its TMDB title merged in; null when no title fits well enough. */
export async function resolveSeasonalTmdb(item: SeasonalAnimeItem | null | undefined) {
  if (!item) return null;
  if (item.tmdb_id) return { ...item, tmdb_id: item.tmdb_id };
  const isFilm = item.media_type === 'movie' || item.format === 'MOVIE';
  const queries = queryTitles(item);
  for (const query of queries) {
    const candidates = (await search(query, isFilm)).slice(0, RESULTS_SCORED).map((hit) => {
      const names = isFilm ? [hit.title, hit.original_title] : [hit.name, hit.original_name];
      const date = isFilm ? hit.release_date : hit.first_air_date;
      const year = yearOf(date);
      const score = Math.max(...names.map((name) => titleScore(name, year, queries, item.year)));
      return { hit, date, score, title: names.find(Boolean) };
    });
    const best = candidates.sort((one, other) => other.score - one.score)[0];
    if (!best || best.score < GOOD_SCORE) continue;
    return {
      ...item,
      tmdb_id: best.hit.id,
      media_type: isFilm ? ('movie' as const) : ('tv' as const),
      poster_path: best.hit.poster_path || item.poster_path || null,
      first_air_date: best.date || item.first_air_date || null,
      original_language: best.hit.original_language || item.original_language || null,
      title: best.title ?? item.title,
    };
  }
  return null;
}
