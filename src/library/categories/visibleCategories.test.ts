/*
 * Checks which categories and filters three sets of stored preferences lead to.
 */
import {
  shouldHideShowCategoryRow,
  visibleShowCatalogFilters,
  visibleShowCategories,
} from './visibleCategories';

const keys = (options: { key: string }[]) => options.map(({ key }) => key).join(' ');

// A switch that is not stored counts as on. "tv" is a category but not a filter, so with both
// switches off only "all" remains and the row is hidden.
test.each([
  [{}, 'all tv anime kdrama', 'all anime kdrama', false],
  [{ show_anime_category: false }, 'all tv kdrama', 'all kdrama', false],
  [{ show_anime_category: false, show_kdrama_category: false }, 'all', 'all', true],
])('with %j the library offers "%s"', (stored, categories, filters, hidden) => {
  expect(keys(visibleShowCategories(stored))).toBe(categories);
  expect(keys(visibleShowCatalogFilters(stored))).toBe(filters);
  expect(shouldHideShowCategoryRow(stored)).toBe(hidden);
});
