/*
 * Checks which row objects survive a merge, by identity and not only by content. Both tests merge
 * into the same `prev`, whose two objects are the yardstick.
 */
import { reconcileById } from './reconcileById';

type Row = { id: number; title: string; genres?: string[] };

const first: Row = { id: 1, title: 'Harbour Lights', genres: ['Drama', 'Crime'] };
const second: Row = { id: 2, title: 'Low Tide' };
const prev = [first, second];

test('a reload that changes nothing returns the old list', () => {
  // A new array with the same two genres still counts as equal, because lists are compared element
  // by element.
  const copy = { ...first, genres: ['Drama', 'Crime'] };
  expect(reconcileById(prev, [copy, { ...second }])).toBe(prev);
  expect(reconcileById(prev, null)).toBe(prev);
});

test.each<[string, Row[], (Row | null)[]]>([
  ['one row changed', [{ ...first }, { id: 2, title: 'High Tide' }], [first, null]],
  ['another order', [{ ...second }, { ...first }], [second, first]],
  ['a row gained a field', [{ ...first, genres: ['Drama'] }, { ...second }], [null, second]],
  ['a row left', [{ ...second }], [second]],
])('%s: all other rows stay the same objects', (_case, next, kept) => {
  const result = reconcileById(prev, next);
  expect(result).toEqual(next);
  // A null in `kept` falls back to the row of `next`, and `toBe` then demands that very object.
  result.forEach((row, index) => expect(row).toBe(kept[index] ?? next[index]));
});
