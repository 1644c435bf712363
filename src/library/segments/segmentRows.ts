import { nextAirCalendarDate, nextAirDaysUntil } from '@/catalog/airStamps';
import { searchPattern } from '@/core/backend/textSearch';
import { timeOrZero } from '@/core/values/calendarDay';
import { deriveStatusKey, type LibraryStatusKey } from '@/library/rows/rowStatus';
import type { ShowRow } from '@/library/showRow';
import { selectActiveWatching } from '@/tracking/continue/selection';
import { isFollowed } from '@/tracking/libraryRow';
import { isNextAirStillUpcoming } from '@/tracking/progress/releaseRules';

import type { ShowSegmentKey } from './segments';

/** A segment that lists library rows; "new" lists premieres. */
export type ListedSegmentKey = Exclude<ShowSegmentKey, 'new'>;

/** The chips chosen in a segment; null or absent means no filter. */
export type SegmentFilters = {
  network?: string | null;
  /** The maximum number of days until the next episode. */
  dayRange?: number | null;
  decade?: number | null;
  status?: LibraryStatusKey | null;
  language?: string | null;
};

type SegmentView = {
  /** All rows of the segment in its default order; the filter chips come from these. */
  rows: ShowRow[];
  /** Those that pass search and filters, as arranged. */
  shown: ShowRow[];
};

type ViewChoices = {
  search?: string;
  filters?: SegmentFilters;
  /** Applies the user's sort order. */
  sort?: (rows: ShowRow[]) => ShowRow[];
};

/** Sorts by a time that is read once per row; rows of the same time keep their order. */
function sortByTime(rows: ShowRow[], time: (row: ShowRow) => number, sign = -1): ShowRow[] {
  return rows
    .map((row) => ({ row, time: time(row) }))
    .sort((one, other) => sign * (one.time - other.time))
    .map(({ row }) => row);
}

function isWaiting(row: ShowRow, now: Date): boolean {
  return (
    row.media_type === 'tv' &&
    isFollowed(row) &&
    nextAirCalendarDate(row.next_air_stamp, row.next_air_date) !== null &&
    isNextAirStillUpcoming(row, now)
  );
}

/** When the next episode airs, from the most precise field available. */
function nextAirTime(row: ShowRow): number {
  return (
    timeOrZero(row.next_air_stamp) ||
    timeOrZero(nextAirCalendarDate(row.next_air_stamp, row.next_air_date))
  );
}

/** The rows of a segment in its default order. Segments overlap: a row can be in several. */
function segmentRows(segment: ListedSegmentKey, rows: ShowRow[], now: Date): ShowRow[] {
  switch (segment) {
    case 'continue':
      return selectActiveWatching(rows, now);
    case 'waiting':
      return sortByTime(
        rows.filter((row) => isWaiting(row, now)),
        nextAirTime,
        1,
      );
    case 'all':
      return sortByTime(rows, (row) => timeOrZero(row.last_progress_at ?? row.created_at));
    default: {
      const time = segment === 'planned' ? 'created_at' : 'last_progress_at';
      const own = rows.filter((row) => deriveStatusKey(row, now) === segment);
      return sortByTime(own, (row) => timeOrZero(row[time]));
    }
  }
}

export function decadeOf(row: ShowRow): number | null {
  return row.first_air_year ? Math.floor(row.first_air_year / 10) * 10 : null;
}

function passes(row: ShowRow, filters: SegmentFilters, now: Date): boolean {
  const { network, dayRange, decade, status, language } = filters;
  if (network != null && row.network !== network) return false;
  if (decade != null && decadeOf(row) !== decade) return false;
  if (language != null && row.original_language !== language) return false;
  if (dayRange != null) {
    const days = nextAirDaysUntil(row.next_air_stamp, row.next_air_date, now);
    if (days === null || days > dayRange) return false;
  }
  return status == null || deriveStatusKey(row, now) === status;
}

/** What a segment shows of the library. */
export function viewSegment(
  segment: ListedSegmentKey,
  library: ShowRow[],
  { search = '', filters, sort }: ViewChoices,
  now: Date,
): SegmentView {
  const rows = segmentRows(segment, library, now);
  let shown = rows;
  if (search.trim()) {
    const wanted = searchPattern(search);
    const isFound = (title: string | null) => wanted.test(title ?? '');
    shown = shown.filter(
      (row) => isFound(row.title) || (segment === 'all' && isFound(row.original_title)),
    );
  }
  if (filters) shown = shown.filter((row) => passes(row, filters, now));
  // Upcoming episodes stay in the order in which they air.
  if (sort && segment !== 'waiting') shown = sort(shown);
  return { rows, shown };
}
