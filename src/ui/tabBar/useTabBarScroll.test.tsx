import { renderHook } from '@testing-library/react-native';

import { TabBarScrollProvider, useTabBarScrollContext } from './TabBarScrollProvider';
import { useTabBarScroll } from './useTabBarScroll';

test('a page that leaves gives its tab back to the screen below', () => {
  const [first, page] = [{ scrollTo: jest.fn() }, { scrollTo: jest.fn() }];
  const { result } = renderHook(
    () => ({
      first: useTabBarScroll('Profile').ref,
      page: useTabBarScroll('Profile').ref,
      scrollToTop: useTabBarScrollContext()!.scrollToTop,
    }),
    { wrapper: TabBarScrollProvider },
  );
  result.current.first(first);
  result.current.page(page);
  result.current.scrollToTop('Profile');
  result.current.page(null);
  result.current.scrollToTop('Profile');
  expect([page.scrollTo.mock.calls.length, first.scrollTo.mock.calls.length]).toEqual([1, 1]);
});
