import type { ProgressRow } from '@/tracking/libraryRow';
import { releasedProgress } from '@/tracking/progress/statusRules';
import type { ArrangeDirection, ArrangeOption } from '@/ui/arrange/arrangeOption';

/** The selected option, and its direction if the user picked one. */
export type ArrangeChoice = { key: string; dir: ArrangeDirection | null };

const timeOf = (text: string | null | undefined) => {
  const time = Date.parse(text ?? '');
  return Number.isNaN(time) ? null : time;
};

const ages = { desc: 'newest', asc: 'oldest' } as const;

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
    value: (row) => row.title?.trim().toLowerCase() || null,
  },
  {
    key: 'release',
    labelKey: 'release',
    icon: 'calendar-outline',
    defaultDir: 'desc',
    dirKeys: ages,
    value: (row) =>
      timeOf(row.first_air_date) ?? (row.first_air_year ? Date.UTC(row.first_air_year, 0) : null),
  },
];

export const DEFAULT_ARRANGE_KEY = 'recommended';

/** The library's option of that key, "recommended" for any other. */
export function getArrangeOption(key: string | null | undefined): ArrangeOption<ProgressRow> {
  return ARRANGE_OPTIONS.find((option) => option.key === key) ?? ARRANGE_OPTIONS[0]!;
}

const { compare: compareTexts } = new Intl.Collator();

export type SortOptions<Item> = {
  /** Returns an item's row; by default the item is the row. */
  getItem?: (item: Item) => ProgressRow;
};

/**
 * The items in arranged order: ties keep their input order in both directions. Returns
 * the same array when there is nothing to sort, which spares a re-render.
 */
export function sortItems<Item>(
  items: Item[],
  key: string,
  dir?: ArrangeDirection | null,
  { getItem = (item) => item as ProgressRow }: SortOptions<Item> = {},
): Item[] {
  const { value: valueOf, type, defaultDir } = getArrangeOption(key);
  if (!valueOf || items.length < 2) return items;
  const sign = (dir || defaultDir) === 'asc' ? 1 : -1;
  const valued: { item: Item; value: number | string }[] = [];
  const others: Item[] = [];
  for (const item of items) {
    const value = valueOf(getItem(item));
    if (value === null) others.push(item);
    else valued.push({ item, value });
  }
  valued.sort(({ value: one }, { value: other }) =>
    type === 'text'
      ? sign * compareTexts(String(one), String(other))
      : sign * (Number(one) - Number(other)),
  );
  return [...valued.map(({ item }) => item), ...others];
}
