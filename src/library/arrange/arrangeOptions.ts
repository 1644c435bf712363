/*
 * Describes the library's arrange options as data and sorts rows by them. A key is resolved to an
 * option, and that option goes to arrangeItems together with the direction and a way to reach each
 * item's row. The options differ mainly in how they read a comparable value from a row, with null
 * meaning that the row has nothing to compare.
 */
import type { ProgressRow } from '@/tracking/libraryRow';
import { releasedProgress } from '@/tracking/progress/statusRules';
import {
  type ArrangeDirection,
  arrangeItems,
  type ArrangeOption,
} from '@/ui/arrange/arrangeOption';

/** The selected option, and its direction if the user picked one. */
export type ArrangePreference = { key: string; dir: ArrangeDirection | null };

const timeOf = (text: string | null | undefined) => {
  // Missing text is parsed as an empty string, which gives NaN just as "soon" does. NaN becomes
  // null because it cannot be ordered.
  const time = Date.parse(text ?? '');
  return Number.isNaN(time) ? null : time;
};

const ages = { desc: 'newest', asc: 'oldest' } as const;

/**
 * "recommended" must stay first, since getArrangeOption falls back to the first entry. It has no
 * value function and no default direction.
 */
export const ARRANGE_OPTIONS: ArrangeOption<ProgressRow>[] = [
  { key: 'recommended', labelKey: 'recommended', icon: 'sparkles-outline' },
  {
    key: 'recent',
    labelKey: 'recent',
    icon: 'time-outline',
    defaultDir: 'desc',
    dirKeys: ages,
    value: (row) => timeOf(row.last_progress_at),
  },
  {
    key: 'progress',
    labelKey: 'progress',
    icon: 'pie-chart-outline',
    defaultDir: 'desc',
    dirKeys: { desc: 'mostComplete', asc: 'leastComplete' },
    value(row) {
      const { aired, pct } = releasedProgress(row);
      return aired > 0 ? pct : null;
    },
  },
  {
    key: 'remaining',
    labelKey: 'remaining',
    icon: 'layers-outline',
    defaultDir: 'asc',
    dirKeys: { asc: 'fewestLeft', desc: 'mostLeft' },
    value(row) {
      const { aired, watched } = releasedProgress(row);
      // With nothing aired there is no value. A plain 0 would rank the show beside those that are
      // fully watched.
      return aired > 0 ? aired - watched : null;
    },
  },
  {
    key: 'name',
    labelKey: 'name',
    icon: 'text-outline',
    type: 'text',
    defaultDir: 'asc',
    dirKeys: { asc: 'az', desc: 'za' },
    // " the Bear " and "The Bear" compare as equal, and a blank title counts as none.
    value: (row) => row.title?.trim().toLowerCase() || null,
  },
  {
    key: 'release',
    labelKey: 'release',
    icon: 'calendar-outline',
    defaultDir: 'desc',
    dirKeys: ages,
    // Without a readable date the year stands for its 1 January in UTC, so "soon" with 2017 sorts
    // as 2017-01-01.
    value: (row) =>
      timeOf(row.first_air_date) ?? (row.first_air_year ? Date.UTC(row.first_air_year, 0) : null),
  },
];

export const DEFAULT_ARRANGE_KEY = 'recommended';

/** The library's option of that key, "recommended" for any other. */
export function getArrangeOption(key: string | null | undefined): ArrangeOption<ProgressRow> {
  return ARRANGE_OPTIONS.find((option) => option.key === key) ?? ARRANGE_OPTIONS[0]!;
}

export type SortOptions<Item> = {
  /** Returns an item's row; by default the item is the row. */
  getItem?: (item: Item) => ProgressRow;
};

/** Arranges library rows by the option of that key. */
export function sortItems<Item>(
  items: Item[],
  key: string,
  dir?: ArrangeDirection | null,
  { getItem = (item) => item as ProgressRow }: SortOptions<Item> = {},
): Item[] {
  return arrangeItems(items, getArrangeOption(key), dir, getItem);
}
