import { act, renderHook, waitFor } from '@testing-library/react-native';

import { addToLibrary, signInApp } from '@backend/testing/appMember';
import { badRequest, holdResponses, interceptRequests } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { libraryFilms } from './libraryStore';
import { addLibraryRow, updateLibraryRow } from './libraryWrites';
import { useTrackedKeys } from './trackedTitles';

jest.mock('@react-navigation/native', () => ({
  ...jest.requireActual('@react-navigation/native'),
  ...jest.requireActual('@backend/testing/focusOnMount'),
}));

test('an added title is marked at once, also while the library is being read or cannot be', async () => {
  const user_id = await signInApp();
  const known = await addToLibrary(user_id, { tmdb_id: 1 });
  const add = (tmdb_id: number) =>
    act(async () => {
      await addLibraryRow({
        user_id,
        tmdb_id,
        media_type: 'tv',
        title: 'Added',
        status: 'planned',
      });
    });
  const { arrival, release } = holdResponses('GET', '/watchlist');
  const { result } = renderHook(useTrackedKeys);
  await arrival;
  await add(2);
  expect([...result.current]).toEqual(['tv:2']);
  release();
  await waitFor(() => expect([...result.current]).toEqual(['tv:2', 'tv:1']));

  // Else every list would render its rows again.
  const marks = result.current;
  await act(() => updateLibraryRow(known.id, { title: 'Other' }));
  expect(result.current).toBe(marks);

  expectWarning('[progress] watchlist load failed: refused');
  const restore = interceptRequests('POST', '/get_library_changes', badRequest);
  await act(() => libraryFilms.load(0));
  restore();
  await add(3);
  expect(result.current.has('tv:3')).toBe(true);

  await act(signInApp);
  expect(result.current.size).toBe(0);
});
