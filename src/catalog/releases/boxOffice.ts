import { ensureMovieById, type MovieCacheRow } from '@/catalog/movies';
import { getRatings } from '@/catalog/ratings';
import type { Row } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';

import { fetchMovieScoresByTmdbIds } from './movieScores';

/** The lowest rank that counts as the top of the chart. */
export const TOP_TIER_RANK = 5;
/** How many of the newest weeks the holdover count compares. */
export const HOLDOVER_WEEKS = 2;

const BOX_OFFICE_COLUMNS =
  'id, tmdb_id, rank, weekly_gross, worldwide_gross, updated_at, movies(*)';

type ChartRow = Row<'box_office_weekly'>;

/** One chart week. */
export type BoxOfficePeriod = Pick<ChartRow, 'year' | 'week'>;

/** One film's line of a chart. */
export type BoxOfficeEntry = Pick<
  ChartRow,
  'tmdb_id' | 'rank' | 'weekly_gross' | 'worldwide_gross' | 'updated_at'
> & { movies: MovieCacheRow | null };

export type BoxOfficeHeroStats = {
  totalWorldwide: number;
  inTheaters: number;
  /** Films that were not on the chart of the week before. */
  newReleases: number;
  /** The mean weekly gross. */
  avgOpening: number;
  updatedAt: string | null;
};

const GROSS_UNITS = [
  [1e9, 'B'],
  [1e6, 'M'],
  [1e3, 'K'],
] as const;

/** "$1.2B", "$45.6M", "$950". */
export function formatGross(amount: number | null | undefined): string | null {
  if (amount == null) return null;
  const unit = GROSS_UNITS.find(([size]) => Math.abs(amount) >= size);
  return unit ? `$${(amount / unit[0]).toFixed(1)}${unit[1]}` : `$${amount}`;
}

// Every read of the chart throws the backend's error.

const chart = () => supabase.from('box_office_weekly');
const periodKey = ({ year, week }: BoxOfficePeriod) => `${year}-${week}`;
const later = (one: string, other: string) => (other > one ? other : one);

/** The chart weeks, newest first. */
export async function getBoxOfficePeriods(max = 8): Promise<BoxOfficePeriod[]> {
  const { data: rows } = await chart()
    .select('year, week')
    .order('year', { ascending: false })
    .order('week', { ascending: false })
    .throwOnError();
  return [...new Map(rows.map((row) => [periodKey(row), row])).values()].slice(0, max);
}

/** Gives films without an IMDb rating the stored one, else the outside service's. In place. */
async function hydrateMovieRatings(rows: BoxOfficeEntry[]): Promise<void> {
  const unrated = rows.flatMap(({ movies: film }) => (film && !film.imdb_rating ? film : []));
  const scores = await fetchMovieScoresByTmdbIds(unrated.map((film) => film.tmdb_id));
  await Promise.all(
    unrated.map(async (film) => {
      const { tmdb_id: tmdbId, release_date: releaseDate } = film;
      const rating =
        scores.get(tmdbId)?.imdb_rating ??
        (await getRatings({ tmdbId, mediaType: 'movie', releaseDate })).imdb;
      if (rating !== null) film.imdb_rating = Number(rating);
    }),
  );
}

/** A copy of the chart with its bare films completed from TMDB and missing IMDb ratings filled in. */
export async function hydrateMovies(entries: BoxOfficeEntry[]): Promise<BoxOfficeEntry[]> {
  const rows = entries.map((entry) => ({ ...entry, movies: entry.movies && { ...entry.movies } }));
  const bare = rows.filter((row) => row.movies && !row.movies.title);
  await Promise.all(
    bare.map(async (row) => {
      row.movies = (await ensureMovieById(row.tmdb_id)) ?? row.movies;
    }),
  );
  await hydrateMovieRatings(rows);
  return rows;
}

/** One week's chart in rank order, as stored: `hydrateMovies` is slow and can follow once it shows. */
export async function getBoxOfficeWeek(period: BoxOfficePeriod): Promise<BoxOfficeEntry[]> {
  const { year, week } = period;
  const query = chart().select(BOX_OFFICE_COLUMNS).match({ year, week }).order('rank');
  return (await query.throwOnError()).data;
}

/**
 * The chart rows created in a UTC month (1 to 12), one entry per film, by worldwide gross.
 * No screen calls this. @public
 */
export async function getBoxOfficeMonth({ year, month }: { year: number; month: number }) {
  const { data: rows } = await chart()
    .select('tmdb_id, weekly_gross, worldwide_gross, updated_at, movies(*)')
    .gte('created_at', new Date(Date.UTC(year, month - 1)).toISOString())
    .lt('created_at', new Date(Date.UTC(year, month)).toISOString())
    .throwOnError();
  const films = new Map<number, (typeof rows)[number]>();
  for (const row of rows) {
    const held = films.get(row.tmdb_id);
    films.set(row.tmdb_id, {
      ...row,
      weekly_gross: (held?.weekly_gross ?? 0) + (row.weekly_gross ?? 0),
      ...(held && {
        worldwide_gross: Math.max(held.worldwide_gross ?? 0, row.worldwide_gross ?? 0),
        updated_at: later(held.updated_at, row.updated_at),
      }),
    });
  }
  const ranked = [...films.values()]
    .sort((one, other) => (other.worldwide_gross ?? 0) - (one.worldwide_gross ?? 0))
    .map((film, index) => ({ ...film, rank: index + 1 }));
  return hydrateMovies(ranked);
}

async function readFigures({ year, week }: BoxOfficePeriod) {
  const { data } = await chart()
    .select('tmdb_id, weekly_gross, worldwide_gross, updated_at')
    .match({ year, week })
    .throwOnError();
  return data;
}

/** The figures of a week; without a week before, every film counts as new. */
export async function getBoxOfficeHeroStats(
  period: BoxOfficePeriod,
  previous: BoxOfficePeriod | null,
): Promise<BoxOfficeHeroStats> {
  const [rows, before] = await Promise.all([
    readFigures(period),
    previous && readFigures(previous),
  ]);
  const known = new Set(before?.map((row) => row.tmdb_id));
  const sum = (column: 'weekly_gross' | 'worldwide_gross') =>
    rows.reduce((total, row) => total + (row[column] ?? 0), 0);
  return {
    totalWorldwide: sum('worldwide_gross'),
    inTheaters: rows.length,
    newReleases: rows.filter((row) => !known.has(row.tmdb_id)).length,
    avgOpening: rows.length ? sum('weekly_gross') / rows.length : 0,
    updatedAt: rows.map((row) => row.updated_at).reduce(later, '') || null,
  };
}

/** How many films stayed at the top of the chart through all of the newest weeks. */
export async function getTopFiveHoldoverCount({
  topRank = TOP_TIER_RANK,
  weeks = HOLDOVER_WEEKS,
} = {}): Promise<number> {
  const { data: rows } = await chart()
    .select('tmdb_id, year, week')
    .lte('rank', topRank)
    .order('year', { ascending: false })
    .order('week', { ascending: false })
    .limit(topRank * 40)
    .throwOnError();
  const idsByWeek = new Map<string, number[]>();
  for (const row of rows) {
    idsByWeek.set(periodKey(row), [...(idsByWeek.get(periodKey(row)) ?? []), row.tmdb_id]);
  }
  if (idsByWeek.size < weeks) return 0;
  const [newest = [], ...earlier] = [...idsByWeek.values()].slice(0, weeks);
  return newest.filter((id) => earlier.every((ids) => ids.includes(id))).length;
}
