/*
 * Holds a screen's arrange key and direction, restores them from the device and saves every new
 * choice. The state starts at the recommended order and takes the stored choice once it is read.
 * Selecting and flipping both go through one function that updates the state and writes to
 * storage.
 */
import { useCallback, useRef, useState } from 'react';

import { deviceStorage } from '@/core/deviceStorage';
import { useLoad } from '@/core/loading/useLoad';
import { logWarning } from '@/core/log';
import { type ArrangeDirection, isDirectional } from '@/ui/arrange/arrangeOption';

import {
  ARRANGE_OPTIONS,
  type ArrangePreference,
  DEFAULT_ARRANGE_KEY,
  getArrangeOption,
  sortItems,
  type SortOptions,
} from './arrangeOptions';

const storageKey = (scope: string) => `tolvek_arrange_by:${scope}`;

async function readChoice(scope: string): Promise<ArrangePreference | null> {
  try {
    const text = await deviceStorage.getItem(storageKey(scope));
    // A missing entry is parsed as null and so ends as "no choice" without a warning.
    const stored = JSON.parse(text ?? 'null') as Partial<ArrangePreference> | null;
    const option = ARRANGE_OPTIONS.find(({ key }) => key === stored?.key);
    if (!option) return null;
    // A bad direction costs only the direction: "name" with "sideways" is restored as "name" with
    // null.
    const dir = stored?.dir === 'asc' || stored?.dir === 'desc' ? stored.dir : null;
    return { key: option.key, dir };
  } catch (error) {
    logWarning('[arrangeBy] could not read saved preference:', error);
    return null;
  }
}

/** The sort order of a screen's lists, saved on the device per scope. */
export function useArrangeBy(scope: string) {
  const [{ key, dir }, setChoice] = useState<ArrangePreference>({
    key: DEFAULT_ARRANGE_KEY,
    dir: null,
  });
  // A ref, so that the load callback sees a choice made after the render it was created in.
  const hasChosen = useRef(false);
  const option = getArrangeOption(key);
  // Fills in the option's default for display and flipping, while the state keeps null for "not
  // picked".
  const effectiveDir = isDirectional(option) ? (dir ?? option.defaultDir ?? null) : null;

  useLoad(() => readChoice(scope), {
    key: scope,
    onLoad(stored) {
      // A choice made in the meantime wins.
      if (stored && !hasChosen.current) setChoice(stored);
    },
  });

  function choose(choice: ArrangePreference) {
    hasChosen.current = true;
    setChoice(choice);
    void deviceStorage.setItem(storageKey(scope), JSON.stringify(choice));
  }

  /** Keeps its identity until the choice changes, so that lists are re-sorted only then. */
  const sort = useCallback(
    <Item>(items: Item[], options?: SortOptions<Item>) => sortItems(items, key, dir, options),
    [key, dir],
  );

  return {
    key,
    dir: effectiveDir as ArrangeDirection | null,
    option,
    /** Selects an option with its default direction. */
    select(next: string) {
      const chosen = getArrangeOption(next);
      choose({ key: chosen.key, dir: chosen.defaultDir ?? null });
    },
    toggleDirection() {
      // Does nothing for an option without a direction. Flipping a default stores an explicit one:
      // null on "name" shows "asc" and is saved as "desc".
      if (effectiveDir) choose({ key, dir: effectiveDir === 'asc' ? 'desc' : 'asc' });
    },
    sort,
  };
}
