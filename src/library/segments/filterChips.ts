import type { Translate } from '@/i18n/textKeys';
import { STATUS_FILTER_OPTIONS } from '@/library/rows/rowStatus';
import type { ShowRow } from '@/library/showRow';

import { decadeOf, type SegmentFilters } from './segmentRows';
import type { SearchableSegmentKey } from './useSegmentControls';

type FilterChip = { value: string | number | null; label: string };

/** One row of chips; the first chip means "any". */
export type FilterChipRow = { filter: keyof SegmentFilters; chips: FilterChip[] };

/** The values that occur in the rows, in the order of their first row. */
function valuesOf<Value>(rows: ShowRow[], read: (row: ShowRow) => Value | null): Value[] {
  const values = new Set<Value>();
  for (const row of rows) {
    const value = read(row);
    if (value) values.add(value);
  }
  return [...values];
}

/** What a segment can be filtered by, given all of its rows. */
export function filterChips(
  t: Translate,
  segment: SearchableSegmentKey,
  rows: ShowRow[],
  chosen: SegmentFilters = {},
): FilterChipRow[] {
  const days: FilterChipRow = {
    filter: 'dayRange',
    chips: [
      { value: null, label: t('watchlist.filters.allDays') },
      { value: 0, label: t('watchlist.filters.today') },
      { value: 6, label: t('watchlist.filters.thisWeek') },
    ],
  };
  const statuses: FilterChipRow = {
    filter: 'status',
    chips: [
      { value: null, label: t('watchlist.filters.allStatuses') },
      ...STATUS_FILTER_OPTIONS.map(({ key, labelKey }) => ({ value: key, label: t(labelKey) })),
    ],
  };
  const networks: FilterChipRow = {
    filter: 'network',
    chips: [
      { value: null, label: t('watchlist.filters.allNetworks') },
      ...valuesOf(rows, (row) => row.network).map((value) => ({ value, label: value })),
    ],
  };
  const decades: FilterChipRow = {
    filter: 'decade',
    chips: [
      { value: null, label: t('watchlist.filters.allYears') },
      ...valuesOf(rows, decadeOf)
        .sort((one, other) => other - one)
        .map((value) => ({ value, label: `${value}s` })),
    ],
  };
  const languages: FilterChipRow = {
    filter: 'language',
    chips: [
      { value: null, label: t('watchlist.filters.allLanguages') },
      ...valuesOf(rows, (row) => row.original_language)
        .sort()
        .map((value) => ({ value, label: value.toUpperCase() })),
    ],
  };

  // Keep a selected chip that no longer matches any row, so that it can be cleared.
  const offered = ({ filter, chips }: FilterChipRow) => chips.length > 1 || chosen[filter] != null;
  if (segment === 'waiting') return [days, networks].filter(offered);
  if (segment === 'completed') return [networks, decades].filter(offered);
  // A single language leaves nothing to choose.
  const choice = languages.chips.length > 2 || chosen.language ? [languages] : [];
  return [statuses, networks, decades, ...choice].filter(offered);
}
