import { useState } from 'react';

import type { ViewMode } from '@/ui/controls/ViewToggle';

import type { ListedSegmentKey, SegmentFilters } from './segmentRows';
import type { ShowSegmentKey } from './segments';

/** The segments that can be searched and filtered. */
const SEARCHABLE = ['waiting', 'completed', 'all'] as const satisfies ListedSegmentKey[];
export type SearchableSegmentKey = (typeof SEARCHABLE)[number];

export function isSearchableSegment(segment: ShowSegmentKey): segment is SearchableSegmentKey {
  return SEARCHABLE.some((key) => key === segment);
}

/** The segment that search and filters switch to from one without them: one that can hold its rows. */
function searchableFrom(segment: ShowSegmentKey): SearchableSegmentKey {
  return segment === 'continue' || segment === 'new' ? 'waiting' : 'all';
}

const NO_FILTERS: Record<SearchableSegmentKey, SegmentFilters> = {
  waiting: {},
  completed: {},
  all: {},
};

/** The state of the library's controls, kept while the screen is mounted. */
export function useSegmentControls() {
  const [segment, selectSegment] = useState<ShowSegmentKey>('continue');
  const [isSearchOpen, openSearch] = useState(false);
  const [search, setSearch] = useState('');
  const [isFilterOpen, openFilters] = useState(false);
  const [filters, setFilters] = useState(NO_FILTERS);
  const [layouts, setLayouts] = useState<Partial<Record<ShowSegmentKey, ViewMode>>>({});
  const canSearch = isSearchableSegment(segment);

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
    /** True also while the filter panel is closed. */
    isFiltered: canSearch && Object.values(filters[segment]).some((value) => value != null),
    setFilter(chosen: SegmentFilters) {
      if (!canSearch) return;
      setFilters((all) => ({ ...all, [segment]: { ...all[segment], ...chosen } }));
    },
    layout: layouts[segment] ?? 'list',
    setLayout: (layout: ViewMode) => setLayouts((all) => ({ ...all, [segment]: layout })),
  };
}

export type SegmentControls = ReturnType<typeof useSegmentControls>;
