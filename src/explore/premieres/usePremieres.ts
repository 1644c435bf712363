import { useEffect } from 'react';

import { scheduleAfterUi } from '@/core/async/deferredWork';
import type { LoadContext } from '@/core/loading/loader';
import { useLoadOnFocus } from '@/core/loading/useFocusLoad';
import { useLoader } from '@/core/loading/useLoad';
import { getTrackedTmdbIds, mergeTrackedIds } from '@/tracking/trackedTitles';
import { useLibraryChanges } from '@/tracking/useLibraryChanges';
import { reconcileById } from '@/ui/list/reconcileById';

import {
  getJustReleasedAnime,
  getJustReleasedKdrama,
  getJustReleasedShows,
  type PremiereItem,
  type PremiereSourceKey,
} from './premieres';

const PREMIERE_FETCH_LIMIT = 60;
const PREMIERE_GATE_TTL_MS = 600_000;

const SOURCES = {
  tv_premieres: getJustReleasedShows,
  anime_premieres: getJustReleasedAnime,
  kdrama_premieres: getJustReleasedKdrama,
};

type Premieres = { items?: PremiereItem[]; tracked?: ReadonlySet<number> };

const NO_ITEMS: PremiereItem[] = [];

function loadPremieres(source: PremiereSourceKey, { readParts }: LoadContext): Promise<Premieres> {
  const items = SOURCES[source]({ limit: PREMIERE_FETCH_LIMIT }).then((page) => page.items);
  const tracked = items.then((rows) => getTrackedTmdbIds(rows.map((row) => row.tmdb_id)));
  return readParts({ items, tracked });
}

/** One source's premieres. A hidden panel loads once in the background, a visible one on focus. */
export function usePremieres(source: PremiereSourceKey, isVisible: boolean) {
  const { loader, result } = useLoader<Premieres, undefined>(
    (context) => loadPremieres(source, context),
    {
      tag: '[JustReleasedTab] load failed:',
      gate: { ttlMs: PREMIERE_GATE_TTL_MS },
      merge: (shown, loaded) => ({
        ...loaded,
        items: reconcileById(shown.items ?? NO_ITEMS, loaded.items),
      }),
    },
  );
  useLoadOnFocus(loader, isVisible, {});
  useEffect(() => {
    if (!isVisible && !loader.hasLoaded()) return scheduleAfterUi(loader.loadIfStale);
  }, [loader, isVisible]);

  useLibraryChanges((change) =>
    result.setData((shown) => {
      const tracked = shown.tracked && mergeTrackedIds(shown.tracked, change, 'tv');
      return tracked === shown.tracked ? shown : { ...shown, tracked };
    }),
  );
  const markTracked = (id: number) =>
    result.setData((shown) => ({ ...shown, tracked: new Set(shown.tracked).add(id) }));
  return { ...result, items: NO_ITEMS, ...result.data, markTracked };
}
