import { act, renderHook, waitFor } from '@testing-library/react-native';

import { removeLibraryRow, updateLibraryRow } from '@/tracking/libraryWrites';
import { changeProgress } from '@/tracking/progressWrites';
import { addToLibrary, signInApp } from '@backend/testing/appMember';
import { serviceClient } from '@backend/testing/client';
import { refocus } from '@backend/testing/focusOnMount';

import { useWatchlist } from './useWatchlist';

jest.mock('@/tracking/refresh/processShow');

jest.mock('@react-navigation/native', () => jest.requireActual('@backend/testing/focusOnMount'));

const TMDB_ID = 770_001;

/** A mounted library of two series, once the genre ids of the newer one have arrived. */
async function renderLibrary() {
  const userId = await signInApp();
  const other = await addToLibrary(userId);
  const row = await addToLibrary(userId, { tmdb_id: TMDB_ID });
  await serviceClient()
    .from('ratings_cache')
    .upsert({ tmdb_id: TMDB_ID, media_type: 'tv', genre_ids: [16] })
    .throwOnError();
  const { result } = renderHook(useWatchlist);
  await waitFor(() => expect(result.current.rows[0]?.genre_ids).toEqual([16]));
  return { result, userId, row, other };
}

afterEach(() => {
  jest.restoreAllMocks();
});

test('a write that ends while the list is showing is merged without a load', async () => {
  const { result, row, other } = await renderLibrary();
  const requests = jest.spyOn(globalThis, 'fetch');
  await act(async () => {
    await changeProgress(row.id, () => ({ watched_count: 2 }));
    await removeLibraryRow(other.id);
  });
  expect(result.current.rows).toMatchObject([{ id: row.id, watched_count: 2, genre_ids: [16] }]);
  expect(requests).toHaveBeenCalledTimes(3);
});

test('a reload after a write makes no request and does not restart the time to live', async () => {
  const { result, userId, row } = await renderLibrary();
  const loadedAt = Date.now();
  await addToLibrary(userId, { title: 'From another device' });
  await updateLibraryRow(row.id, { network: 'One' }, { isRepair: true });

  const requests = jest.spyOn(globalThis, 'fetch');
  const clock = jest.spyOn(Date, 'now').mockImplementation(() => loadedAt + 30_000);
  act(refocus);
  await waitFor(() => expect(result.current.rows[0]).toMatchObject({ network: 'One' }));
  expect(result.current.rows).toMatchObject([{ genre_ids: [16] }, {}]);
  expect(requests).not.toHaveBeenCalled();

  clock.mockImplementation(() => loadedAt + 60_000);
  act(refocus);
  await waitFor(() => expect(result.current.rows).toHaveLength(3));
});
