import { useRef } from 'react';

import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { logWarning } from '@/core/log';
import { MINUTE_MS } from '@/core/values/calendarDay';
import { prepareContinueRows } from '@/tracking/continue/prepareContinueRows';
import type { LibraryTvRow } from '@/tracking/libraryRow';
import { LIBRARY_GATE_TTL_MS, librarySeries, type LibrarySnapshot } from '@/tracking/libraryStore';
import { checkDueSeries } from '@/tracking/refresh/dueSeries';
import { useSeriesChecks } from '@/tracking/refresh/useSeriesChecks';
import { useLibraryChanges } from '@/tracking/useLibraryChanges';

import { attachGenreIdsFromRatingsCache } from './categories/classifyRows';
import {
  applyPatches,
  applyRefreshPatches,
  commitWatchlist,
  mergeChange,
  replaceRows,
  type RowPatches,
} from './mergeRows';
import type { ShowRow } from './showRow';

const NO_ROWS: ShowRow[] = [];

const currentMinute = () => Math.floor(Date.now() / MINUTE_MS);

/** The rows on screen, with optimistic ticks and genre ids, and the snapshot last merged into them. */
type Library = { rows: ShowRow[]; snapshot: LibrarySnapshot<LibraryTvRow> };

async function loadLibraryRows(): Promise<Library> {
  const snapshot = await librarySeries.load();
  return { rows: snapshot.rows, snapshot };
}

function mergeLoad(shown: Library, { snapshot }: Library): Library {
  return { rows: commitWatchlist(shown.rows, snapshot.rows, snapshot.cutShort), snapshot };
}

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

/** Parks idle rows on the backend and returns those that changed. */
async function parkIdleRows(): Promise<LibraryTvRow[]> {
  const rows = librarySeries.getRows();
  try {
    const prepared = await prepareContinueRows(rows, { heal: false });
    return prepared.filter((row, index) => row.revision !== rows[index]?.revision);
  } catch (error) {
    logWarning('[Watchlist] continue prepare failed:', error);
    return [];
  }
}

/** The user's series, reloaded on focus when they may have changed. */
export function useWatchlist() {
  // Segments and labels depend on the current time, which is read again at every focus and load. Whole
  // minutes keep the lists from being selected anew after each feedback prompt.
  const minute = useFocusLoad(currentMinute, { initial: currentMinute() });
  const lastSnapshot = useRef<Library['snapshot']>(undefined);
  const { data, error, isLoading, isRefreshing, refresh, setData } = useFocusLoad(loadLibraryRows, {
    tag: '[Watchlist] load failed:',
    gate: { ttlMs: LIBRARY_GATE_TTL_MS, domains: ['watchlist'], readAt: librarySeries.readAt },
    merge: mergeLoad,
    onLoad: (library) => {
      minute.setData(currentMinute());
      followUp(library);
    },
  });

  function setRows(change: (rows: ShowRow[]) => ShowRow[]): void {
    setData((shown) => {
      const rows = change(shown.rows);
      return rows === shown.rows ? shown : { ...shown, rows };
    });
  }

  /**
   * Background work after a load. Until the library has been compared with the backend again, only rows that this
   * device has added need any.
   */
  function followUp({ rows, snapshot }: Library): void {
    if (snapshot.cutShort) return;
    const isPartial = lastSnapshot.current?.readAt === snapshot.readAt;
    const before = new Set(isPartial ? lastSnapshot.current?.rows.map(({ id }) => id) : []);
    lastSnapshot.current = snapshot;

    const unchecked = rows.filter((row) => !before.has(row.id));
    void findGenreIds(unchecked).then((patches) => setRows((held) => applyPatches(held, patches)));
    if (isPartial) return;
    // One after the other: a check can't store the new schedule of a row that is parked meanwhile.
    void checkDueSeries()
      .then(parkIdleRows)
      .then((parked) => setRows((held) => replaceRows(held, parked)));
  }

  useLibraryChanges((change) => setRows((shown) => mergeChange(shown, change)));
  const seriesChecks = useSeriesChecks((refreshed) =>
    setRows((shown) => applyRefreshPatches(shown, refreshed)),
  );

  return {
    rows: data?.rows ?? NO_ROWS,
    setRows,
    now: new Date(minute.data * MINUTE_MS),
    isLoading: isLoading || isRefreshing,
    /** `isChecking`: air dates are being read again. */
    ...seriesChecks,
    hasFailed: error !== null || data?.snapshot.cutShort === true,
    /** Pull to refresh and retry: reads every row. */
    reload() {
      librarySeries.invalidate();
      void refresh();
    },
    /** Reads only what has changed, with the same indicator. */
    reloadChanged: () => void refresh(),
  };
}

export type Watchlist = ReturnType<typeof useWatchlist>;
