import { useState } from 'react';

import { titleKey } from '@/catalog/titleKey';
import { useAction } from '@/core/writing/useAction';

import {
  addTitleToPlanToWatch,
  type PlannedTitle,
  removeTitleFromPlanToWatch,
} from './planToWatch';
import { useTrackedKeys } from './trackedTitles';

export type PlanOutcome =
  'added' | 'removedFrom' | 'alreadyInLibrary' | 'addFailed' | 'removeFailed';

export type PlanToggle = ReturnType<typeof usePlanToggle>;

type TitleId = { tmdbId: number | null; mediaType: PlannedTitle['mediaType'] };

const keyOf = ({ mediaType, tmdbId }: TitleId) => titleKey(mediaType, tmdbId);

/** The add and check buttons of a screen's titles. One runs at a time, or with `perTitle` one per title. */
export function usePlanToggle(
  onOutcome: (outcome: PlanOutcome, title: string) => void,
  { perTitle = false } = {},
) {
  const trackedKeys = useTrackedKeys();
  const [lastKey, setLastKey] = useState<string>();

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
      onSuccess: (outcome, title) => onOutcome(outcome, title.title ?? ''),
    },
  );

  return {
    toggle: (title: PlannedTitle) => void action.run(title),
    isTracked: (title: TitleId) => trackedKeys.has(keyOf(title)),
    isToggling: (title: TitleId) =>
      perTitle ? action.busyKeys.includes(keyOf(title)) : action.isBusy && lastKey === keyOf(title),
  };
}
