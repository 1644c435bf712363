/*
 * Runs the hook on fake time: it compares the current keys with an order that it adopts only 500
 * ms after the last change.
 */
import { act, renderHook } from '@testing-library/react-native';

import { useJustMoved } from './useJustMoved';

test('only the items that have taken the place of another count as moved, for a moment', () => {
  jest.useFakeTimers();
  const { result, rerender } = renderHook((keys: string[]) => useJustMoved(keys), {
    initialProps: ['a', 'b', 'c'],
  });
  const moved = (keys: string[]) => keys.filter((_, index) => result.current(index));
  const show = (keys: string[]) => {
    rerender(keys);
    return moved(keys);
  };
  expect(moved(['a', 'b', 'c'])).toEqual([]);
  // `new` lies where `b` was and `b` where `c` was; `c` is now at index 3, past the three known
  // keys.
  expect(show(['a', 'new', 'b', 'c'])).toEqual(['new', 'b']);
  act(() => jest.advanceTimersByTime(400));
  // Another change prolongs the moment, and a card that is back takes the taps meant for it.
  expect(show(['c', 'b', 'a'])).toEqual(['c', 'a']);
  act(() => jest.advanceTimersByTime(400));
  // The same keys give the same JSON string, so this rerender does not restart the timer.
  expect(show(['c', 'b', 'a'])).toEqual(['c', 'a']);
  act(() => jest.advanceTimersByTime(100));
  expect(show(['c', 'b', 'a'])).toEqual([]);
});
