import { useRef } from 'react';

import type { PagedLoad } from '@/core/loading/usePagedLoad';

/** A browser reports no flings: there, a scroll event after this long a pause begins a new one. */
const SCROLL_PAUSE_MS = 150;

type Pages = Pick<PagedLoad<unknown>, 'hasMore' | 'isLoading' | 'loadMoreError' | 'loadMore'>;

/**
 * Props for a `List` with `pages` that load at most one page per fling. Without the latch, short
 * pages would load in a chain. A change of `resetKey` opens it too.
 */
export function usePagingLatch(pages: Pages, resetKey?: unknown) {
  const { hasMore, isLoading, loadMoreError, loadMore } = pages;
  const latch = useRef({ isClosed: false, isPending: false, scrolledAt: 0, resetKey });

  function onEndReached() {
    if (!hasMore || isLoading || loadMoreError !== null) return;
    const isClosed = latch.current.isClosed && latch.current.resetKey === resetKey;
    // A list reports each end only once, so one that is turned away has to be remembered.
    latch.current = { ...latch.current, isClosed: true, isPending: isClosed, resetKey };
    if (!isClosed) void loadMore();
  }

  function open() {
    latch.current.isClosed = false;
    if (latch.current.isPending) onEndReached();
  }

  function onScroll() {
    const pause = Date.now() - latch.current.scrolledAt;
    latch.current.scrolledAt = Date.now();
    if (pause > SCROLL_PAUSE_MS) open();
  }

  return { onEndReached, onEndReachedThreshold: 0.45, onMomentumScrollBegin: open, onScroll };
}
