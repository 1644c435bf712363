import { act, renderHook } from '@testing-library/react-native';
import type { LayoutChangeEvent } from 'react-native';

import { usePageScroll } from './usePageScroll';

test('scrolls to a section that a slow device lays out late, once', () => {
  jest.useFakeTimers();
  const page = renderHook(usePageScroll).result.current;
  const scrollTo = jest.fn();
  Object.assign(page.scrollRef, { current: { scrollTo } });
  const layOut = () =>
    page.remember('reviews')({ nativeEvent: { layout: { y: 812 } } } as LayoutChangeEvent);

  page.scrollTo('reviews');
  act(() => jest.advanceTimersByTime(1000));
  expect(scrollTo).not.toHaveBeenCalled();
  layOut();
  layOut();
  expect(scrollTo.mock.calls).toEqual([[{ y: 800, animated: true }]]);
});
