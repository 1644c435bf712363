import { showCatalogFilterLabel } from '@/catalog/showCategories';
import type { Translate } from '@/i18n/textKeys';

import type { ListedSegmentKey, SegmentFilters } from './segmentRows';
import { localizedEmptyShowsCopy } from './showSummaries';

const TEXTS = {
  waiting: ['watchlist.empty.noUpcoming', 'watchlist.empty.noUpcomingSearch'],
  completed: ['watchlist.empty.noCompleted', 'watchlist.empty.noCompletedSearch'],
  all: ['watchlist.empty.noAll', 'watchlist.empty.noSearch'],
  planned: ['watchlist.empty.noPlanned', 'watchlist.empty.noPlanned'],
  paused: ['watchlist.empty.noPaused', 'watchlist.empty.noPaused'],
  dropped: ['watchlist.empty.noDropped', 'watchlist.empty.noDropped'],
} as const;

type SearchState = { category: string; search: string; filters?: SegmentFilters };

/** The text shown when a segment has no rows. */
export function emptyText(
  t: Translate,
  segment: ListedSegmentKey,
  { category, search, filters = {} }: SearchState,
): string {
  if (segment === 'continue') {
    return category === 'all'
      ? localizedEmptyShowsCopy(t, 'continue')
      : t('watchlist.empty.noCategory', { label: showCatalogFilterLabel(t, category) });
  }
  const isNarrowed = search.trim() !== '' || Object.values(filters).some((value) => value != null);
  return t(TEXTS[segment][isNarrowed ? 1 : 0]);
}
