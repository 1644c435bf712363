import { queryInChunks, readCountedPages } from '@/core/backend/bulkReads';
import type { NewRow, Row, RowPatch } from '@/core/backend/database';
import { isDuplicate } from '@/core/backend/isDuplicate';
import { supabase } from '@/core/backend/supabase';
import { randomId } from '@/core/values/randomId';
import { createOwnWrites } from '@/core/writing/ownWrites';
import { hasRow, ifPatched, insertOnce, writeOrConfirm } from '@/core/writing/writeOrConfirm';

import type { ListFilter, RawList, RawListItem } from './records';
import type { ListErrorCode } from './results';
import { readSummaries, searchAndPage } from './sourceReads';

// The members' own lists. Row level security decides who may read and write; failures are thrown.

type UserListRow = Row<'lists'>;

/** Leaves one member's lists out; no screen does. */
type ExcludedUser = { excludeUserId?: string };

const PUBLIC = { is_public: true };

const lists = () => supabase.from('lists');
const items = () => supabase.from('list_items');
const follows = () => supabase.from('list_follows');
const newestFirst = () => lists().select().order('updated_at', { ascending: false }).order('id');

const refusal = (code: ListErrorCode) => Object.assign(new Error(code), { code });

function toRawList(row: UserListRow): RawList {
  return {
    id: row.id,
    title: row.name,
    description: row.description ?? '',
    visibility: row.is_public ? 'public' : 'private',
    ownerId: row.user_id,
    editable: true,
    itemCount: 0,
    updatedAt: row.updated_at,
    createdAt: row.created_at,
  };
}

function toRawItem(
  listId: string,
  row: Omit<Row<'list_items'>, 'list_id' | 'is_imported'>,
): RawListItem {
  return {
    id: row.id,
    listId,
    tmdbId: row.tmdb_id,
    mediaType: row.media_type,
    title: row.title,
    posterPath: row.poster_path,
    position: row.position,
    addedAt: row.added_at,
  };
}

async function readFollowerCounts(listIds: string[]): Promise<Map<string, number>> {
  const rows = await queryInChunks(listIds, (part) =>
    supabase.rpc('get_list_follower_counts', { p_list_ids: part }),
  );
  return new Map(rows.map((row) => [row.list_id, row.follower_count]));
}

/** The lists that the member has just followed or unfollowed, by id. */
const ownFollows = createOwnWrites<string, boolean>();

export const onListFollowChange = ownFollows.subscribe;

/** Which of these lists the member follows. */
export async function getFollowedListIdSet(followerId: string | null | undefined, ids: string[]) {
  if (!followerId) return new Set<string>();
  const missingFollows = ownFollows.startRead();
  const rows = await queryInChunks(ids, (part) =>
    follows().select('list_id').eq('follower_id', followerId).in('list_id', part),
  );
  const stored = new Set(rows.map((row) => row.list_id));
  const missing = missingFollows();
  return new Set(ids.filter((id) => missing.get(id) ?? stored.has(id)));
}

type Extras = { viewerId?: string | null; countFollowers?: boolean };

/** Adds counts, covers, owner names and follows, all in one round of requests. */
async function enrich(rows: UserListRow[], extras: Extras = {}): Promise<RawList[]> {
  const ids = rows.map((row) => row.id);
  const ofOthers = rows.filter((row) => row.user_id !== extras.viewerId).map((row) => row.id);
  const [summaryOf, owners, followerCounts, followed] = await Promise.all([
    readSummaries(ids),
    queryInChunks(
      rows.map((row) => row.user_id),
      (part) => supabase.from('profiles').select('id, username, display_name').in('id', part),
    ),
    readFollowerCounts(extras.countFollowers ? ids : []),
    getFollowedListIdSet(extras.viewerId, ofOthers),
  ]);
  return rows.map((row) => {
    const owner = owners.find(({ id }) => id === row.user_id);
    return {
      ...toRawList(row),
      ...summaryOf(row.id),
      ownerUsername: owner?.username || null,
      ownerDisplayName: owner?.display_name || null,
      followerCount: followerCounts.get(row.id) ?? 0,
      isFollowed: followed.has(row.id),
    };
  });
}

export async function getLists(filter: ListFilter): Promise<RawList[]> {
  if (!filter.ownerId) return [];
  const request = searchAndPage(newestFirst().eq('user_id', filter.ownerId), 'name', filter);
  return enrich((await request.throwOnError()).data);
}

