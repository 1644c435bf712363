import { useDeferredValue } from 'react';

import { filterByShowCategory } from '@/catalog/showCategories';
import { useTranslation } from '@/i18n/useTranslation';

import { filterChips } from './filterChips';
import { FilterPanel } from './FilterPanel';
import { LoadError } from './LoadError';
import { SearchField } from './SearchField';
import { SegmentList, type SegmentProps } from './SegmentList';
import { viewSegment } from './segmentRows';
import { isSearchable } from './useSegmentControls';
import { WatchlistTabSkeleton } from './WatchlistTabSkeleton';

/** A segment that lists library rows, with its search field and filters. */
export function ListedSegment(props: SegmentProps) {
  const { segment, library, controls, arrangement } = props;
  const { t } = useTranslation();
  const { rows, now, isLoading, hasFailed, reload } = library;
  const { filters, isSearchOpen, isFilterOpen, setFilter, layout } = controls;
  // Buttons and keys answer at once; a large library follows a moment later.
  const category = useDeferredValue(arrangement.filter.category);
  const search = useDeferredValue(controls.search);
  const { sort } = arrangement.order;
  const view = viewSegment(
    segment,
    filterByShowCategory(rows, category),
    { search: isSearchable(segment) ? search : '', filters, sort },
    now,
  );

  if (isLoading && !rows.length) return <WatchlistTabSkeleton segment={segment} layout={layout} />;
  if (hasFailed && !isLoading && !rows.length) return <LoadError onRetry={reload} isWhole />;
  return (
    <>
      {hasFailed && !isLoading && <LoadError onRetry={reload} />}
      {isSearchable(segment) && isSearchOpen && (
        <SearchField segment={segment} controls={controls} />
      )}
      {isSearchable(segment) && isFilterOpen && (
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
