import { useEffect, useRef } from 'react';

import { usePagedLoad } from '@/core/loading/usePagedLoad';

import { GRID_SIZE, insertAfter } from './catalogue';

const SEARCH_DELAY_MS = 350;

type Options<Entry> = {
  /** The list restarts when one of these two changes. */
  tab: string;
  query: string;
  keyOf: (entry: Entry) => string;
};

export type PagedPool<Entry> = ReturnType<typeof usePagedPool<Entry>>;

/** The entries of a wizard grid. The previous list stays on screen while a new one loads. */
export function usePagedPool<Entry>(
  fetchPage: (pageIndex: number) => Promise<Entry[]>,
  { tab, query, keyOf }: Options<Entry>,
) {
  const list = usePagedLoad<Entry>(
    async ({ page }) => {
      const entries = await fetchPage(page - 1);
      return page === 1 ? entries.slice(0, GRID_SIZE) : entries;
    },
    {
      tag: '[TasteWizard] loading the grid failed:',
      key: [tab, query],
      delayMs: query ? SEARCH_DELAY_MS : 0,
      idOf: keyOf,
      keepPrevious: true,
      endsWithoutNewItems: true,
    },
  );
  const latestList = useRef(list);
  useEffect(() => {
    latestList.current = list;
  });

  const firstPageFailed = list.error !== null;
  return {
    pool: firstPageFailed ? [] : list.items,
    loading: list.isLoading,
    loadingMore: list.isLoadingMore,
    exhausted: !firstPageFailed && !list.hasMore,
    loadMore: firstPageFailed ? list.reload : list.loadMore,
    /** Puts similar entries after the tapped one once they arrive; a failed lookup is ignored. */
    async showSimilar(tapped: Entry, lookup: Promise<Entry[]>) {
      const similar = await lookup.catch(() => []);
      latestList.current.setItems((pool) => {
        const index = pool.findIndex((entry) => keyOf(entry) === keyOf(tapped));
        return insertAfter(pool, index, similar, keyOf);
      });
    },
  };
}
