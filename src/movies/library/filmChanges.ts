import { searchPattern } from '@/core/backend/textSearch';
import { compareTitles } from '@/core/values/compareTexts';
import { changeOfType, type LibraryChange } from '@/tracking/libraryChanges';
import { isTracked, type LibraryRow } from '@/tracking/libraryRow';
import { mergeEntries } from '@/tracking/mergeEntries';

import type { LibraryMovieRow, LibraryQuery, MovieSortOption } from './filmQueries';

/** Whether the query finds the film. */
function isFound(row: LibraryRow, { segment, query, genre, decade }: LibraryQuery): boolean {
  const isWatched = row.status === 'completed';
  if (segment === 'watchlist' && (isWatched || !isTracked(row))) return false;
  if (segment === 'watched' && !isWatched) return false;
  const holds = (text: string | null, part: string | null) =>
    !part || searchPattern(part).test(text ?? '');
  const year = Number(row.release_date?.slice(0, 4));
  const isOfDecade = !decade || (year >= decade && year < decade + 10);
  return isOfDecade && holds(row.title, query) && holds(row.genres, genre);
}

/** Sorts as the backend does: empty values last, then by id. */
const inOrder =
  ({ column, ascending }: MovieSortOption) =>
  (one: LibraryMovieRow, other: LibraryMovieRow): number => {
    const [first, second] = [one[column], other[column]];
    if (first === second) return one.id === other.id ? 0 : one.id > other.id ? -1 : 1;
    if (first === null || second === null) return first === null ? 1 : -1;
    const isBefore =
      column === 'title' ? compareTitles(`${first}`, `${second}`) < 0 : first < second;
    return isBefore === ascending ? -1 : 1;
  };

/** Merges a write into the loaded films. A film whose place lies after them is left to the next page. */
export function mergeFilms(
  films: LibraryMovieRow[],
  change: LibraryChange,
  query: LibraryQuery,
  hasMore: boolean,
): LibraryMovieRow[] {
  const merged = mergeEntries(films, changeOfType(change, 'movie'), {
    // A poster chosen in the card's menu shows until the next load.
    entryOf: (row, held) =>
      isFound(row, query) ? { ...row, poster_path: held?.poster_path ?? row.poster_path } : null,
    compare: inOrder(query.sort),
  });
  const last = merged.at(-1);
  const isBeyond = hasMore && last !== undefined && films.every(({ id }) => id !== last.id);
  return isBeyond ? merged.slice(0, -1) : merged;
}
