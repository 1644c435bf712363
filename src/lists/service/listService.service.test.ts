import { unwrap } from '@/core/backend/result';
import { supabase } from '@/core/backend/supabase';
import { getEpoch } from '@/core/loading/epochs';
import { signInApp } from '@backend/testing/appMember';
import { newMember, serviceClient } from '@backend/testing/client';
import {
  badRequest,
  holdResponses,
  interceptRequests,
  loseResponses,
  lostConnection,
} from '@backend/testing/requests';

import {
  addItem,
  createList,
  deleteList,
  followList,
  getList,
  getListItems,
  getLists,
  getMyListsWithFollowed,
  getPublicUserLists,
  removeItem,
  unfollowList,
  updateList,
} from './listService';
import type { ListFilter, ListSourceType } from './records';
import * as userLists from './userLists';

const film = (tmdbId: number, posterPath: string | null = `/${tmdbId}.jpg`) =>
  ({ tmdbId, mediaType: 'movie', title: `Film ${tmdbId}`, posterPath }) as const;

/** Another member's list of one title, with a name that no other test uses. */
async function listOfAnother(isPublic: boolean) {
  const { client, id: userId } = await newMember();
  const list = { user_id: userId, name: userId, is_public: isPublic };
  const { id } = (await client.from('lists').insert(list).select().single().throwOnError()).data;
  const added = client.from('list_items').insert({ list_id: id, tmdb_id: 1, media_type: 'tv' });
  const item = (await added.select().single().throwOnError()).data;
  const setPublic = (is_public: boolean) => client.from('lists').update({ is_public }).eq('id', id);
  return { id, name: list.name, userId, itemId: item.id, setPublic };
}

async function findList(sourceType: ListSourceType, query: string) {
  return unwrap(await getLists({ sourceType, query }))[0]!;
}

beforeEach(signInApp);

test('a list is created, filled, edited and deleted', async () => {
  expect(await createList({ title: '  ' })).toMatchObject({ code: 'LIST_TITLE_REQUIRED' });
  const { id } = unwrap(await createList({ title: ' Noir ', description: 'Dark' }));
  for (const item of [film(1), film(2, null), film(3), film(4), film(5)]) await addItem(id, item);
  expect(await addItem(id, film(1))).toMatchObject({ code: 'ITEM_ALREADY_IN_LIST' });
  expect(await addItem(id, film(0))).toMatchObject({ code: 'INVALID_ITEM' });
  expect(await updateList(id, {})).toMatchObject({ code: 'NOTHING_TO_UPDATE' });
  expect(unwrap(await updateList(id, { description: ' ' }))).toMatchObject({
    title: 'Noir',
    description: '',
    visibility: 'public',
    relation: 'owned',
    itemCount: 5,
    coverPosterPaths: ['/1.jpg', '/3.jpg', '/4.jpg'],
  });

  const [first] = unwrap(await getListItems(id));
  expect(await removeItem(first!.id)).toMatchObject({ success: true });
  expect(await removeItem(first!.id)).toMatchObject({ success: true });
  expect(unwrap(await getListItems(id)).map((item) => item.tmdbId)).toEqual([2, 3, 4, 5]);
  expect(await deleteList(id)).toMatchObject({ success: true });
  expect(await deleteList(id)).toMatchObject({ code: 'LIST_NOT_FOUND' });
});

test('finding a list gone makes the screens that show it reload, once', async () => {
  const { id, setPublic } = await listOfAnother(true);
  await followList(id);
  await setPublic(false);
  const epoch = getEpoch('lists');
  const rename = (listId: string) => updateList(listId, { title: 'Late' });
  for (const ask of [rename, getList, deleteList, followList]) {
    expect(await ask(id)).toMatchObject({ code: 'LIST_NOT_FOUND' });
    expect(getEpoch('lists')).toBe(epoch + 1);
  }
});

test.each([true, false])(
  'official lists are not counted as empty: lightweight %s',
  async (lightweight) => {
    const restore = interceptRequests('POST', '/rpc/get_list_summaries', badRequest);
    const result = await getLists({ sourceType: 'official', lightweight }).finally(restore);
    expect(result.success).toBe(false);
  },
);

test('a create whose response is lost succeeds, so nobody makes the list twice', async () => {
  const restore = loseResponses('POST', '/lists');
  const result = await createList({ title: 'Once' });
  restore();
  expect(unwrap(await getLists())).toEqual([expect.objectContaining({ id: result.data?.id })]);
});

