import {
  applyPickerValue,
  EMPTY_ADVANCED_FILTERS as EMPTY,
  formatAdvancedValue,
  formatBrowseSubtitle,
  hasAdvancedFilters,
  summarizeAdvancedFilters,
  YEAR_PRESETS,
  yearChoices,
} from './advancedFilters';

test.each([
  ['horror', 'tv', null],
  ['horror', 'movie', 'horror'],
  ['horror', null, 'horror'],
  ['action', 'tv', 'action'],
])('the genre %s with the type %s becomes %s', (genreId, type, kept) => {
  expect(applyPickerValue({ ...EMPTY, genreId }, 'mediaType', type).genreId).toBe(kept);
});

test('a year that has begun since can be chosen too', () => {
  expect(yearChoices(new Date(2026, 11, 31))).toEqual(YEAR_PRESETS);
  expect(yearChoices(new Date(2028, 0, 1))).toEqual([2028, 2027, ...YEAR_PRESETS]);
});

test('filters and results are put into words', () => {
  expect(hasAdvancedFilters(EMPTY)).toBe(false);
  expect(hasAdvancedFilters({ ...EMPTY, mediaType: 'movie' })).toBe(true);
  expect(summarizeAdvancedFilters(EMPTY)).toBe('');
  const filters = { year: 2024, genreId: 'drama', minImdb: 7, minVotes: 5000 };
  expect(summarizeAdvancedFilters({ ...EMPTY, ...filters, mediaType: 'tv' })).toBe(
    '2024 · Drama · IMDb ≥ 7 · 5k+ votes · TV',
  );
  expect([7, 7.5, null].map((value) => formatAdvancedValue('minImdb', value))).toEqual([
    '7.0+',
    '7.5+',
    'Any',
  ]);
  expect(
    formatBrowseSubtitle({ media_type: 'tv', year: 2019, imdb_rating: 8.46, imdb_votes: 12_300 }),
  ).toBe('TV Show · 2019 · IMDb 8.5 · 12.3k votes');
});
