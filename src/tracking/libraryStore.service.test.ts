import { supabase } from '@/core/backend/supabase';
import { bumpEpoch, invalidateAll } from '@/core/loading/epochs';
import { addToLibrary, signInApp } from '@backend/testing/appMember';
import { PASSWORD } from '@backend/testing/client';
import {
  loseResponses,
  badRequest,
  createGate,
  interceptRequests,
} from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { onLibraryChange } from './libraryChanges';
import type { LibraryPatch } from './libraryRow';
import { libraryFilms, librarySeries } from './libraryStore';
import { addLibraryRow, addLibraryRows, removeLibraryRow, updateLibraryRow } from './libraryWrites';
import { changeProgress, writeIfUnchanged } from './progressWrites';

const MINUTE = 60_000;
let userId: string;

const load = () => librarySeries.load(MINUTE);
const titles = async () => (await load()).rows.map((row) => row.title);
/** Goes past the store, so only a full read finds it. */
const addOnAnotherDevice = (title: string) => addToLibrary(userId, { title });

beforeEach(async () => {
  userId = await signInApp();
});
afterEach(() => {
  jest.restoreAllMocks();
});

test("this device's writes show without a request", async () => {
  const untouched = await addToLibrary(userId, { title: 'Untouched' });
  const ticked = await addToLibrary(userId, { title: 'Ticked' });
  const repaired = await addToLibrary(userId, { title: 'Repaired' });
  const removed = await addToLibrary(userId, { title: 'Removed' });
  const before = await load();
  await libraryFilms.load(MINUTE);

  await addOnAnotherDevice('Elsewhere');
  await changeProgress(ticked.id, () => ({ watched_count: 1 }));
  const repair = {
    network: 'One',
    next_air_date: '2030-01-02',
    next_air_stamp: '2030-01-02T01:00Z',
  };
  await writeIfUnchanged(repaired, repair, { bump: false });
  await removeLibraryRow(removed.id);
  await addLibraryRow({ user_id: userId, tmdb_id: 900, media_type: 'tv', title: 'Added' });
  await addLibraryRow({ user_id: userId, tmdb_id: 900, media_type: 'movie', title: 'Film' });

  const requests = jest.spyOn(globalThis, 'fetch');
  const [after, again] = await Promise.all([load(), load()]);
  expect(requests).not.toHaveBeenCalled();
  expect(after.rows).toMatchObject([
    { title: 'Added' },
    { title: 'Repaired', network: 'One' },
    { title: 'Ticked', watched_count: 1 },
    { id: untouched.id },
  ]);
  expect(after.rows.at(-1)).toBe(before.rows.at(-1));
  expect(after.readAt).toBe(before.readAt);
  expect(again.rows).toBe(after.rows);
  expect((await libraryFilms.load(MINUTE)).rows).toMatchObject([{ title: 'Film' }]);

  const known = [...after.rows, ...(await libraryFilms.load(MINUTE)).rows];
  librarySeries.invalidate();
  libraryFilms.invalidate();
  const read = [...(await load()).rows, ...(await libraryFilms.load(MINUTE)).rows];
  expect(read.filter(({ title }) => title !== 'Elsewhere')).toEqual(known);
});

test('a write whose response comes late does not undo a newer one', async () => {
  const { id } = await addToLibrary(userId, { title: 'Old' });
  await load();
  const published: (string | null)[] = [];
  const unsubscribe = onLibraryChange(({ written = [] }) =>
    published.push(...written.map((row) => row.title)),
  );
  delayNextResponse(() => updateLibraryRow(id, { title: 'Newer' }));
  await updateLibraryRow(id, { title: 'New' });
  expect(await titles()).toEqual(['Newer']);

  // A screen may have loaded in between.
  delayNextResponse(() => updateLibraryRow(id, { title: 'Newest' }).then(load));
  await updateLibraryRow(id, { title: 'Newer still' });
  expect(await titles()).toEqual(['Newest']);

  delayNextResponse(() => removeLibraryRow(id).then(load));
  await updateLibraryRow(id, { title: 'Removed' });
  expect(await titles()).toEqual([]);
  unsubscribe();
  expect(published).toEqual(['Newer', 'Newest']);
});