test('a write that arrived succeeds although its response is lost; one that did not fails', async () => {
  const { id } = unwrap(await createList({ title: 'Short-lived' }));
  const item = unwrap(await addItem(id, film(1)));
  const theirs = await listOfAnother(true);
  const writes: [string, string, () => Promise<{ success: boolean }>][] = [
    ['POST', '/list_items', () => addItem(id, film(2))],
    ['DELETE', '/list_items', () => removeItem(item.id)],
    ['PATCH', '/lists', () => updateList(id, { title: 'Renamed' })],
    ['POST', '/list_follows', () => followList(theirs.id)],
    ['DELETE', '/list_follows', () => unfollowList(theirs.id)],
    ['DELETE', '/lists', () => deleteList(id)],
  ];
  for (const [method, path, write] of writes) {
    const epoch = getEpoch('lists');
    const unsent = await write().finally(interceptRequests(method, path, lostConnection));
    const arrived = await write().finally(loseResponses(method, path));
    expect([method, path, unsent.success, arrived.success]).toEqual([method, path, false, true]);
    // Screens reload either way.
    expect(getEpoch('lists')).toBe(epoch + 2);
  }
});

test('a list longer than one response comes back whole and in order', async () => {
  const { id } = unwrap(await createList({ title: 'Long', isPublic: false }));
  const ids = Array.from({ length: 2001 }, (_, index) => index + 1);
  const rows = ids.map((n) => ({
    list_id: id,
    tmdb_id: n,
    media_type: 'tv' as const,
    position: n,
  }));
  await supabase.from('list_items').insert(rows).throwOnError();
  expect(unwrap(await getListItems(id)).map((item) => item.tmdbId)).toEqual(ids);
});

test('an overview takes as many requests for many lists as for one', async () => {
  async function readOverview() {
    const requests = jest.spyOn(globalThis, 'fetch');
    const lists = unwrap(await getLists());
    const count = requests.mock.calls.length;
    requests.mockRestore();
    return { count, sizes: lists.map((list) => [list.title, list.itemCount]).sort() };
  }
  await createList({ title: 'Empty', isPublic: false });
  const { count } = await readOverview();
  for (const size of [1, 2]) {
    const { id } = unwrap(await createList({ title: `Of ${size}`, isPublic: false }));
    for (let tmdbId = 1; tmdbId <= size; tmdbId += 1) await addItem(id, film(tmdbId));
  }
  expect(await readOverview()).toEqual({
    count,
    sizes: [
      ['Empty', 0],
      ['Of 1', 1],
      ['Of 2', 2],
    ],
  });
});

test('a private list is invisible to other members by every route', async () => {
  const { id, name, userId } = await listOfAnother(false);
  expect(await getList(id)).toMatchObject({ code: 'LIST_NOT_FOUND' });
  expect(await followList(id)).toMatchObject({ code: 'LIST_NOT_FOUND' });
  expect(unwrap(await getListItems(id))).toEqual([]);
  expect(unwrap(await getLists({ ownerId: userId }))).toEqual([]);
  expect((await supabase.rpc('get_list_summaries', { p_list_ids: [id] })).data).toEqual([]);
  expect(unwrap(await getPublicUserLists({ query: name })).items).toEqual([]);
});

test("refused writes to another member's list fail", async () => {
  const { id, itemId } = await listOfAnother(true);
  expect(await removeItem(itemId)).toMatchObject({ code: 'UNKNOWN' });
  const epoch = getEpoch('lists');
  expect(await addItem(id, film(2))).toMatchObject({ code: 'UNKNOWN' });
  expect(await updateList(id, { title: 'Mine' })).toMatchObject({ code: 'UNKNOWN' });
  expect(await deleteList(id)).toMatchObject({ code: 'LIST_DELETE_FAILED' });
  expect(getEpoch('lists')).toBe(epoch);
});

test('a follow counts once and survives while the list is private', async () => {
  const { id, name, setPublic } = await listOfAnother(true);
  const followedIds = async () =>
    unwrap(await getMyListsWithFollowed()).followed.map((list) => list.id);
  const epoch = getEpoch('lists');
  const reads = holdResponses('GET', '/list_follows');
  const overtaken = getList(id);
  await reads.arrival;
  await followList(id);
  reads.release();
  expect(unwrap(await overtaken).isFollowed).toBe(true);
  expect(unwrap(await followList(id)).relation).toBe('followed');
  expect(getEpoch('lists')).toBe(epoch + 1);
  expect(unwrap(await getList(id)).isFollowed).toBe(true);
  expect(unwrap(await getPublicUserLists({ query: name, limit: 1 }))).toMatchObject({
    items: [{ isFollowed: true, followerCount: 1, itemCount: 1 }],
    hasMore: false,
  });

  await setPublic(false);
  expect(await followedIds()).toEqual([]);
  await setPublic(true);
  expect(await followedIds()).toEqual([id]);
  await setPublic(false);
  expect(await unfollowList(id)).toEqual({ success: true, data: null });
  expect(await followList(unwrap(await createList({ title: 'Own' })).id)).toMatchObject({
    code: 'LIST_FOLLOW_OWN',
  });
});

