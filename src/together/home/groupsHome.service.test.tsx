import { act, renderHook, waitFor } from '@testing-library/react-native';

import { createGroup } from '@/together/service/groups';
import { addGroupItem, setCurrentlyWatching } from '@/together/service/items';
import { signInApp } from '@backend/testing/appMember';
import { badRequest, interceptRequests } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { useGroupsHome } from './useGroupsHome';

jest.mock('@react-navigation/native', () => ({
  ...jest.requireActual('@backend/testing/focusOnMount'),
  useNavigation: () => ({}),
}));

test("a group's card shows what the group watches, also after a read that failed", async () => {
  await signInApp();
  const { id } = await createGroup({ name: 'Night owls' });
  const { result, unmount } = renderHook(useGroupsHome);
  await waitFor(() =>
    expect(result.current.load.data.myGroups).toMatchObject([{ id, currentlyWatching: null }]),
  );
  const watched = [{ id, currentlyWatching: { title: 'Ferry' } }];
  const ferry = await addGroupItem(id, { tmdbId: 5, title: 'Ferry' });
  await act(() => setCurrentlyWatching(id, ferry.id));
  await waitFor(() => expect(result.current.load.data.myGroups).toMatchObject(watched));

  expectWarning('load failed: myGroups refused');
  const restore = interceptRequests('GET', '/group_items', badRequest);
  await act(() => result.current.load.refresh());
  expect(result.current.load.data.myGroups).toMatchObject(watched);
  restore();

  // Another account starts without a cache.
  await signInApp();
  unmount();
  expectWarning('load failed: myGroups refused');
  interceptRequests('GET', '/group_members', badRequest);
  const first = renderHook(useGroupsHome).result;
  await waitFor(() => expect(first.current.load.data.featured).toBeDefined());
  expect(first.current.load.data.myGroups).toBeUndefined();
});
