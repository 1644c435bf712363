import { SHOW_CATEGORIES, type ShowCatalogFilterKey } from '@/catalog/showCategories';
import { normalizePreferences, type StoredPreferences } from '@/core/account/displayPreferences';

export type ShowCatalogFilterOption = { key: ShowCatalogFilterKey; labelKey: ShowCatalogFilterKey };

/** The enabled categories; plain series are listed only when another one is. */
export function visibleShowCategories(stored?: StoredPreferences) {
  const { show_anime_category: anime, show_kdrama_category: kdrama } = normalizePreferences(stored);
  const isShown = { all: true, tv: anime || kdrama, anime, kdrama };
  return SHOW_CATEGORIES.filter(({ key }) => isShown[key]);
}

/** What the category filter offers. */
export function visibleShowCatalogFilters(stored?: StoredPreferences): ShowCatalogFilterOption[] {
  return visibleShowCategories(stored).flatMap(({ key }) =>
    key === 'tv' ? [] : { key, labelKey: key },
  );
}

/** Whether there is nothing to choose from. */
export function shouldHideShowCategoryRow(stored?: StoredPreferences): boolean {
  return visibleShowCatalogFilters(stored).length <= 1;
}
