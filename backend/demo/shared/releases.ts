import type { NewRow } from '@/core/backend/database';

import type { Catalogue } from '../catalogue/catalogue.ts';
import { dayInYear, dayOf, isoDay, yearOf } from '../catalogue/days.ts';
import { byPopularity } from '../catalogue/lists.ts';
import { hash, share } from '../catalogue/random.ts';
import type { Film } from '../catalogue/types.ts';
import { uuid } from '../ids.ts';
import type { Rows } from '../rows.ts';

const RECENT_DAYS = 60;
const WIDE = 14;

/** Cinema and digital release dates, and some weekly charts. */
export function releaseRows(catalogue: Catalogue): Rows {
  const { start } = catalogue;
  const today = dayOf(start);
  const services = new Map(catalogue.streamingServices.map(({ id, name }) => [id, name]));
  const digital = catalogue.films
    .filter(({ digitalDate }) => digitalDate && digitalDate >= isoDay(today - RECENT_DAYS))
    .sort((one, other) => other.digitalDate!.localeCompare(one.digitalDate!));
  // An uncertain match, which is hidden from members.
  const doubtful = digital.filter(({ group }) => group === 'digital')[7];
  const coming = catalogue.films
    .filter(({ releaseDate }) => releaseDate && releaseDate > isoDay(today))
    .sort((one, other) => one.releaseDate!.localeCompare(other.releaseDate!));

  return {
    digital_releases: digital.map((film) => ({
      id: uuid('digital', film.id),
      tmdb_id: film.id,
      release_date: film.digitalDate,
      release_type: hash('type', film.id) % 3 ? 'Streaming' : 'Rent or buy',
      provider: services.get(film.providers[0]!) ?? null,
      country: 'US',
      is_verified: film !== doubtful,
      match_confidence: film === doubtful ? 0.6 : 0.97,
      created_at: `${film.digitalDate! < isoDay(today) ? film.digitalDate : isoDay(today - 1)}T10:00:00Z`,
    })),
    theatrical_releases: coming.map((film, index) => ({
      id: uuid('cinema', film.id),
      tmdb_id: film.id,
      release_date: film.releaseDate,
      release_scale: (index * WIDE) % coming.length < WIDE ? 'Wide' : 'Limited',
      distributor: film.studios[0]!.name,
      imdb_id: film.imdbId,
      is_verified: index !== 9,
      match_confidence: index === 9 ? 0.6 : 0.95,
      created_at: `${isoDay(today - 40)}T10:00:00Z`,
    })),
    box_office_weekly: chartRows(catalogue, today),
  };
}

const WEEK = 7;

/** The Mondays of the last four finished weeks and of two on either side of the last New Year. */
function chartWeeks(today: number): number[] {
  const monday = (day: number) => day - ((day + 3) % WEEK);
  const latest = monday(today) - WEEK;
  const newYear = dayInYear(yearOf(today), 1, 1);
  const around = [-2, -1, 0, 1].map((weeks) => monday(newYear + 3) + weeks * WEEK);
  const recent = [0, 1, 2, 3].map((weeks) => latest - weeks * WEEK);
  return [...new Set([...recent, ...around.filter((day) => day <= latest)])].sort((a, b) => b - a);
}

/** Places of the regulars by week, the newest first; the first two weeks share three of five. */
const ORDERS = [
  [0, 1, 2, 3, 4, 5, -1, 6, 7, 8],
  [1, 0, 5, 2, 6, 3, 7, 4, 8, 9],
  [1, 5, 0, 6, 2, 9, 7, 3, 8, 10],
  [5, 1, 9, 6, 0, 10, 2, 7, 11, 8],
];

function chartOf(catalogue: Catalogue, monday: number, age: number): Film[] {
  const lastDay = isoDay(monday + 6);
  const order = ORDERS[age];
  if (!order) {
    return catalogue.films
      .filter(({ releaseDate }) => releaseDate && releaseDate <= lastDay)
      .sort((one, other) => other.releaseDate!.localeCompare(one.releaseDate!))
      .slice(0, 10)
      .sort((one, other) => drawOf(other, monday) - drawOf(one, monday));
  }
  // Those that were out in all four weeks.
  const start = dayOf(catalogue.start);
  const regulars = catalogue.films
    .filter(({ group, releaseDate }) => group !== 'placed' && releaseDate! < isoDay(start - 35))
    .filter(({ group }) => group === 'in-cinemas' || group === 'digital')
    .sort(byPopularity);
  return order.map((place) => (place < 0 ? catalogue.byLabel('F32') : regulars[place]!));
}

/** How many people a film draws in a week. */
function drawOf({ id, popularity }: Film, monday: number): number {
  return popularity * (0.8 + 0.4 * share('draw', id, monday));
}

function chartRows(catalogue: Catalogue, today: number): NewRow<'box_office_weekly'>[] {
  const totals = new Map<Film, number>();
  const charts = chartWeeks(today).map((monday, age) => ({
    monday,
    films: chartOf(catalogue, monday, age),
  }));
  // From the oldest week on, as each adds to a film's total.
  return charts.reverse().flatMap(({ monday, films }) =>
    films.map((film, index) => {
      const rank = index + 1;
      const weekly = Math.round(41e6 * 0.74 ** rank * (0.9 + share('gross', film.id, monday) / 5));
      const before = totals.get(film) ?? Math.round(weekly * (1.4 + 3 * share('world', film.id)));
      totals.set(film, before + weekly);
      const at = `${isoDay(monday + 7)}T10:00:00Z`;
      return {
        id: uuid('chart', monday, film.id),
        tmdb_id: film.id,
        ...isoWeek(monday),
        rank,
        weekly_gross: weekly,
        worldwide_gross: before + weekly,
        created_at: at,
        updated_at: at,
      };
    }),
  );
}

/** The week's number in the year that its Thursday belongs to. */
function isoWeek(monday: number): { year: number; week: number } {
  const thursday = monday + 3;
  const year = yearOf(thursday);
  return { year, week: Math.floor((thursday - dayInYear(year, 1, 1)) / WEEK) + 1 };
}
