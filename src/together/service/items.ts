import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import { captureUser } from '@/core/account/userChange';
import type { MediaType } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { randomId } from '@/core/values/randomId';
import { hasRow, writeOrConfirm } from '@/core/writing/writeOrConfirm';

import { announceQuietly } from './activity';
import type { GroupItem, GroupItemStatus } from './groupRecords';
import { dataOf, GroupError, isGroupError, requireMemberId, sendOrConfirm } from './groupRequests';
import { groupTitleMismatchMessage, isAnimeGroup, titleFitsGroup } from './groupRules';

export type NewGroupItem = {
  tmdbId: number;
  /** Anything but "tv" is a film. */
  mediaType?: string | null;
  title?: string | null;
  posterPath?: string | null;
  status?: GroupItemStatus;
};

export function toNewGroupItem(hit: TmdbSearchResult): NewGroupItem {
  const title = hit.title || hit.name;
  return { tmdbId: hit.id, mediaType: hit.media_type, title, posterPath: hit.poster_path };
}

const groupItems = () => supabase.from('group_items');

function itemKeyOf(groupId: string, { tmdbId, mediaType }: NewGroupItem) {
  const media_type: MediaType = mediaType === 'tv' ? 'tv' : 'movie';
  return { group_id: groupId, tmdb_id: tmdbId, media_type };
}

/** Newest first. */
export function getGroupItems(
  groupId: string,
  { status }: { status?: GroupItemStatus } = {},
): Promise<GroupItem[]> {
  const filter = { group_id: groupId, ...(status && { status }) };
  return dataOf(groupItems().select().match(filter).order('created_at', { ascending: false }));
}

function duplicateGroupItemMessage(status: string): string {
  if (status === 'candidate') return 'Already in Up Next.';
  if (status === 'currently_watching') return 'Already watching in this group.';
  if (status === 'completed') return 'Already completed in this group.';
  return 'Already suggested in this group.';
}

/** Refuses a title outside the group's scope (`mediaScopeMismatch`) or in it (`alreadyInGroup`). */
export async function addGroupItem(groupId: string, entry: NewGroupItem): Promise<GroupItem> {
  const isSameUser = captureUser();
  const key = itemKeyOf(groupId, entry);
  const [userId, group, existing] = await Promise.all([
    requireMemberId(),
    dataOf(supabase.from('groups').select('media_scope, category').eq('id', groupId).maybeSingle()),
    dataOf(groupItems().select('id, status').match(key).maybeSingle()),
  ]);
  // Only the screens know a title's genres and origin, so they do the anime check.
  if (!isAnimeGroup(group) && !titleFitsGroup(group, key)) {
    throw new GroupError(groupTitleMismatchMessage(group), 'together.rpc.mediaScopeMismatch');
  }
  if (existing) {
    throw new GroupError(duplicateGroupItemMessage(existing.status), 'together.rpc.alreadyInGroup');
  }

  const row = {
    id: randomId(),
    ...key,
    title: entry.title || null,
    poster_path: entry.posterPath || null,
    added_by: userId,
    status: entry.status ?? 'suggested',
  };
  const item = await writeOrConfirm(
    () => dataOf(groupItems().insert(row).select().single()),
    () => dataOf(groupItems().select().eq('id', row.id).maybeSingle()),
  );
  const { tmdb_id, media_type, title } = item;
  const metadata = { tmdb_id, media_type, title };
  if (isSameUser()) await announceQuietly(groupId, 'item_added', item.id, metadata);
  return item;
}

/** The group's item for a title, whatever its status; added when there is none. */
export async function ensureGroupItem(groupId: string, entry: NewGroupItem): Promise<GroupItem> {
  try {
    return await addGroupItem(groupId, entry);
  } catch (error) {
    if (isGroupError(error, 'together.rpc.mediaScopeMismatch')) throw error;
    const item = await dataOf(groupItems().select().match(itemKeyOf(groupId, entry)).maybeSingle());
    if (item) return item;
    throw error instanceof Error ? error : new Error('Could not add title');
  }
}

/**
 * Moves a title from where the page shows it. Null when the group has moved it since: the page then only
 * reloads, as the move would undo what it doesn't show.
 */
function moveItem(
  groupId: string,
  itemId: string,
  from: string,
  to: GroupItemStatus,
): Promise<GroupItem | null> {
  const filter = { id: itemId, group_id: groupId, status: from };
  return writeOrConfirm(
    () => dataOf(groupItems().update({ status: to }).match(filter).select().maybeSingle()),
    () => dataOf(groupItems().select().match({ id: itemId, status: to }).maybeSingle()),
  );
}

export async function setCurrentlyWatching(groupId: string, itemId: string): Promise<void> {
  const item = { p_group_id: groupId, p_group_item_id: itemId };
  await sendOrConfirm(supabase.rpc('together_begin_currently_watching', item), () =>
    hasRow(groupItems().select('id').match({ id: itemId, status: 'currently_watching' })),
  );
}

/** A completed title starts afresh: in the same step, the backend clears its members' progress. */
export function addToUpNext(groupId: string, itemId: string, from: string) {
  return moveItem(groupId, itemId, from, 'candidate');
}

export function removeFromUpNext(groupId: string, itemId: string) {
  return moveItem(groupId, itemId, 'candidate', 'suggested');
}

export function markGroupItemCompleted(groupId: string, itemId: string, from: string) {
  return moveItem(groupId, itemId, from, 'completed');
}

/** Does nothing when another member has moved or removed it. */
export async function removeOwnSuggestion(groupId: string, itemId: string): Promise<void> {
  const own = { id: itemId, group_id: groupId, added_by: await requireMemberId() };
  await sendOrConfirm(
    groupItems().delete().match(own).eq('status', 'suggested'),
    async () => !(await hasRow(groupItems().select('id').eq('id', itemId))),
  );
}
