import { useEffect } from 'react';

import { scheduleAfterUi } from '@/core/async/deferredWork';
import { useLoadOnFocus } from '@/core/loading/useFocusLoad';
import { useLoader } from '@/core/loading/useLoad';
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

const NO_ITEMS: PremiereItem[] = [];

/** One source's premieres. A hidden panel loads once in the background, a visible one on focus. */
export function usePremieres(source: PremiereSourceKey, isVisible: boolean) {
  const { loader, result } = useLoader<PremiereItem[], undefined>(
    async () => (await SOURCES[source]({ limit: PREMIERE_FETCH_LIMIT })).items,
    {
      tag: '[JustReleasedTab] load failed:',
      gate: { ttlMs: PREMIERE_GATE_TTL_MS },
      merge: (shown, loaded) => reconcileById(shown, loaded),
    },
  );
  useLoadOnFocus(loader, isVisible, {});
  useEffect(() => {
    if (!isVisible && !loader.hasLoaded()) return scheduleAfterUi(loader.loadIfStale);
  }, [loader, isVisible]);
  return { ...result, items: result.data ?? NO_ITEMS };
}
