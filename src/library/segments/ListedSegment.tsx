import { useDeferredValue } from 'react';

import { useTranslation } from '@/i18n/useTranslation';
import { filterByShowCategory } from '@/library/categories/showCategories';
import type { LibraryArrangement } from '@/library/useLibraryArrangement';
import type { Watchlist } from '@/library/useWatchlist';
import type { ItemId } from '@/ui/useStaggerEntrance';

import { filterChips } from './filterChips';
import { FilterPanel } from './FilterPanel';
import { LoadError } from './LoadError';
import { SearchField } from './SearchField';
import type { RowActions } from './SegmentItem';
import { SegmentList } from './SegmentList';
import { type ListedSegmentKey, viewSegment } from './segmentRows';
import { isSearchable, type SegmentControls } from './useSegmentControls';
import { WatchlistTabSkeleton } from './WatchlistTabSkeleton';

type Props = {
  segment: ListedSegmentKey;
  library: Watchlist;
  controls: SegmentControls;
  arrangement: LibraryArrangement;
  actions: RowActions;
  seen: Set<ItemId>;
  isChecking: boolean;
};

/** A segment that lists library rows, with its search field and filters. */
export function ListedSegment({
  segment,
  library,
  controls,
  arrangement,
  actions,
  seen,
  isChecking,
}: Props) {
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
      <SegmentList
        segment={segment}
        rows={view.shown}
        now={now}
        controls={controls}
        arrangement={arrangement}
        actions={actions}
        seen={seen}
        isLoading={isLoading}
        hasFailed={hasFailed}
        isChecking={isChecking}
        onRefresh={reload}
      />
    </>
  );
}
