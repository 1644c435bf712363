import { useDeferredValue } from 'react';
import { StyleSheet } from 'react-native';

import { filterByShowCategory } from '@/catalog/showCategories';
import { useTranslation } from '@/i18n/useTranslation';
import { SearchField } from '@/ui/controls/SearchField';
import { ErrorState } from '@/ui/states/ErrorState';
import { spacing } from '@/ui/theme/theme';

import { filterChips } from './filterChips';
import { FilterPanel } from './FilterPanel';
import { SegmentList, type SegmentProps } from './SegmentList';
import { viewSegment } from './segmentRows';
import { isSearchableSegment } from './useSegmentControls';
import { WatchlistTabSkeleton } from './WatchlistTabSkeleton';

const SEARCH_PLACEHOLDERS = {
  waiting: 'watchlist.search.upcoming',
  completed: 'watchlist.search.completed',
  all: 'watchlist.search.library',
} as const;

/** A segment that lists library rows, with its search field and filters. */
export function ListedSegment(props: SegmentProps) {
  const { segment, library, controls, arrangement } = props;
  const { t } = useTranslation();
  const { rows, now, isLoading, hasFailed, reload } = library;
  const { filters, isSearchOpen, isFilterOpen, setFilter, layout } = controls;
  // Buttons and typing respond at once; a large library follows a moment later.
  const category = useDeferredValue(arrangement.filter.category);
  const search = useDeferredValue(controls.search);
  const { sort } = arrangement.order;
  const view = viewSegment(
    segment,
    filterByShowCategory(rows, category),
    { search: isSearchableSegment(segment) ? search : '', filters, sort },
    now,
  );

  if (isLoading && !rows.length) return <WatchlistTabSkeleton segment={segment} layout={layout} />;
  if (hasFailed && !isLoading && !rows.length)
    return <ErrorState message={t('watchlist.loadError')} onRetry={reload} />;
  return (
    <>
      {hasFailed && !isLoading && (
        <ErrorState inline message={t('watchlist.loadError')} onRetry={reload} />
      )}
      {isSearchableSegment(segment) && isSearchOpen && (
        <SearchField
          autoFocus
          value={controls.search}
          onChangeText={controls.setSearch}
          onClose={controls.closeSearch}
          clearLabel={t('watchlist.header.clearSearch')}
          placeholder={t(SEARCH_PLACEHOLDERS[segment])}
          style={styles.search}
        />
      )}
      {isSearchableSegment(segment) && isFilterOpen && (
        <FilterPanel
          rows={filterChips(t, segment, view.rows, filters)}
          filters={filters ?? {}}
          onChoose={setFilter}
        />
      )}
      <SegmentList {...props} rows={view.shown} />
    </>
  );
}

const styles = StyleSheet.create({
  search: { marginHorizontal: spacing.lg, marginBottom: spacing.sm },
});
