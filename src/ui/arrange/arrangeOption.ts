import { compareTexts } from '@/core/values/compareTexts';
import type { StringDictionary, Translate } from '@/i18n/textKeys';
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

export function isDirectional(option: ArrangeOption): boolean {
  return option.value !== undefined;
}

export function arrangeOptionLabel(t: Translate, option: ArrangeOption | null | undefined): string {
  return option?.label || t(`watchlist.arrange.options.${option?.labelKey ?? 'recommended'}`);
}

/** "Newest first"; null for an option without directions. */
export function arrangeDirLabel(
  t: Translate,
  option: ArrangeOption,
  dir: ArrangeDirection | null | undefined,
): string | null {
  if (!dir) return null;
  const textKey = option.dirKeys?.[dir];
  return option.dirLabels?.[dir] || (textKey ? t(`watchlist.arrange.dir.${textKey}`) : null);
}

/**
 * The items in arranged order: ties keep their input order in both directions. Returns
 * the same array when there is nothing to sort, which spares a re-render.
 */
export function arrangeItems<Item, Row>(
  items: Item[],
  { value: valueOf, type, defaultDir }: ArrangeOption<Row>,
  dir: ArrangeDirection | null | undefined,
  getItem: (item: Item) => Row,
): Item[] {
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
