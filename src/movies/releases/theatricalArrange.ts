import type { TheatricalReleaseRow } from '@/catalog/releases/theatricalReleases';
import { searchPattern } from '@/core/backend/textSearch';
import { localMidnight } from '@/core/values/calendarDay';
import { compareDates, compareTexts } from '@/core/values/compareTexts';
import { dateText } from '@/core/values/dateText';

type Release = Pick<
  TheatricalReleaseRow,
  'title' | 'release_date' | 'release_scale' | 'popularity'
>;
type Order = (one: Release, other: Release) => number;

/** The labels are English in every language. */
export const THEATRICAL_ARRANGE = [
  { key: 'soonest', label: 'Soonest' },
  { key: 'latest', label: 'Latest' },
  { key: 'popularity', label: 'By popularity' },
  { key: 'az', label: 'A–Z' },
  { key: 'za', label: 'Z–A' },
  { key: 'wide', label: 'Wide first' },
] as const;

export type ArrangeKey = (typeof THEATRICAL_ARRANGE)[number]['key'];

/** `key` is YYYY-MM. */
export type TheatricalMonth = { key: string; label: string };

const byDate: Order = (one, other) =>
  compareDates(one.release_date ?? '', other.release_date ?? '');
const byTitle: Order = (one, other) =>
  compareTexts(one.title.toLowerCase(), other.title.toLowerCase());
const soonest: Order = (one, other) => byDate(one, other) || byTitle(one, other);
const popularityScore = (release: Release) => release.popularity ?? 0;
const wideScore = (release: Release) => Number(release.release_scale === 'Wide');

const ORDERS: Record<ArrangeKey, Order> = {
  soonest,
  latest: (one, other) => byDate(other, one) || byTitle(one, other),
  popularity: (one, other) => popularityScore(other) - popularityScore(one) || soonest(one, other),
  az: byTitle,
  za: (one, other) => byTitle(other, one),
  wide: (one, other) => wideScore(other) - wideScore(one) || byDate(one, other),
};

function theatricalMonthKey(date: string | null): string | null {
  return /^\d{4}-\d{2}/.exec(date ?? '')?.[0] ?? null;
}

/** The months of the releases in order; the labels carry the year when they span several. */
export function listTheatricalMonths(rows: Pick<Release, 'release_date'>[]): TheatricalMonth[] {
  const keys = [...new Set(rows.flatMap((row) => theatricalMonthKey(row.release_date) ?? []))];
  const spansYears = new Set(keys.map((key) => key.slice(0, 4))).size > 1;
  return keys.sort().map((key) => {
    const month = dateText(localMidnight(`${key}-01`), { month: 'long' }, 'en-US');
    return { key, label: spansYears ? `${month} ${key.slice(0, 4)}` : month };
  });
}

/** A new list of the rows whose title contains the query, in any case. */
export function filterByTitle<Row extends { title: string }>(rows: Row[], query: string): Row[] {
  const wanted = searchPattern(query);
  return rows.filter((row) => wanted.test(row.title));
}

type Arrangement = { query?: string; arrangeKey?: ArrangeKey; monthKey?: string | null };

export function arrangeTheatricalReleases<Row extends Release>(
  rows: Row[],
  { query = '', arrangeKey = 'soonest', monthKey = null }: Arrangement = {},
): Row[] {
  return filterByTitle(rows, query)
    .filter((row) => !monthKey || theatricalMonthKey(row.release_date) === monthKey)
    .sort(ORDERS[arrangeKey]);
}
