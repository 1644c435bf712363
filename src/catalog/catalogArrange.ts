import { useState } from 'react';

import type { Translate } from '@/i18n/textKeys';
import {
  arrangeDirLabel,
  type ArrangeDirection,
  arrangeItems,
  type ArrangeOption,
} from '@/ui/arrange/arrangeOption';

type Text = string | null;

/** A title of a catalogue, as a list item or in the backend's column names. */
type CatalogItem = { title?: Text; releaseDate?: Text; release_date?: Text; first_air_date?: Text };

export type CatalogArrangeOption = ArrangeOption<CatalogItem>;

function releaseValue(item: CatalogItem): number | null {
  const date = item.releaseDate || item.release_date || item.first_air_date;
  const time = Date.parse(date?.slice(0, 10) ?? '');
  return Number.isNaN(time) ? null : time;
}

export const DEFAULT_CATALOG_ARRANGE_KEY = 'recommended';

export const CATALOG_ARRANGE_OPTIONS: CatalogArrangeOption[] = [
  { key: DEFAULT_CATALOG_ARRANGE_KEY, labelKey: 'default', icon: 'list-outline' },
  {
    key: 'name',
    labelKey: 'name',
    icon: 'text-outline',
    type: 'text',
    defaultDir: 'asc',
    dirKeys: { asc: 'az', desc: 'za' },
    value: (item) => item.title?.trim().toLowerCase() || null,
  },
  {
    key: 'release',
    labelKey: 'release',
    icon: 'calendar-outline',
    type: 'number',
    defaultDir: 'desc',
    dirKeys: { asc: 'oldest', desc: 'newest' },
    value: releaseValue,
  },
];

/** The option of that key, the source's own order for any other. */
export function getCatalogArrangeOption(key: string | null | undefined): CatalogArrangeOption {
  return (
    CATALOG_ARRANGE_OPTIONS.find((option) => option.key === key) ?? CATALOG_ARRANGE_OPTIONS[0]!
  );
}

/** No screen calls this. @public */
export function catalogArrangeDirLabel(t: Translate, key: string, dir?: ArrangeDirection | null) {
  return arrangeDirLabel(t, getCatalogArrangeOption(key), dir);
}

export function sortCatalogItems<Item extends CatalogItem>(
  items: Item[],
  key: string | null | undefined,
  dir?: ArrangeDirection | null,
): Item[] {
  return arrangeItems(items, getCatalogArrangeOption(key), dir, (item) => item);
}

/** A screen's arrangement; `sheet` holds the props of its `ArrangeBySheet`, except the options. */
export function useCatalogArrange() {
  const [key, setKey] = useState(DEFAULT_CATALOG_ARRANGE_KEY);
  const [dir, setDir] = useState<ArrangeDirection>('asc');
  const [visible, setVisible] = useState(false);
  const sheet = {
    visible,
    activeKey: key,
    activeDir: dir,
    onSelect: (chosen: string) => {
      setKey(chosen);
      setDir(getCatalogArrangeOption(chosen).defaultDir ?? 'asc');
      setVisible(false);
    },
    onToggleDirection: () => setDir(dir === 'asc' ? 'desc' : 'asc'),
    onClose: () => setVisible(false),
  };
  return { key, dir, sheet, openSheet: () => setVisible(true) };
}
