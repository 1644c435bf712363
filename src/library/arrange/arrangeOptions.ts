import type { StringDictionary, Translate } from '@/i18n/textKeys';
import type { ProgressRow } from '@/tracking/libraryRow';
import { releasedProgress } from '@/tracking/progress/statusRules';
import type { IconName } from '@/ui/iconName';

type Texts = StringDictionary['watchlist']['arrange'];

export type ArrangeDirection = 'asc' | 'desc';

/** One way to arrange a list; without a `value` the list keeps the order in which it came. */
export type ArrangeOption<Item = never> = {
  key: string;
  icon: IconName;
  labelKey?: keyof Texts['options'];
  /** A ready text in place of `labelKey`. */
  label?: string;
  /** How the values compare; as numbers by default. */
  type?: 'number' | 'text';
  defaultDir?: ArrangeDirection;
  dirKeys?: Record<ArrangeDirection, keyof Texts['dir']>;
  /** Ready texts in place of `dirKeys`. */
  dirLabels?: Partial<Record<ArrangeDirection, string>>;
  /** What an item is arranged by; items without a value come last. */
  value?: (item: Item) => number | string | null;
};

/** A chosen option, with a direction when it has been chosen too. */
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

export function isDirectional(option: ArrangeOption): boolean {
  return option.value !== undefined;
}

export function arrangeOptionLabel(t: Translate, option: ArrangeOption | null | undefined): string {
  return option?.label || t(`watchlist.arrange.options.${option?.labelKey ?? 'recommended'}`);
}

/** "Newest first"; null for an option without directions. */
export function arrangeDirLabel(
  t: Translate,
  key: string,
  dir: ArrangeDirection | null | undefined,
): string | null {
  const textKey = dir && getArrangeOption(key).dirKeys?.[dir];
  return textKey ? t(`watchlist.arrange.dir.${textKey}`) : null;
}

const { compare: compareTexts } = new Intl.Collator();

export type SortOptions<Item> = {
  /** Where the row of an item is; by default the item itself is one. */
  getItem?: (item: Item) => ProgressRow;
};

/**
 * The items in arranged order: ties keep the order in which they came, whichever the direction. The very
 * list that came in when there is nothing to arrange, so that screens needn't draw it anew.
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
