/*
 * Keeps the chosen category and loads the preferences that decide which ones are offered, using
 * the defaults until they arrive.
 */
import { useState } from 'react';

import type { ShowCatalogFilterKey } from '@/catalog/showCategories';
import {
  DEFAULT_CATEGORY_PREFERENCES,
  getCategoryPreferences,
} from '@/core/account/displayPreferences';
import { useFocusLoad } from '@/core/loading/useFocusLoad';

import { shouldHideShowCategoryRow, visibleShowCatalogFilters } from './visibleCategories';

/** The selected category, limited to those that the display preferences offer. */
export function useCategoryFilter() {
  const [chosen, choose] = useState<ShowCatalogFilterKey>('all');
  const { data: preferences } = useFocusLoad(getCategoryPreferences, {
    tag: '[Watchlist] category prefs:',
    initial: DEFAULT_CATEGORY_PREFERENCES,
    onLoad(loaded) {
      // A category switched off in the meantime falls back to "all", which is always offered.
      // Otherwise the library would stay narrowed to "anime", say, with no such option left in the
      // list.
      if (!visibleShowCatalogFilters(loaded).some(({ key }) => key === chosen)) choose('all');
    },
  });

  const options = visibleShowCatalogFilters(preferences);
  return { category: chosen, choose, options, isOffered: !shouldHideShowCategoryRow(preferences) };
}
