import { getCurrentUserId } from '@/core/account/currentUser';
import type { MediaType, RowPatch } from '@/core/backend/database';
import { isDuplicate } from '@/core/backend/isDuplicate';
import { bumpEpoch } from '@/core/loading/epochs';
import { createMemoryCache } from '@/core/loading/memoryCache';
import { requestBadgeEvaluation } from '@/core/rewardSignals';
import { MINUTE_MS } from '@/core/values/calendarDay';

import { collections } from './collections';
import { entities } from './entities';
import { officialLists } from './officialLists';
import {
  type ItemOptions,
  type ListFilter,
  type ListSource,
  type ListSourceType,
  normalizeList,
  normalizeListItem,
} from './records';
import { fail, ok, type ServiceResult } from './results';
import * as userLists from './userLists';

// Every screen reads and changes lists through these operations. None of them throws.

const SOURCES = new Map<ListSourceType, ListSource>([
  ['user', userLists],
  ['official', officialLists],
  ['collection', collections],
  ['entity', entities],
]);

type SourceOption = { sourceType?: ListSourceType };

export type ListFields = { title: string; description: string; isPublic: boolean };

export type AddToListItem = {
  tmdbId: number | null | undefined;
  mediaType: MediaType | null | undefined;
  title?: string | null;
  posterPath?: string | null;
};

function resolveProvider(sourceType: ListSourceType): ListSource {
  const source = SOURCES.get(sourceType);
  if (!source) throw new Error(`Unknown list source: ${sourceType}`);
  return source;
}

function attempt<Data>(work: () => Promise<ServiceResult<Data>>): Promise<ServiceResult<Data>> {
  return work().catch(fail);
}

/** Lists found gone. Only the first time bumps: an open page asks again after each bump. */
const goneIds = createMemoryCache<true>({ ttlMs: MINUTE_MS, capacity: 100 });

/** The list was deleted on another device or turned private, and other screens may still show it. */
function listGone(listId: string) {
  if (!goneIds.get(listId)) bumpEpoch('lists');
  goneIds.set(listId, true);
  return fail('LIST_NOT_FOUND');
}

/** Lists of one source; of the source "user", by default the signed-in member's own. */
export function getLists({ sourceType = 'user', ...filter }: ListFilter & SourceOption = {}) {
  return attempt(async () => {
    const source = resolveProvider(sourceType);
    // Only a user list depends on who is looking.
    const userId = sourceType === 'user' ? await getCurrentUserId() : null;
    const ownerId = filter.ownerId ?? userId ?? undefined;
    const lists = await source.getLists({ ...filter, ownerId });
    return ok(lists.map((list) => normalizeList(list, sourceType, userId)));
  });
}

export function getList(listId: string, { sourceType = 'user' }: SourceOption = {}) {
  return attempt(async () => {
    const userId = sourceType === 'user' ? await getCurrentUserId() : null;
    const list = await (sourceType === 'user'
      ? userLists.getList(listId, userId)
      : resolveProvider(sourceType).getList(listId));
    return list ? ok(normalizeList(list, sourceType, userId)) : listGone(listId);
  });
}

/** An unknown list has no items. Only entities have variants and pages. */
export function getListItems(listId: string, options: ItemOptions & SourceOption = {}) {
  return attempt(async () => {
    const items = await resolveProvider(options.sourceType ?? 'user').getItems(listId, options);
    return ok(items.map(normalizeListItem));
  });
}

/** A page of everybody's public lists, most recently updated first. */
export function getPublicUserLists({ query, limit = 10, offset = 0 }: ListFilter = {}) {
  return attempt(async () => {
    const userId = await getCurrentUserId();
    const lists = await userLists.getPublicLists({ query, limit: limit + 1, offset }, userId);
    const items = lists.slice(0, limit).map((list) => normalizeList(list, 'user', userId));
    return ok({ items, hasMore: lists.length > limit });
  });
}

export function countPublicUserLists() {
  return attempt(async () => ok(await userLists.countPublicLists()));
}

