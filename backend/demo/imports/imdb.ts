import { csv, regularEpisodes, releaseYear, samplePool } from './formats.ts';
import type { Catalogue } from '../catalogue/catalogue.ts';
import type { Film, Series } from '../catalogue/types.ts';
import { daysAgo } from '../moments.ts';

/** Id, title, original title, type and year. */
type Entry = [string, string, string, string, string];

/** The names of the types follow the language of the account. */
const ENGLISH = { movie: 'Movie', tv: 'TV Series', episode: 'TV Episode' };
const SPANISH = { movie: 'Película', tv: 'Serie de TV', episode: 'Episodio de TV' };

function entryOf(title: Film | Series, types = ENGLISH, id = title.imdbId ?? ''): Entry {
  return [id, title.name, title.originalName, types[title.mediaType], releaseYear(title)];
}

function episodeEntries(series: Series, count: number, types = ENGLISH): Entry[] {
  const twoDigits = (number: number) => String(number).padStart(2, '0');
  return regularEpisodes(series)
    .slice(0, count)
    .map(({ season, number, name, airDate }) => {
      const title = `${series.name}: ${name}`;
      return [
        `${series.imdbId}${twoDigits(season)}${twoDigits(number)}`,
        title,
        title,
        types.episode,
        airDate.slice(0, 4),
      ];
    });
}

const dayOf = (catalogue: Catalogue, index: number) =>
  daysAgo(catalogue.start, 20 + index * 9).slice(0, 10);

export function imdbRatings(catalogue: Catalogue): string {
  const pool = samplePool(catalogue);
  const titles = [
    ...pool.placedFilms('19'),
    ...pool.films.slice(0, 12),
    ...pool.placedSeries('15 16 19 20 22 33'),
  ];
  const entries: Entry[] = [
    ...titles.map((title) => entryOf(title)),
    // An id that the catalogue does not know, so the film is found by its name.
    entryOf(catalogue.byLabel('F24'), ENGLISH, 'tt0000024'),
    ...episodeEntries(catalogue.byLabel('S15'), 8),
    ['tt0000001', 'Harbour Racer II', 'Harbour Racer II', 'Video Game', '2015'],
    entryOf(catalogue.byLabel('F19')),
    ['tt0000002', 'Quokka Nights', 'Quokka Nights', 'Movie', '2011'],
  ];
  return csv(
    'Const,Your Rating,Date Rated,Title,Original Title,Title Type,Year',
    entries.map(([id, ...rest], index) => [id, 6 + (index % 5), dayOf(catalogue, index), ...rest]),
  );
}

/** The list of an account in Spanish. */
export function imdbList(catalogue: Catalogue): string {
  const pool = samplePool(catalogue);
  const titles = [...pool.films.slice(12, 20), ...pool.placedSeries('03 17 21 24')];
  const entries = [
    ...titles.map((title) => entryOf(title, SPANISH)),
    ...episodeEntries(catalogue.byLabel('S17'), 2, SPANISH),
  ];
  return csv(
    'Position,Const,Created,Modified,Description,Title,Original Title,Title Type,Year',
    entries.map(([id, ...rest], index) => {
      const day = dayOf(catalogue, index);
      return [index + 1, id, day, day, '', ...rest];
    }),
  );
}
