/*
 * Groups films into four fixed collections by the beginning of their names. It links both ways:
 * each collection lists its films, and each of those films gets the id of the collection.
 */
import { picturePath } from './titles.ts';
import type { Collection, Film } from './types.ts';

/** Films whose names begin alike, and one set placed by hand. */
const ROWS: { name: string; begins: string; overview: string; noBackdrop?: boolean }[] = [
  {
    name: 'The Glassmaker Collection',
    begins: 'The Glassmaker',
    overview: 'Three generations of one workshop, and the window that none of them could finish.',
  },
  {
    name: 'Captain Mistral Collection',
    begins: 'Captain Mistral',
    overview: 'The voyages of a captain who is afraid of the sea, and of the crew who know it.',
  },
  {
    name: 'Iron Meridian Collection',
    begins: 'Iron Meridian',
    overview: 'One train, one line around the world, and somebody on board who should not be.',
  },
  {
    name: 'The Lanternmen Collection',
    begins: 'The Lanternmen',
    overview: 'Where the lamps go out, the lanternmen walk. They have walked for a very long time.',
    noBackdrop: true,
  },
];

export function makeCollections(films: Film[]): Collection[] {
  return ROWS.map((row, index) => {
    // Follows the position in ROWS, from 6000001 to 6000004, so reordering the rows changes ids
    // and picture paths.
    const id = 6_000_001 + index;
    // The match is case-sensitive and keeps the order of the films. A beginning that fits nothing
    // gives a collection without films.
    const members = films.filter((film) => film.name.startsWith(row.begins));
    // A film that fits two rows would be listed in both but keep only the later id, so beginnings
    // must not overlap.
    for (const film of members) film.collectionId = id;
    return {
      id,
      name: row.name,
      overview: row.overview,
      posterPath: picturePath('p', id, 'movie', 1),
      backdropPath: row.noBackdrop ? null : picturePath('b', id, 'movie', 1),
      films: members,
    };
  });
}
