import { act, renderHook } from '@testing-library/react-native';

import { expectWarning } from '@backend/testing/warnings';

import { usePagedPool } from './usePagedPool';

test('after an exhausted list, a failed first page is offered again from page 0', async () => {
  const fetchPage = jest.fn(async (page: number) => (page ? ['b', 'c'] : ['a', 'b']));
  const { result, rerender } = renderHook(
    (tab: string) => usePagedPool(fetchPage, { tab, query: '', keyOf: String }),
    { initialProps: 'movie' },
  );
  await act(async () => {});
  await act(() => result.current.loadMore());
  await act(() => result.current.showSimilar('a', Promise.resolve(['c', 'x'])));
  await act(() => result.current.loadMore());
  expect(result.current).toMatchObject({ pool: ['a', 'x', 'b', 'c'], exhausted: true });

  expectWarning('[TasteWizard] loading the grid failed: offline');
  fetchPage.mockRejectedValueOnce(new Error('offline'));
  await act(async () => rerender('tv'));
  expect(result.current).toMatchObject({ pool: [], exhausted: false, loading: false });
  await act(() => result.current.loadMore());
  expect(fetchPage).toHaveBeenLastCalledWith(0);
  expect(result.current).toMatchObject({ pool: ['a', 'b'], exhausted: false });
});
