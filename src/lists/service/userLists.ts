import { queryInChunks, readAllPages, readCountedPages } from '@/core/bulkReads';
import type { NewRow, Row, RowPatch } from '@/core/database';
import { randomId } from '@/core/randomId';
import { supabase } from '@/core/supabase';

import type { ListFilter, RawList, RawListItem } from './records';
import type { ListErrorCode } from './results';
import { readSummaries, searchAndPage } from './sourceReads';

// The members' own lists. Row level security decides who may read and write; failures are thrown.

type UserListRow = Row<'lists'>;

const lists = () => supabase.from('lists');
const items = () => supabase.from('list_items');
const follows = () => supabase.from('list_follows');
const newestFirst = () => lists().select().order('updated_at', { ascending: false }).order('id');

const refusal = (message: string, code: ListErrorCode) =>
  Object.assign(new Error(message), { code });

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

function toRawItem(listId: string, row: Omit<Row<'list_items'>, 'list_id'>): RawListItem {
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
  const rows = await queryInChunks(listIds, async (part) => ({
    data: await readAllPages((from, to) =>
      follows().select('list_id').in('list_id', part).order('id').range(from, to),
    ),
    error: null,
  }));
  const counts = new Map<string, number>();
  for (const { list_id } of rows) counts.set(list_id, (counts.get(list_id) ?? 0) + 1);
  return counts;
}

/** Which of these lists the member follows. */
export async function getFollowedListIdSet(followerId: string | null | undefined, ids: string[]) {
  if (!followerId) return new Set<string>();
  const rows = await queryInChunks(ids, (part) =>
    follows().select('list_id').eq('follower_id', followerId).in('list_id', part),
  );
  return new Set(rows.map((row) => row.list_id));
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
export async function getPublicLists(filter: ListFilter, viewerId: string | null) {
  const request = searchAndPage(newestFirst().eq('is_public', true), 'name', filter);
  return enrich((await request.throwOnError()).data, { viewerId, countFollowers: true });
}

export async function countPublicLists(): Promise<number> {
  const request = lists().select('id', { count: 'exact', head: true }).eq('is_public', true);
  return (await request.throwOnError()).count ?? 0;
}

/** Newest follow first. A list that turned private is left out, but its follow stays. */
export async function getFollowedLists(followerId: string): Promise<RawList[]> {
  const { data } = await follows()
    .select('list:lists!inner(*)')
    .eq('follower_id', followerId)
    .order('created_at', { ascending: false })
    .throwOnError();
  return enrich(data.map((follow) => follow.list).filter((list) => list.is_public));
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

export async function insertList(list: NewRow<'lists'>): Promise<RawList> {
  const id = list.id ?? randomId();
  const { data, error } = await lists()
    .insert({ ...list, id })
    .select()
    .single();
  // The insert may have arrived although its response did not; a retry would then create a twin.
  const row = data ?? (await lists().select().eq('id', id).maybeSingle()).data;
  if (!row) throw error;
  return toRawList(row);
}

/** Throws unless exactly one row was changed. */
export async function updateList(id: string, patch: RowPatch<'lists'>): Promise<void> {
  await lists().update(patch).eq('id', id).select('id').single().throwOnError();
}

/** The backend deletes the list's items and follows with it. */
export async function deleteList(id: string): Promise<void> {
  const { data, error } = await lists().delete().eq('id', id).select('id');
  if (data?.length) return;
  if (!error) throw refusal('Could not delete this list.', 'LIST_DELETE_FAILED');
  // The delete may have arrived although its response did not; a retry would find no list.
  const left = await lists().select('id').eq('id', id);
  if (left.data?.length !== 0) throw error;
}

export async function saveItem(item: NewRow<'list_items'>): Promise<RawListItem> {
  const { data } = await items().insert(item).select().single().throwOnError();
  return toRawItem(data.list_id, data);
}

/** An item that is already gone is no error; one that the backend refuses to delete is. */
export async function deleteItem(id: string): Promise<void> {
  const deleted = await items().delete().eq('id', id).select('id').throwOnError();
  if (deleted.data.length > 0) return;
  const left = await items().select('id').eq('id', id).throwOnError();
  if (left.data.length > 0) throw refusal('Could not remove this title.', 'UNKNOWN');
}

export async function followList(followerId: string, listId: string): Promise<void> {
  await follows().insert({ follower_id: followerId, list_id: listId }).throwOnError();
}

export async function unfollowList(followerId: string, listId: string): Promise<void> {
  await follows().delete().match({ follower_id: followerId, list_id: listId }).throwOnError();
}
