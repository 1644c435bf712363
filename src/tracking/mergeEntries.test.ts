import type { LibraryRow } from './libraryRow';
import { mergeEntries } from './mergeEntries';

type Entry = { id: string; year: number };

const entry = (id: string, year: number): Entry => ({ id, year });
const row = (id: string, year: number, status = 'planned') =>
  ({ id, first_air_year: year, status }) as LibraryRow;

const entries = [entry('a', 2001), entry('b', 2003), entry('c', 2005)];
const merge = (written: LibraryRow[], removedIds?: string[]) =>
  mergeEntries(
    entries,
    { written, removedIds },
    {
      entryOf: ({ id, first_air_year, status }) =>
        status === 'planned' ? entry(id, first_air_year ?? 0) : null,
      compare: (one, other) => one.year - other.year,
    },
  );

test.each([
  ['a new row takes its place', [row('d', 2004)], [], ['a', 'b', 'd', 'c']],
  ['a changed row moves', [row('a', 2009)], [], ['b', 'c', 'a']],
  ['a row that no longer belongs leaves', [row('b', 2003, 'dropped')], ['c'], ['a']],
])('%s, and the others keep their identity', (_case, written, removedIds, ids) => {
  const merged = merge(written, removedIds);
  expect(merged.map(({ id }) => id)).toEqual(ids);
  const untouched = merged.filter(({ id }) => written.every((one) => one.id !== id));
  expect(untouched.every((one) => entries.includes(one))).toBe(true);
});

test('a write that changes nothing leaves the list as it is', () => {
  expect(merge([row('b', 2003), row('x', 2004, 'completed')], ['y'])).toBe(entries);
});
