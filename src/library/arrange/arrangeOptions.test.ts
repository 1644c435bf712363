/*
 * Checks the order that each key and direction gives to four fixed rows, written as indexes into
 * that list.
 */
import type { ProgressRow } from '@/tracking/libraryRow';
import type { ArrangeDirection } from '@/ui/arrange/arrangeOption';

import { sortItems } from './arrangeOptions';

const row = (title: string, columns: Partial<ProgressRow> = {}): ProgressRow => ({
  media_type: 'tv',
  title,
  ...columns,
});
const rows = [
  row(' the Bear ', { first_air_year: 2022, aired_episodes: 10, watched_count: 12 }),
  row('Andor', { first_air_date: '2022-09-21', last_progress_at: '2024-05-01T10:00:00+00:00' }),
  row('Dark', { first_air_date: 'soon', first_air_year: 2017, total_episodes: 26 }),
  row('The Bear', {
    last_progress_at: '2024-05-01T12:00:00Z',
    aired_episodes: 9,
    watched_count: 3,
  }),
];

// Row 1 has no episode counts, so it stays last by "remaining" in both directions, while row 2
// moves from third to first. A null direction stands for the option's default.
test.each<[string, ArrangeDirection | null, number[]]>([
  ['recent', 'desc', [3, 1, 0, 2]],
  ['recent', 'asc', [1, 3, 0, 2]],
  ['progress', null, [0, 3, 2, 1]],
  ['remaining', null, [0, 3, 2, 1]],
  ['remaining', 'desc', [2, 3, 0, 1]],
  ['name', null, [1, 2, 0, 3]],
  ['name', 'desc', [0, 3, 2, 1]],
  ['release', null, [1, 0, 2, 3]],
])('by %s, direction %s', (key, dir, order) => {
  expect(sortItems(rows, key, dir)).toEqual(order.map((index) => rows[index]));
});

// Compares identity, not content: a copy in the same order would fail here.
test('the recommended order returns the same array', () => {
  expect(sortItems(rows, 'recommended', 'desc')).toBe(rows);
});
