import { getEpoch } from '@/core/loading/epochs';
import { addToLibrary, libraryRow, signInApp } from '@backend/testing/appMember';
import { badRequest, interceptRequests, loseResponses } from '@backend/testing/requests';

import { type LibraryChange, onLibraryChange } from './libraryChanges';
import {
  addLibraryRow,
  addLibraryRows,
  removeLibraryRow,
  updateLibraryRow,
  updateLibraryRows,
} from './libraryWrites';
import { changeProgress, writeIfUnchanged } from './progressWrites';

let userId: string;
let published: LibraryChange[];

const title = (tmdb_id: number) => ({ user_id: userId, tmdb_id, media_type: 'tv' as const });

onLibraryChange((change) => published.push(change));
beforeEach(async () => {
  userId = await signInApp();
  published = [];
});

test('adding a title again keeps its progress and reports the duplicate', async () => {
  const first = await addLibraryRow({ ...title(1), status: 'watching', watched_count: 3 });
  expect(first.duplicate).toBe(false);

  const epoch = getEpoch('watchlist');
  const again = await addLibraryRow({ ...title(1), status: 'planned' });
  expect(again).toEqual({ row: first.row, duplicate: true });
  expect(getEpoch('watchlist')).toBe(epoch);

  // Columns that only some entries name get their defaults in the others.
  const added = await addLibraryRows([title(1), { ...title(2), watched_count: 1 }, title(3)]);
  expect(added.map((row) => [row.tmdb_id, row.watched_count])).toEqual([
    [2, 1],
    [3, 0],
  ]);
});

test("the user's writes are published, repairs are not, and a writer can opt out of the bump", async () => {
  const row = await addToLibrary(userId);
  const epoch = getEpoch('watchlist');

  await writeIfUnchanged(row, { behind_count: 2 });
  await updateLibraryRow(row.id, { network: 'One' }, { isRepair: true, bump: false });
  expect(published).toEqual([]);
  expect(getEpoch('watchlist')).toBe(epoch + 1);

  await changeProgress(row.id, () => ({ watched_count: 1 }));
  const stored = await libraryRow(row.id);
  await removeLibraryRow(row.id);
  expect(published).toEqual([
    { written: [stored] },
    { removedIds: [row.id], removedTitles: [expect.anything()] },
  ]);
  expect(getEpoch('watchlist')).toBe(epoch + 3);
  await expect(updateLibraryRow(row.id, { status: 'dropped' })).rejects.toBeDefined();

  // As after a removal on another device.
  await expect(changeProgress(row.id, () => ({ watched_count: 2 }))).rejects.toBeDefined();
  expect(published.at(-1)).toEqual({ removedIds: [row.id] });
});

test('a removal fails only if the row is still there', async () => {
  const { id } = await addToLibrary(userId);
  let restore = interceptRequests('DELETE', '/watchlist', badRequest);
  await expect(removeLibraryRow(id).finally(restore)).rejects.toBeDefined();
  expect(published).toEqual([]);

  restore = loseResponses('DELETE', '/watchlist');
  await removeLibraryRow(id).finally(restore);
  expect(published).toMatchObject([{ removedIds: [id] }]);
});

test('a slow write is not published to the member who has signed in meanwhile', async () => {
  const row = await addToLibrary(userId);
  const send = globalThis.fetch;
  const slow = jest.spyOn(globalThis, 'fetch').mockImplementationOnce(async (address, options) => {
    const response = await send(address, options);
    await signInApp();
    return response;
  });
  await updateLibraryRow(row.id, { is_favorite: true });
  slow.mockRestore();
  expect(published.flatMap(({ written }) => written)).toEqual([]);
});

test('an import of many rows marks each of its requests and publishes nothing', async () => {
  const sent = jest.spyOn(globalThis, 'fetch');
  const entries = Array.from({ length: 250 }, (_, index) => ({
    ...title(index + 1),
    title: 'Imported',
    status: 'planned' as const,
  }));
  const added = await addLibraryRows(entries, { isImport: true });
  const ids = added.map((row) => row.id);
  await updateLibraryRows(ids, { status: 'watching' }, { isImport: true });

  const marks = sent.mock.calls.map(([, init]) => new Headers(init?.headers).get('x-import'));
  sent.mockRestore();
  expect(marks).toEqual(['1', '1', '1', '1']);
  expect(await libraryRow(ids.at(-1) ?? '')).toMatchObject({ status: 'watching' });
  expect(published).toEqual([]);
});
