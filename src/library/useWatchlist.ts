import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useRef, useState } from 'react';

import { errorMessage } from '@/core/errorMessage';
import { useGatedLoad } from '@/core/useGatedLoad';
import { prepareContinueRows } from '@/tracking/continue/prepareContinueRows';
import { fetchAllWatchlistTv } from '@/tracking/fetchWatchlist';

import { attachGenreIdsFromRatingsCache } from './classifyRows';
import { commitWatchlist, replaceRows } from './mergeRows';
import type { ShowRow } from './showCategories';

const LIBRARY_GATE_TTL_MS = 60_000;

/** Puts idle rows to rest on the backend and resolves with those that this changed. */
async function parkIdleRows(rows: ShowRow[]): Promise<ShowRow[]> {
  try {
    // The repair changes rows in place, and these are on screen.
    const prepared = await prepareContinueRows(
      rows.map((row) => ({ ...row })),
      { heal: false },
    );
    return prepared.filter((row, index) => row.revision !== rows[index]?.revision);
  } catch (error) {
    console.warn('[Watchlist] continue prepare failed:', errorMessage(error));
    return [];
  }
}

/** The member's series: read when the screen gains focus and they may have changed. */
export function useWatchlist() {
  const [rows, setRows] = useState<ShowRow[]>([]);
  const [isLoading, setLoading] = useState(true);
  const [hasFailed, setFailed] = useState(false);
  /** The time that the lists go by; it moves with every focus and read. */
  const [now, setNow] = useState(() => new Date());
  const gate = useGatedLoad({ ttlMs: LIBRARY_GATE_TTL_MS, domains: ['watchlist'] });
  const latestLoad = useRef(0);

  const loadLibraryRows = useCallback(
    ({ silent = false } = {}) => {
      latestLoad.current += 1;
      const number = latestLoad.current;
      const isLatest = () => latestLoad.current === number;

      async function read() {
        if (silent && !gate.shouldFetch()) return;
        if (!silent) setLoading(true);
        const fetched = await fetchAllWatchlistTv();
        if (!isLatest()) return;
        const classified = await attachGenreIdsFromRatingsCache<ShowRow>(fetched);
        if (!isLatest()) return;
        const cutShort = fetched.cutShort === true;
        setRows((held) => commitWatchlist(held, classified, cutShort));
        setNow(new Date());
        setFailed(cutShort);
        if (!cutShort) gate.markSynced();
        void parkIdleRows(classified).then((parked) => {
          if (parked.length && isLatest()) setRows((held) => replaceRows(held, parked));
        });
      }

      read()
        .catch((error) => {
          if (!isLatest()) return;
          console.warn('[Watchlist] load failed:', errorMessage(error));
          setFailed(true);
        })
        .finally(() => {
          // Also when there was nothing to read: the indicator of a load cut off would spin for good.
          if (isLatest()) setLoading(false);
        });
    },
    [gate],
  );

  useFocusEffect(
    useCallback(() => {
      setNow(new Date());
      loadLibraryRows({ silent: !gate.isFirstLoad() });
      return () => {
        latestLoad.current += 1;
      };
    }, [loadLibraryRows, gate]),
  );

  return { rows, setRows, isLoading, hasFailed, now, reload: () => loadLibraryRows() };
}

export type Watchlist = ReturnType<typeof useWatchlist>;
