import { dayOf, yearOf } from './days.ts';
import { comingFilms, digitalFilms, filmsInCinemas } from './tables/newFilms.ts';
import {
  animePremieres,
  dailySeries,
  koreanPremieres,
  premiereDays,
  runningSeries,
  seriesPremieres,
} from './tables/newSeries.ts';
import { olderFilms } from './tables/olderFilms.ts';
import { olderSeries } from './tables/olderSeries.ts';
import type { FilmRow, SeriesRow } from './tables/rows.ts';
import type { Group } from './types.ts';

type Grouped<Row> = { group: Group; row: Row };

/** The generated films in the order of their numbers, with their dates. */
export function generatedFilms(start: Date): Grouped<FilmRow>[] {
  const lastYear = yearOf(dayOf(start)) - 1;
  const spread = (index: number, count: number, from: number, to: number) =>
    Math.round(from + ((to - from) * index) / (count - 1));
  return [
    ...grouped('older', olderFilms, (row, index) => ({
      year: yearInOrder(index, olderFilms.length, lastYear),
    })),
    ...grouped('in-cinemas', filmsInCinemas, (row, index) => {
      const cinema = spread(index, filmsInCinemas.length, -58, -1);
      // The oldest four come out digitally within the next weeks.
      return index < 4 ? { cinema, digital: 3 + index * 6 } : { cinema };
    }),
    ...grouped('digital', digitalFilms, (row, index) => {
      const digital = spread(index, digitalFilms.length, -59, 0);
      return { digital, cinema: digital - 60 - (index % 5) * 9 };
    }),
    ...grouped('coming', comingFilms, (row, index) => ({
      cinema: spread(index, comingFilms.length, 2, 89),
    })),
  ];
}

/** The generated series in the order of their numbers, with their dates. */
export function generatedSeries(start: Date): Grouped<SeriesRow>[] {
  const lastYear = yearOf(dayOf(start)) - 1;
  const premiering =
    (days: number[]) =>
    (_row: SeriesRow, index: number): Partial<SeriesRow> => ({ weekly: [[1, 1, days[index]!]] });
  return [
    ...grouped('older', olderSeries, (row, index) => {
      const first = yearInOrder(index, olderSeries.length, lastYear);
      // Whoever began late has had fewer seasons.
      const seasons = row.seasons.slice(0, lastYear - first + 1);
      const years = seasons.map((_, season) => first + season);
      const isOver = years.at(-1)! < lastYear;
      return { seasons, years, status: row.status ?? (isOver ? 'Ended' : 'Returning Series') };
    }),
    ...grouped('running', runningSeries, (row, index): Partial<SeriesRow> => ({
      weekly: [[row.seasons.length, 3 + (index % 5), (index % 7) + 1]],
    })),
    // First Light Depot takes the day of D-2, one of the eight inside the list.
    ...grouped('premiere', seriesPremieres, premiering(premiereDays.filter((day) => day !== -4))),
    ...grouped('anime-premiere', animePremieres, premiering(premiereDays)),
    ...grouped('kdrama-premiere', koreanPremieres, premiering(premiereDays)),
    ...grouped('daily', dailySeries, (): Partial<SeriesRow> => ({ weekly: [[2, 30, -1]] })),
  ];
}

function grouped<Row>(
  group: Group,
  rows: Row[],
  dates: (row: Row, index: number) => Partial<Row>,
): Grouped<Row>[] {
  return rows.map((row, index) => ({ group, row: { ...row, ...dates(row, index) } }));
}

/** Six titles in each year from 2020 to last year, the others spread evenly since 1960. */
function yearInOrder(index: number, count: number, lastYear: number): number {
  const before2020 = Math.max(12, count - 6 * Math.max(0, lastYear - 2019));
  if (index < before2020) return 1960 + Math.floor((index * 60) / before2020);
  return Math.min(lastYear, 2020 + Math.floor((index - before2020) / 6));
}