test.each<[string, (id: string) => unknown]>([
  ['pull to refresh', () => librarySeries.invalidate()],
  [
    'a bump, even if a write follows',
    (id) => {
      bumpEpoch('watchlist');
      return updateLibraryRow(id, { is_favorite: true });
    },
  ],
  [
    'a failed read',
    async () => {
      bumpEpoch('watchlist');
      expectWarning('[progress] watchlist load failed: refused');
      const restore = interceptRequests('GET', 'watchlist', badRequest);
      expect(await load()).toMatchObject({ cutShort: true });
      restore();
    },
  ],
])('the changes of other devices are read after %s', async (_cause, cause) => {
  const { id } = await addToLibrary(userId, { title: 'First' });
  await load();
  await addOnAnotherDevice('Elsewhere');
  await cause(id);
  expect(await titles()).toEqual(['Elsewhere', 'First']);
});

test('after the time to live, changes of other devices are read by themselves', async () => {
  const start = Date.now();
  const library = () => supabase.from('watchlist');
  await addToLibrary(userId, { title: 'Untouched' });
  const changed = await addToLibrary(userId, { title: 'Old' });
  const removed = await addToLibrary(userId, { title: 'Removed' });
  const before = await load();
  await libraryFilms.load(MINUTE);
  const requests = jest.spyOn(globalThis, 'fetch');
  const fullReads = () => requests.mock.calls.filter(([url]) => `${url}`.includes('offset=0'));

  jest.spyOn(Date, 'now').mockReturnValue(start + 2 * MINUTE);
  await library().update({ title: 'New' }).eq('id', changed.id).throwOnError();
  await addOnAnotherDevice('Added');
  bumpEpoch('watchlist');
  invalidateAll();
  expect(await titles()).toEqual(['Added', 'Removed', 'New', 'Untouched']);
  expect(fullReads()).toHaveLength(0);
  expect((await load()).readAt).toBeGreaterThan(before.readAt);

  jest.spyOn(Date, 'now').mockReturnValue(start + 4 * MINUTE);
  expectWarning('[progress] watchlist load failed: refused');
  requests.mockImplementationOnce(badRequest);
  expect(await load()).toMatchObject({ cutShort: true });
  await library().update({ title: 'Newer' }).eq('id', changed.id).throwOnError();
  expect(await titles()).toEqual(['Added', 'Removed', 'Newer', 'Untouched']);
  expect(fullReads()).toHaveLength(0);

  jest.spyOn(Date, 'now').mockReturnValue(start + 6 * MINUTE);
  await library().delete().eq('id', removed.id).throwOnError();
  // The number of rows stays the same.
  await addOnAnotherDevice('Instead');
  expect(await titles()).toEqual(['Instead', 'Added', 'Newer', 'Untouched']);
  expect(fullReads()).toHaveLength(1);
});

test('series and films share each check for changes, also when only one of them has loaded', async () => {
  const film = await addToLibrary(userId, { media_type: 'movie', title: 'Old' });
  await Promise.all([load(), libraryFilms.load(MINUTE)]);
  await supabase.from('watchlist').update({ title: 'New' }).eq('id', film.id).throwOnError();

  const read_at = film.changed_at;
  const series = { media_type: 'tv', read_at, total: 0, changed_ids: [] };
  const answer = jest.fn(async (changed_ids: string[]) =>
    Response.json([series, { media_type: 'movie', read_at, total: 1, changed_ids }]),
  );
  let restore = interceptRequests('POST', 'get_library_changes', () => answer([film.id]));
  await librarySeries.load(0);
  restore();
  restore = interceptRequests('POST', 'get_library_changes', () => answer([]));
  const [, films] = await Promise.all([librarySeries.load(0), libraryFilms.load(0)]);
  restore();
  expect(films.rows).toMatchObject([{ title: 'New' }]);
  expect(answer).toHaveBeenCalledTimes(2);
});

test('a check that was already under way does not count for a change after it', async () => {
  const film = await addToLibrary(userId, { media_type: 'movie', title: 'Old' });
  await Promise.all([load(), libraryFilms.load(MINUTE)]);
  const { opened, open } = createGate();
  const found: string[][] = [[], [film.id]];
  const restore = interceptRequests('POST', 'get_library_changes', async () => {
    const changed_ids = found.shift();
    await opened;
    const answer = { read_at: film.changed_at, changed_ids };
    return Response.json([
      { ...answer, media_type: 'tv', total: 0, changed_ids: [] },
      { ...answer, media_type: 'movie', total: 1 },
    ]);
  });
  const series = librarySeries.load(0);
  await supabase.from('watchlist').update({ title: 'New' }).eq('id', film.id).throwOnError();
  bumpEpoch('watchlist');
  const films = libraryFilms.load(MINUTE);
  open();
  await series;
  expect((await films).rows).toMatchObject([{ title: 'New' }]);
  restore();
});

