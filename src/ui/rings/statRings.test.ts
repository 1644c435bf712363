/*
 * Asks for six rings inside two main rings and expects only those whose radius stays above 4.
 */
import { placeInnerRings } from './statRings';

test.each([
  ['a profile ring', 34.5, 7, [25.98, 18.65, 11.74, 5.25]],
  ['the rewatches of a title', 26.5, 5, [19.7, 13.75, 8.1]],
])('%s holds as many inner rings as one can still read', (_case, radius, width, radii) => {
  const placed = placeInnerRings(Array(6).fill({ progress: 0.5 }), radius, width);
  expect(placed.map((ring) => Number(ring.radius.toFixed(2)))).toEqual(radii);
});
