import { useEffect, useEffectEvent, useSyncExternalStore } from 'react';

import { checks, onSeriesRefreshed } from './dueSeries';
import type { RefreshedRow } from './processShow';

/**
 * Keeps a mounted screen up to date with the catalogue checks of any screen: `show` gets their results, which the
 * library store holds by then. True while checks run.
 */
export function useSeriesChecks(show: (refreshed: RefreshedRow[]) => void): boolean {
  const onRefreshed = useEffectEvent(show);
  useEffect(() => onSeriesRefreshed((refreshed) => onRefreshed(refreshed)), []);
  return useSyncExternalStore(checks.subscribe, () => checks.get().running !== null);
}
