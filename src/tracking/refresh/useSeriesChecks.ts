import { useEffect, useEffectEvent, useSyncExternalStore } from 'react';

import { checks, onSeriesRefreshed } from './dueSeries';
import type { RefreshedRow } from './processShow';

/**
 * Keeps a mounted screen up to date with the catalogue checks of any screen: `show` gets their
 * results, which the library store holds by then. An empty list waits only for the first ones.
 */
export function useSeriesChecks(show: (refreshed: RefreshedRow[]) => void) {
  const onRefreshed = useEffectEvent(show);
  useEffect(() => onSeriesRefreshed((refreshed) => onRefreshed(refreshed)), []);
  const { running, first } = useSyncExternalStore(checks.subscribe, checks.get);
  return { isChecking: running !== null, isCheckingFirst: first !== null };
}
