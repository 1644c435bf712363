/*
 * Drives the latch on fake time, as it measures the pauses between scroll events with
 * `Date.now()`.
 */
import { renderHook } from '@testing-library/react-native';

import { usePagingLatch } from './usePagingLatch';

test('one page loads per scroll; an end that was turned away loads when the next begins', () => {
  jest.useFakeTimers();
  const loadMore = jest.fn();
  let loadMoreError: string | null = null;
  const { result, rerender } = renderHook(() =>
    usePagingLatch({ hasMore: true, isLoading: false, loadMoreError, loadMore }),
  );
  const scrollAfter = (pauseMs: number) => {
    jest.advanceTimersByTime(pauseMs);
    result.current.onScroll();
  };
  for (let end = 0; end < 3; end += 1) {
    // 16 ms is below the pause of 150 that opens the latch, so the second and third end are turned
    // away.
    scrollAfter(16);
    result.current.onEndReached();
  }
  expect(loadMore).toHaveBeenCalledTimes(1);
  // This pause opens the latch and loads the remembered end; the next finds nothing pending.
  scrollAfter(500);
  scrollAfter(500);
  expect(loadMore).toHaveBeenCalledTimes(2);

  // The list offers to retry a failed page.
  loadMoreError = 'No connection';
  rerender({});
  // The latch is open again here, so only the error holds the load back.
  scrollAfter(500);
  result.current.onEndReached();
  expect(loadMore).toHaveBeenCalledTimes(2);
  jest.useRealTimers();
});
