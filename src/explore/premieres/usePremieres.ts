import { useEffect } from 'react';

import { scheduleAfterUi } from '@/core/async/deferredWork';
import { toResult } from '@/core/backend/result';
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

type PremiereSourceCache = {
  items: PremiereItem[];
  tracked?: ReadonlySet<number>;
  hasFailed: boolean;
};

/** Never rejects: a failed load counts as fresh, and pull to refresh retries it. */
async function fetchPremiereRows(source: PremiereSourceKey): Promise<PremiereSourceCache> {
  const { data } = await toResult('[JustReleasedTab] load failed:', () =>
    SOURCES[source]({ limit: PREMIERE_FETCH_LIMIT }),
  );
  if (!data) return { items: [], hasFailed: true };
  const tracked = await toResult('[JustReleasedTab] tracked-ids lookup failed:', () =>
    getTrackedTmdbIds(data.items.map((item) => item.tmdb_id)),
  );
  return { items: data.items, tracked: tracked.data, hasFailed: false };
}

/** One source's premieres. A hidden panel loads once in the background, a visible one on focus. */
export function usePremieres(source: PremiereSourceKey, isVisible: boolean) {
  const { loader, result } = useLoader<PremiereSourceCache, PremiereSourceCache>(
    () => fetchPremiereRows(source),
    {
      initial: { items: [], hasFailed: false },
      gate: { ttlMs: PREMIERE_GATE_TTL_MS },
      merge: (shown, loaded) => ({
        items: loaded.hasFailed ? shown.items : reconcileById(shown.items, loaded.items),
        tracked: loaded.tracked ?? shown.tracked,
        hasFailed: loaded.hasFailed,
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
  return { ...result, ...result.data, markTracked };
}
