import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';

import type { ShowCatalogFilterKey } from '@/catalog/showCategories';
import { logWarning } from '@/core/log';
import {
  DEFAULT_CATEGORY_PREFERENCES,
  getCategoryPreferences,
  shouldHideShowCategoryRow,
  visibleShowCatalogFilters,
} from '@/tracking/displayPreferences';

/** The category that the library is narrowed to, among those that the member wants to see. */
export function useCategoryFilter() {
  const [preferences, setPreferences] = useState(DEFAULT_CATEGORY_PREFERENCES);
  const [chosen, choose] = useState<ShowCatalogFilterKey>('all');

  useFocusEffect(
    useCallback(() => {
      let isFocused = true;
      getCategoryPreferences().then(
        (read) => {
          if (!isFocused) return;
          setPreferences(read);
          const offered = visibleShowCatalogFilters(read);
          choose((key) => (offered.some((option) => option.key === key) ? key : 'all'));
        },
        (error) => logWarning('[Watchlist] category prefs:', error),
      );
      return () => {
        isFocused = false;
      };
    }, []),
  );

  const options = visibleShowCatalogFilters(preferences);
  return { category: chosen, choose, options, isOffered: !shouldHideShowCategoryRow(preferences) };
}
