import { act, renderHook, waitFor } from '@testing-library/react-native';

import { getEpochs } from '@/core/loading/epochs';
import { showDialog } from '@/platform/dialog';
import { getGroupDetailCache, invalidateGroupDetailCache } from '@/together/service/caches';
import { createGroup } from '@/together/service/groups';
import { setItemProgress } from '@/together/service/itemProgress';
import { addGroupItem, setCurrentlyWatching } from '@/together/service/items';
import { signInApp } from '@backend/testing/appMember';
import { badRequest, interceptRequests } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { markInLibrary } from './groupFeedback';
import { useGroupPage } from './useGroupPage';
import { useItemMoves } from './useItemMoves';

jest.mock('@/platform/dialog');
jest.mock('@react-navigation/native', () => jest.requireActual('@backend/testing/focusOnMount'));

const PATIENCE = { timeout: 20_000 };

/** An open group page with a current film, which the viewer has watched, and one pick. */
async function openGroup() {
  await signInApp();
  const { id } = await createGroup({ name: 'Night owls' });
  const current = await addGroupItem(id, { tmdbId: 5, title: 'Ferry' });
  const pick = await addGroupItem(id, { tmdbId: 6, title: 'Motel' });
  await setCurrentlyWatching(id, current.id);
  await setItemProgress(id, current.id, { watched: true });
  const view = renderHook(
    (groupId: string) => {
      const { page } = useGroupPage(groupId);
      return { page, moves: useItemMoves(page!) };
    },
    { initialProps: id },
  );
  await waitFor(() => expect(view.result.current.page?.watchedCount).toBe(1), PATIENCE);
  return { ...view, current, pick };
}

afterEach(() => {
  jest.restoreAllMocks();
});

test('a page that is pointed at another group shows nothing of the first', async () => {
  const { result, rerender } = await openGroup();
  const other = await createGroup({ name: 'Early birds' });
  rerender(other.id);
  expect(result.current.page).toBeNull();
  await waitFor(() => expect(result.current.page?.group.id).toBe(other.id), PATIENCE);
});

test("a failed Start Watching puts the members' progress back with the titles", async () => {
  const { result, current, pick } = await openGroup();
  result.current.moves.onPickAction(pick);
  const [start] = jest.mocked(showDialog).mock.lastCall![2]!;
  expectWarning('group action (error) failed: refused', 'group load failed: refused');
  jest.spyOn(globalThis, 'fetch').mockImplementation(badRequest);
  act(() => start!.onPress!());
  expect(result.current.page).toMatchObject({ currentItem: { id: pick.id }, watchedCount: 0 });
  await waitFor(() => expect(result.current.page?.currentItem?.id).toBe(current.id), PATIENCE);
  expect(result.current.page?.watchedCount).toBe(1);
});

test('the page follows writes, and never takes a failed read for an answer', async () => {
  const { result, unmount, pick } = await openGroup();
  expectWarning('group load failed: membership refused');
  interceptRequests('GET', '/profiles?select=is_admin', badRequest);
  await act(() => setCurrentlyWatching(pick.group_id, pick.id));
  await waitFor(() => expect(result.current.page?.currentItem?.id).toBe(pick.id), PATIENCE);
  expect(result.current.page).toMatchObject({ isOwner: true, watchedCount: 0 });

  unmount();
  invalidateGroupDetailCache();
  expectWarning('group load failed: membership refused');
  const first = renderHook(() => useGroupPage(pick.group_id)).result;
  await waitFor(() => expect(first.current.page?.missingParts).toEqual(['membership']), PATIENCE);
  expect(first.current.page).toMatchObject({ isOwner: false, currentItem: { id: pick.id } });
  expect(getGroupDetailCache(pick.group_id)).toBeNull();
});

test('a film marked in the group makes the library reload', async () => {
  const { current } = await openGroup();
  const before = getEpochs(['watchlist']);
  await markInLibrary(current);
  expect(getEpochs(['watchlist'])).not.toEqual(before);
});
