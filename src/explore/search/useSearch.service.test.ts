import { act, renderHook, waitFor } from '@testing-library/react-native';

import { unwrap } from '@/core/backend/result';
import { createList, updateList } from '@/lists/service/listService';
import { signInApp } from '@backend/testing/appMember';
import { badRequest, interceptRequests } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { useSearch } from './useSearch';

jest.mock('@react-navigation/native', () => jest.requireActual('@backend/testing/focusOnMount'));

test('results follow a renamed list, and keep what cannot be read', async () => {
  await signInApp();
  const { id } = unwrap(await createList({ title: 'Quiet evenings', isPublic: false }));
  const { result } = renderHook(() => useSearch());
  act(() => result.current.setQuery('quiet'));
  const shows = (title: string) =>
    waitFor(() => expect(result.current.results.userLists?.items).toMatchObject([{ title }]));
  await shows('Quiet evenings');

  expectWarning('[Explore] search failed: users refused');
  const restore = interceptRequests(
    'GET',
    '/profiles?select=id%2Cusername%2Cdisplay_name%2Cavatar',
    badRequest,
  );
  const { users } = result.current.results;
  await act(async () => void unwrap(await updateList(id, { title: 'Quiet nights' })));
  await shows('Quiet nights').finally(restore);
  expect(result.current).toMatchObject({ isIncomplete: false, results: { users } });
});

test('a search that failed does not pass for one without results', async () => {
  await signInApp();
  const { result } = renderHook(() => useSearch());
  expectWarning('[tmdb] proxy gateway responded 400', '[Explore] search failed: TMDB');
  const restore = interceptRequests('POST', '/tmdb-proxy', badRequest);
  act(() => result.current.setTab('movie'));
  act(() => result.current.setQuery('lantern street'));
  await waitFor(() => expect(result.current.isIncomplete).toBe(true)).finally(restore);
  await act(() => result.current.retry());
  expect(result.current).toMatchObject({ isIncomplete: false, results: { movies: { items: [] } } });
});