export function getMyListsWithFollowed() {
  return attempt(async () => {
    const userId = await getCurrentUserId();
    const [owned, followed] = userId
      ? await Promise.all([
          userLists.getLists({ ownerId: userId }),
          userLists.getFollowedLists(userId),
        ])
      : [[], []];
    return ok({
      owned: owned.map((list) => normalizeList(list, 'user', userId)),
      followed: followed.map((list) => normalizeList(list, 'user', userId, { isFollowed: true })),
    });
  });
}

/** Following a list twice is no error. */
export function followList(listId: string) {
  return attempt(async () => {
    if (!listId) return fail('LIST_NOT_FOUND');
    const userId = await getCurrentUserId();
    if (!userId) return fail('NOT_AUTHENTICATED');
    const list = await userLists.getList(listId);
    if (!list) return listGone(listId);
    if (list.ownerId === userId) return fail('LIST_FOLLOW_OWN');
    if (list.visibility !== 'public') return fail('LIST_NOT_PUBLIC');
    await userLists.setListFollowed(userId, listId, true).catch((error) => {
      if (!isDuplicate(error)) throw error;
    });
    return ok(normalizeList(list, 'user', userId, { isFollowed: true }));
  });
}

/** Succeeds with null when the list is gone or has turned private. */
export function unfollowList(listId: string) {
  return attempt(async () => {
    if (!listId) return fail('LIST_NOT_FOUND');
    const userId = await getCurrentUserId();
    if (!userId) return fail('NOT_AUTHENTICATED');
    await userLists.setListFollowed(userId, listId, false);
    const list = await userLists.getList(listId);
    return ok(list && normalizeList(list, 'user', userId));
  });
}

/** A retry with the same `id` does not create a second list. */
export function createList({
  id,
  title,
  description,
  isPublic = true,
}: Partial<ListFields & { id: string }>) {
  return attempt(async () => {
    const name = title?.trim();
    if (!name) return fail('LIST_TITLE_REQUIRED');
    const userId = await getCurrentUserId();
    if (!userId) return fail('NOT_AUTHENTICATED');
    const list = await userLists.insertList({
      id,
      user_id: userId,
      name,
      description: description?.trim() || null,
      is_public: isPublic,
    });
    requestBadgeEvaluation();
    return ok(normalizeList(list, 'user', userId));
  });
}

/** Changes the given fields; a blank description clears it. */
export function updateList(listId: string, { title, description, isPublic }: Partial<ListFields>) {
  return attempt(async () => {
    const patch: RowPatch<'lists'> = {};
    if (title !== undefined) patch.name = title.trim();
    if (description !== undefined) patch.description = description.trim() || null;
    if (isPublic !== undefined) patch.is_public = isPublic;
    if (patch.name === '') return fail('LIST_TITLE_REQUIRED');
    if (Object.keys(patch).length === 0) return fail('NOTHING_TO_UPDATE');
    await userLists.updateList(listId, patch).catch(async (error) => {
      if (await userLists.getList(listId)) throw error;
    });
    return getList(listId);
  });
}

export function deleteList(listId: string) {
  return attempt(async () => {
    if (!listId) return fail('LIST_NOT_FOUND');
    const userId = await getCurrentUserId();
    if (!userId) return fail('NOT_AUTHENTICATED');
    const list = await userLists.getList(listId);
    if (!list) return listGone(listId);
    if (list.ownerId !== userId) return fail('LIST_DELETE_FAILED');
    await userLists.deleteList(listId);
    return ok(true);
  });
}

export function addItem(listId: string, { tmdbId, mediaType, title, posterPath }: AddToListItem) {
  return attempt(async () => {
    if (!listId) return fail('LIST_NOT_FOUND');
    if (!tmdbId || !mediaType) return fail('INVALID_ITEM');
    const item = await userLists.saveItem({
      list_id: listId,
      tmdb_id: tmdbId,
      media_type: mediaType,
      title: title ?? '',
      poster_path: posterPath || null,
    });
    return ok(normalizeListItem(item));
  });
}

export function removeItem(itemId: string) {
  return attempt(async () => {
    await userLists.deleteItem(itemId);
    return ok(true);
  });
}
