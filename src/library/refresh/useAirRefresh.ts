import { useEffect, useEffectEvent, useState } from 'react';

import { scheduleAfterUi } from '@/core/async/deferredWork';
import { pause } from '@/core/async/pause';
import { logWarning } from '@/core/log';
import { isExpired } from '@/core/values/calendarDay';
import { applyRefreshPatches } from '@/library/mergeRows';
import type { ShowRow } from '@/library/showRow';
import type { Watchlist } from '@/library/useWatchlist';
import { processShow, readStoredProgress } from '@/tracking/refresh/processShow';

import { refreshCandidates } from './refreshCandidates';

const AIR_REFRESH_MIN_INTERVAL_MS = 60_000;
const AIR_REFRESH_MAX_ROWS = 20;
const AIR_REFRESH_BATCH_SIZE = 3;
const AIR_REFRESH_PAUSE_MS = 280;

type SetRows = Watchlist['setRows'];

/** Creates one screen's refresh of stale rows, which keeps its state between passes. */
function createAirRefresh(setRows: SetRows, setChecking: (checking: boolean) => void) {
  const noUpNext = new Set<string>();
  let isRunning = false;
  let lastStart = 0;

  return async function refreshStaleAirData(rows: ShowRow[]): Promise<void> {
    if (isRunning || !isExpired(lastStart, AIR_REFRESH_MIN_INTERVAL_MS)) return;
    lastStart = Date.now();
    const candidates = refreshCandidates(rows, noUpNext);
    const taken = candidates.slice(0, AIR_REFRESH_MAX_ROWS);
    if (!taken.length) return;

    isRunning = true;
    setChecking(true);
    logWarning(`[Shows] background refresh: checking ${taken.length}/${candidates.length} shows`);
    try {
      const progress = await readStoredProgress(taken);
      for (let start = 0; start < taken.length; start += AIR_REFRESH_BATCH_SIZE) {
        const batch = taken.slice(start, start + AIR_REFRESH_BATCH_SIZE);
        const refreshed = await Promise.all(
          batch.map((row) => processShow(row, progress.get(row.id), noUpNext)),
        );
        setRows((current) => applyRefreshPatches(current, refreshed));
        await pause(AIR_REFRESH_PAUSE_MS);
      }
    } finally {
      isRunning = false;
      setChecking(false);
    }
  };
}

/** Refreshes stale rows from the catalogue when the library first shows; true while it runs. */
export function useAirRefresh(rows: ShowRow[], setRows: SetRows): boolean {
  const [isChecking, setChecking] = useState(false);
  const [refreshStaleAirData] = useState(() => createAirRefresh(setRows, setChecking));
  const refreshShownRows = useEffectEvent(() => refreshStaleAirData(rows));

  const hasRows = rows.length > 0;
  useEffect(() => {
    if (!hasRows) return;
    return scheduleAfterUi(() => refreshShownRows(), { androidDelayMs: 0 });
  }, [hasRows]);

  return isChecking;
}
