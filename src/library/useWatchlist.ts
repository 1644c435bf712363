import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useRef, useState } from 'react';
import { AppState } from 'react-native';

import { logWarning } from '@/core/log';
import { useGatedLoad } from '@/core/useGatedLoad';
import { prepareContinueRows } from '@/tracking/continue/prepareContinueRows';
import { fetchAllWatchlistTv } from '@/tracking/fetchWatchlist';

import { attachGenreIdsFromRatingsCache } from './categories/classifyRows';
import { applyPatches, commitWatchlist, replaceRows, type RowPatches } from './mergeRows';
import type { ShowRow } from './showRow';

const LIBRARY_GATE_TTL_MS = 60_000;

/** The genre ids that the backend knows, for rows that lack them. */
async function findGenreIds(rows: ShowRow[]): Promise<RowPatches> {
  try {
    const classified = await attachGenreIdsFromRatingsCache(rows);
    const found = classified.filter((row, index) => row !== rows[index]);
    return Object.fromEntries(found.map(({ id, genre_ids }) => [id, { genre_ids }]));
  } catch (error) {
    logWarning('[Watchlist] load failed:', error);
    return {};
  }
}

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
    logWarning('[Watchlist] continue prepare failed:', error);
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
        const cutShort = fetched.cutShort === true;
        setRows((held) => commitWatchlist(held, fetched, cutShort));
        setNow(new Date());
        setFailed(cutShort);
        // Rows may be missing: the next focus makes up for it, however young the last whole load is.
        if (cutShort) gate.reset();
        else gate.markSynced();
        // The list shows without waiting for what completes it.
        void findGenreIds(fetched).then((patches) => {
          if (isLatest()) setRows((held) => applyPatches(held, patches));
        });
        void parkIdleRows(fetched).then((parked) => {
          if (isLatest()) setRows((held) => replaceRows(held, parked));
        });
      }

      read()
        .catch((error) => {
          if (!isLatest()) return;
          logWarning('[Watchlist] load failed:', error);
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
      const comeIntoView = () => {
        setNow(new Date());
        loadLibraryRows({ silent: !gate.isFirstLoad() });
      };
      comeIntoView();
      // A phone keeps the app for days, with this screen in front.
      const subscription = AppState.addEventListener('change', (state) => {
        if (state === 'active') comeIntoView();
      });
      return () => {
        subscription.remove();
        latestLoad.current += 1;
      };
    }, [loadLibraryRows, gate]),
  );

  return { rows, setRows, isLoading, hasFailed, now, reload: () => loadLibraryRows() };
}

export type Watchlist = ReturnType<typeof useWatchlist>;