test('other members are left out, and followed lists are searched page by page', async () => {
  const userId = await signInApp();
  const theirs = [await listOfAnother(true), await listOfAnother(true), await listOfAnother(true)];
  for (const { id } of theirs) await followList(id);
  const [oldest, hidden, newest] = theirs;
  await hidden!.setPublic(false);
  const followed = async (filter: ListFilter) =>
    (await userLists.getFollowedLists(userId, filter)).map((list) => list.title);
  expect(await followed({ limit: 2 })).toEqual([newest!.name]);
  expect(await followed({ limit: 2, offset: 2 })).toEqual([oldest!.name]);
  expect(await followed({ query: oldest!.name })).toEqual([oldest!.name]);

  const found = async (excludeUserId?: string) => {
    const filter = { query: newest!.name, limit: 5, excludeUserId };
    return (await userLists.getPublicLists(filter, userId)).map((list) => list.id);
  };
  expect([await found(), await found(userId)]).toEqual([[newest!.id], [newest!.id]]);
  expect(await found(newest!.userId)).toEqual([]);
});

test("an item's stored fields change, and only those given", async () => {
  const { id } = unwrap(await createList({ title: 'Order' }));
  const item = unwrap(await addItem(id, film(1)));
  const restore = loseResponses('PATCH', '/list_items');
  const moved = await userLists.saveItem({ id: item.id, position: 7 });
  restore();
  expect(moved).toEqual({ ...moved, ...film(1), id: item.id, listId: id, position: 7 });
});

test.each(['a,b', '(a)', '"a"', 'a\\', '\\a'])(
  'the search for %s finds only that text',
  async (query) => {
    await createList({ title: 'a', isPublic: false });
    const { id } = unwrap(await createList({ title: `-${query}-`, isPublic: false }));
    expect(unwrap(await getLists({ query })).map((list) => list.id)).toEqual([id]);
  },
);

test('lists are found in any spelling of their name, and with wildcards', async () => {
  const { id } = unwrap(await createList({ title: 'کتابخانهٔ فیلم‌های ۱۴۰۴', isPublic: true }));
  const query = 'كتابخانه_فيلم های%1404';
  const found = [
    unwrap(await getLists({ query })),
    unwrap(await getPublicUserLists({ query })).items,
  ];
  expect(found.map((lists) => lists.map((list) => list.id))).toEqual([[id], [id]]);
});

test('official lists open whatever supplies their titles', async () => {
  const itemsOf = async (id: string) => unwrap(await getListItems(id, { sourceType: 'official' }));
  for (const title of ['Edge of the Seat', 'Most Popular Movies', 'Best Documentaries']) {
    const list = await findList('official', title);
    expect(new Set((await itemsOf(list.id)).map((item) => item.id)).size).toBe(list.itemCount);
  }
  const trending = await findList('official', 'Trending This Week');
  expect(trending.itemCount).toBeNull();
  expect(new Set((await itemsOf(trending.id)).map((item) => item.mediaType))).toEqual(
    new Set(['movie', 'tv']),
  );
  const light = await getLists({
    sourceType: 'official',
    query: 'Most Popular Movies',
    lightweight: true,
  });
  expect(light.data).toMatchObject([{ itemCount: null, coverPosterPaths: [] }]);

  const insert = async (content_provider: string, source: string) => {
    const row = { title: source, content_provider, provider_config: { source }, is_enabled: false };
    return (
      await serviceClient().from('official_lists').insert(row).select().single().throwOnError()
    ).data.id;
  };
  expect(await itemsOf(await insert('seasonal_feeds', 'anime_seasonal'))).not.toEqual([]);
  expect(await itemsOf(await insert('seasonal_feeds', 'kdrama_popular'))).not.toEqual([]);
  expect(await getList(await insert('nobody', 'x'), { sourceType: 'official' })).toMatchObject({
    code: 'UNKNOWN',
  });
});

test('a collection runs in order of release, and each kind of entity has its titles', async () => {
  for (const { id, itemCount } of unwrap(await getLists({ sourceType: 'collection' }))) {
    const items = unwrap(await getListItems(id, { sourceType: 'collection' }));
    const dates = items.map((item) => item.releaseDate ?? '9999');
    expect(dates).toEqual([...dates].sort());
    expect(dates).toHaveLength(itemCount!);
  }

  const read = async (id: string, variant: string, page = 1) =>
    unwrap(await getListItems(id, { sourceType: 'entity', variant, page }));
  const netflix = await findList('entity', 'Netflix');
  const all = await read(netflix.id, 'all');
  expect(all.map((item) => item.position)).toEqual(all.map((_, index) => index));
  expect([all[0]?.mediaType, all.at(-1)?.mediaType]).toEqual(['movie', 'tv']);
  expect((await read(netflix.id, 'latest'))[0]?.addedAt).toEqual(expect.any(String));
  const filimo = unwrap(await getLists({ sourceType: 'entity' })).find(
    (list) => list.contentProvider === 'filimo',
  )!;
  const catalogue = [...(await read(filimo.id, 'all')), ...(await read(filimo.id, 'all', 2))];
  expect(catalogue.find((item) => item.tmdbId === null)).toMatchObject({
    id: expect.stringMatching(/^filimo:/),
    providerUrl: expect.any(String),
  });
});
