import { useState } from 'react';

import type { ListedSegmentKey, SegmentFilters } from './segmentRows';
import type { ShowSegmentKey } from './segments';

export type ListLayout = 'list' | 'grid';

/** The segments that can be searched and filtered. */
const SEARCHABLE = ['waiting', 'completed', 'all'] as const satisfies ListedSegmentKey[];
export type SearchableSegmentKey = (typeof SEARCHABLE)[number];

export function isSearchable(segment: ShowSegmentKey): segment is SearchableSegmentKey {
  return SEARCHABLE.some((key) => key === segment);
}

/** Where search and filters lead from a segment that has none: to one that can hold the same rows. */
function searchableFrom(segment: ShowSegmentKey): SearchableSegmentKey {
  return segment === 'continue' || segment === 'new' ? 'waiting' : 'all';
}

const NO_FILTERS: Record<SearchableSegmentKey, SegmentFilters> = {
  waiting: {},
  completed: {},
  all: {},
};

/** What the member has set on the library's controls; it lasts as long as the screen. */
export function useSegmentControls() {
  const [segment, selectSegment] = useState<ShowSegmentKey>('continue');
  const [isSearchOpen, openSearch] = useState(false);
  const [search, setSearch] = useState('');
  const [isFilterOpen, openFilters] = useState(false);
  const [filters, setFilters] = useState(NO_FILTERS);
  const [layouts, setLayouts] = useState<Partial<Record<ShowSegmentKey, ListLayout>>>({});
  const canSearch = isSearchable(segment);

  function closeSearch() {
    openSearch(false);
    setSearch('');
  }

  return {
    segment,
    selectSegment,
    search,
    setSearch,
    closeSearch,
    isSearchOpen: canSearch && isSearchOpen,
    toggleSearch() {
      if (canSearch && isSearchOpen) {
        closeSearch();
        return;
      }
      if (!canSearch) selectSegment(searchableFrom(segment));
      openSearch(true);
    },
    isFilterOpen: canSearch && isFilterOpen,
    toggleFilters() {
      if (!canSearch) selectSegment(searchableFrom(segment));
      openFilters(!canSearch || !isFilterOpen);
    },
    filters: canSearch ? filters[segment] : undefined,
    /** Also while the filters themselves are out of sight. */
    isFiltered: canSearch && Object.values(filters[segment]).some((value) => value != null),
    setFilter(chosen: SegmentFilters) {
      if (!canSearch) return;
      setFilters((all) => ({ ...all, [segment]: { ...all[segment], ...chosen } }));
    },
    layout: layouts[segment] ?? 'list',
    setLayout: (layout: ListLayout) => setLayouts((all) => ({ ...all, [segment]: layout })),
  };
}

export type SegmentControls = ReturnType<typeof useSegmentControls>;