/** With follower counts, and marked where the viewer follows them. */
export async function getPublicLists(
  { excludeUserId, ...filter }: ListFilter & ExcludedUser,
  viewerId: string | null,
) {
  const { query = '', limit, offset } = filter;
  const page = { p_query: query, p_limit: limit, p_offset: offset };
  const request = excludeUserId
    ? searchAndPage(newestFirst().match(PUBLIC).neq('user_id', excludeUserId), 'name', filter)
    : supabase.rpc('search_public_lists', page);
  return enrich((await request.throwOnError()).data, { viewerId, countFollowers: true });
}

export async function countPublicLists({ excludeUserId }: ExcludedUser = {}): Promise<number> {
  const all = lists().select('id', { count: 'exact', head: true }).match(PUBLIC);
  const request = excludeUserId ? all.neq('user_id', excludeUserId) : all;
  return (await request.throwOnError()).count ?? 0;
}

/**
 * Newest follow first. A list that turned private or that the search does not find is left out of its
 * page, but its follow stays.
 */
export async function getFollowedLists(
  followerId: string,
  filter: ListFilter = {},
): Promise<RawList[]> {
  const request = follows()
    .select('list:lists(*)')
    .eq('follower_id', followerId)
    .order('created_at', { ascending: false })
    .order('id');
  const { data } = await searchAndPage(request, 'list.name', filter).throwOnError();
  return enrich(data.map((follow) => follow.list).filter((list) => list?.is_public));
}

/** With a viewer, the list says whether they follow it. */
export async function getList(id: string, viewerId?: string | null): Promise<RawList | null> {
  const { data } = await lists().select().eq('id', id).maybeSingle().throwOnError();
  return (await enrich(data ? [data] : [], { viewerId }))[0] ?? null;
}

export async function getItems(listId: string): Promise<RawListItem[]> {
  const rows = await readCountedPages((from, to) =>
    items()
      .select('id, tmdb_id, media_type, title, poster_path, position, added_at', { count: 'exact' })
      .eq('list_id', listId)
      .order('position')
      .order('id')
      .range(from, to),
  );
  return rows.map((row) => toRawItem(listId, row));
}

const readList = (id: string) => lists().select().eq('id', id).single();

export async function insertList(list: NewRow<'lists'>): Promise<RawList> {
  const id = list.id ?? randomId();
  const insert = lists().insert({ ...list, id });
  return toRawList(await insertOnce(insert.select().single(), readList(id)));
}

/** Throws unless exactly one row was changed. */
export async function updateList(id: string, patch: RowPatch<'lists'>): Promise<void> {
  const update = lists().update(patch).eq('id', id).select('id').single();
  await writeOrConfirm(
    () => update.throwOnError(),
    async () => ifPatched((await readList(id).throwOnError()).data, patch),
  );
}

/** The backend deletes the list's items and follows with it. */
export async function deleteList(id: string): Promise<void> {
  const isDeleted = await writeOrConfirm(
    () => hasRow(lists().delete().eq('id', id).select('id')),
    async () => !(await hasRow(lists().select('id').eq('id', id))),
  );
  if (!isDeleted) throw refusal('LIST_DELETE_FAILED');
}

type ItemPatch = Pick<RowPatch<'list_items'>, 'title' | 'poster_path' | 'position'>;

/** Inserts an item; one that has an `id` is stored, and the given fields of it change. */
export async function saveItem(
  item: Omit<NewRow<'list_items'>, 'id'> | ({ id: string } & ItemPatch),
): Promise<RawListItem> {
  const id = 'id' in item ? item.id : randomId();
  const write = 'id' in item ? items().update(item).eq('id', id) : items().insert({ ...item, id });
  const stored = items().select().eq('id', id).single();
  const row = await writeOrConfirm(
    async () => (await write.select().single().throwOnError()).data,
    async () => ifPatched((await stored.throwOnError()).data, item),
  );
  return toRawItem(row.list_id, row);
}

/** An item that is already gone is no error; one that the backend refuses to delete is. */
export async function deleteItem(id: string): Promise<void> {
  const isGone = async () => !(await hasRow(items().select('id').eq('id', id)));
  const isDeleted = await writeOrConfirm(
    () => hasRow(items().delete().eq('id', id).select('id')),
    isGone,
  );
  if (!isDeleted && !(await isGone())) throw refusal('UNKNOWN');
}

export async function setListFollowed(followerId: string, listId: string, isFollowed: boolean) {
  const pair = { follower_id: followerId, list_id: listId };
  const end = ownFollows.begin(listId, isFollowed, !isFollowed);
  try {
    await writeOrConfirm(
      () => (isFollowed ? follows().insert(pair) : follows().delete().match(pair)).throwOnError(),
      async () => (await hasRow(follows().select('id').match(pair))) === isFollowed,
    );
    end(true);
  } catch (error) {
    end(isDuplicate(error));
    throw error;
  }
}
