import { useState } from 'react';

import { catalogLibraryKey } from '@/catalog/titleKey';
import { useAction } from '@/core/writing/useAction';

import {
  addTitleToPlanToWatch,
  type PlannedTitle,
  removeTitleFromPlanToWatch,
} from './planToWatch';
import { mergeTrackedKeys } from './trackedTitles';
import { useLibraryChanges } from './useLibraryChanges';

export type PlanOutcome =
  'added' | 'removedFrom' | 'alreadyInLibrary' | 'addFailed' | 'removeFailed';

export type PlanToggle = ReturnType<typeof usePlanToggle>;

type TitleId = { tmdbId: number | null; mediaType: PlannedTitle['mediaType'] };

const keyOf = ({ mediaType, tmdbId }: TitleId) => catalogLibraryKey(mediaType, tmdbId);

/**
 * The add and check buttons of a screen's titles. The screen passes the `catalogLibraryKey`s of the
 * user's titles to `setTrackedKeys`. One toggle runs at a time, or with `perTitle` one per title.
 */
export function usePlanToggle(
  onOutcome: (outcome: PlanOutcome, title: string) => void,
  { perTitle = false } = {},
) {
  const [trackedKeys, setTrackedKeys] = useState<ReadonlySet<string>>(new Set());
  const [lastKey, setLastKey] = useState<string>();
  useLibraryChanges((change) => setTrackedKeys((keys) => mergeTrackedKeys(keys, change)));

  const action = useAction(
    async (title: PlannedTitle): Promise<PlanOutcome> => {
      setLastKey(keyOf(title));
      const wasTracked = trackedKeys.has(keyOf(title));
      const { ok, duplicate } = await (wasTracked
        ? removeTitleFromPlanToWatch(title.tmdbId, title.mediaType)
        : addTitleToPlanToWatch(title));
      if (!ok) return wasTracked ? 'removeFailed' : 'addFailed';
      if (duplicate) return 'alreadyInLibrary';
      return wasTracked ? 'removedFrom' : 'added';
    },
    {
      keyOf: (title) => (perTitle ? keyOf(title) : ''),
      onSuccess(outcome, title) {
        onOutcome(outcome, title.title ?? '');
        if (outcome === 'addFailed' || outcome === 'removeFailed') return;
        setTrackedKeys((shown) => {
          const keys = new Set(shown).add(keyOf(title));
          if (outcome === 'removedFrom') keys.delete(keyOf(title));
          return keys;
        });
      },
    },
  );

  return {
    setTrackedKeys,
    toggle: (title: PlannedTitle) => void action.run(title),
    isTracked: (title: TitleId) => trackedKeys.has(keyOf(title)),
    isToggling: (title: TitleId) =>
      perTitle ? action.busyKeys.includes(keyOf(title)) : action.isBusy && lastKey === keyOf(title),
  };
}