test('only a write that changes a row makes it news to other devices', async () => {
  const { id, changed_at: addedAt } = await addToLibrary(userId, { title: 'Same' });
  const write = async (patch: LibraryPatch) =>
    (await updateLibraryRow(id, patch, { bump: false })).changed_at;
  expect(await write({ title: 'Same', changed_at: '2040-01-01' })).toBe(addedAt);
  const changedAt = await write({ title: 'Other' });
  expect(changedAt > addedAt).toBe(true);

  // The check looks back by two minutes.
  const changesSince = async (time: string) => {
    const p_since = new Date(Date.parse(time) + 2 * MINUTE).toISOString();
    return (await supabase.rpc('get_library_changes', { p_since }).throwOnError()).data;
  };
  expect(await changesSince(addedAt)).toMatchObject([
    { media_type: 'tv', total: 1, changed_ids: [id] },
    { media_type: 'movie', total: 0, changed_ids: [] },
  ]);
  const afterwards = new Date(Date.parse(changedAt) + 1).toISOString();
  expect(await changesSince(afterwards)).toMatchObject([{ changed_ids: [] }, {}]);
});

test('writes whose responses were lost show at the next load', async () => {
  const { id } = await addToLibrary(userId, { title: 'Old' });
  await load();

  let restore = loseResponses('PATCH', 'watchlist');
  await expect(updateLibraryRow(id, { title: 'New' })).rejects.toBeDefined();
  restore();
  expect(await titles()).toEqual(['New']);

  restore = loseResponses('POST', 'watchlist');
  const added = addLibraryRows([
    { user_id: userId, tmdb_id: 900, media_type: 'tv', title: 'Added' },
  ]);
  await expect(added).rejects.toBeDefined();
  restore();
  expect(await titles()).toEqual(['Added', 'New']);
});

/** Runs `meanwhile` after the backend has answered the next request and before the app sees that. */
function delayNextResponse(meanwhile: () => Promise<unknown>) {
  const send = globalThis.fetch;
  jest.spyOn(globalThis, 'fetch').mockImplementationOnce(async (address, options) => {
    const response = await send(address, options);
    await meanwhile();
    return response;
  });
}

test('a slow read does not bring back a row that was removed meanwhile', async () => {
  const { id } = await addToLibrary(userId);
  delayNextResponse(() => removeLibraryRow(id));
  expect(await titles()).toEqual([]);
});

test('a title that another device removed shows once when it is added again', async () => {
  const { id } = await addToLibrary(userId, { tmdb_id: 900, title: 'Old' });
  await load();
  await supabase.from('watchlist').delete().eq('id', id).throwOnError();
  await addLibraryRow({ user_id: userId, tmdb_id: 900, media_type: 'tv', title: 'New' });
  expect(await titles()).toEqual(['New']);
});

test("the next user gets neither the cached rows nor a late response of the last user's", async () => {
  await addToLibrary(userId);
  await load();
  userId = await signInApp();
  expect(await titles()).toEqual([]);

  await addToLibrary(userId);
  librarySeries.invalidate();
  delayNextResponse(signInApp);
  expect(await titles()).toEqual([]);
  expect(await load()).toMatchObject({ rows: [], cutShort: false });
});

test('a write that outlives its account hides no later write from the member who returns', async () => {
  const { id } = await addToLibrary(userId);
  const { data } = await supabase.auth.getUser();
  await signInApp();
  await expect(changeProgress(id, () => ({ watched_count: 1 }))).rejects.toBeDefined();
  await supabase.auth.signInWithPassword({ email: data.user!.email!, password: PASSWORD });
  await load();
  await changeProgress(id, () => ({ watched_count: 2 }));
  expect((await load()).rows).toMatchObject([{ watched_count: 2 }]);
});

test('loads that waited behind a failed read fail with it, and the next one tries again', async () => {
  expectWarning('[progress] watchlist load failed: refused');
  await addToLibrary(userId);
  const refuse = jest.fn(badRequest);
  const restore = interceptRequests('GET', 'watchlist', refuse);
  const waiting = await Promise.all([librarySeries.load(0), librarySeries.load(0)]);
  restore();
  expect(waiting).toMatchObject([{ cutShort: true }, { cutShort: true }]);
  expect(refuse).toHaveBeenCalledTimes(1);
  expect(await librarySeries.load(0)).toMatchObject({ rows: [{}], cutShort: false });
});
