import { studios } from './companies.ts';
import { dayInYear, dayOf, isoDay, yearOf } from './days.ts';
import { between, hash, pick } from './random.ts';
import type { FilmRow } from './tables/rows.ts';
import { titleFields, type Place } from './titles.ts';
import type { Company, Film } from './types.ts';

export function makeFilm(row: FilmRow, place: Place, start: Date): Film {
  const today = dayOf(start);
  const release =
    row.cinema !== undefined
      ? today + row.cinema
      : row.year
        ? dayInYear(row.year, 1, 5) + (hash('release', place.id) % 355)
        : null;
  const isOut = release !== null && release <= today;
  return {
    ...titleFields(row, place, 'movie', isOut),
    mediaType: 'movie',
    releaseDate: release === null ? null : isoDay(release),
    digitalDate: digitalDate(row, release, today),
    runtime: row.runtime === undefined ? between(84, 148, 'runtime', place.id) : row.runtime,
    studios: studiosOf(row, place.id),
    collectionId: null,
  };
}

/** The given date, else three months after the opening, once that day has come. */
function digitalDate(row: FilmRow, release: number | null, today: number): string | null {
  if (row.digital !== undefined) return isoDay(today + row.digital);
  if (release === null || yearOf(release) < 1998 || release + 90 > today) return null;
  return isoDay(release + 90);
}

function studiosOf(row: FilmRow, id: number): Company[] {
  const isDrawn = /animation|family|fantasy/.test(row.genres);
  const main = pick([studios.lantern, studios.blueDoor, studios.oldMill], 'studio', id);
  return isDrawn ? [studios.paperCrane, main] : [main];
}
