import { sortCatalogItems } from './catalogArrange';

const items = [
  { title: 'b', releaseDate: '2024' },
  { title: '  ', releaseDate: 'soon' },
  { title: 'C', first_air_date: '2020-05-01' },
  { title: ' a', release_date: '2024-01-01T20:00:00Z' },
];

test.each([
  ['name', 'asc', [3, 0, 2, 1]],
  ['name', 'desc', [2, 0, 3, 1]],
  ['release', null, [0, 3, 2, 1]],
  ['release', 'asc', [2, 0, 3, 1]],
  ['unknown', 'desc', [0, 1, 2, 3]],
] as const)('by %s %s, ties keep their order and missing values come last', (key, dir, order) => {
  expect(sortCatalogItems(items, key, dir).map((item) => items.indexOf(item))).toEqual(order);
});
