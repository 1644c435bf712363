import { useEffect, useState } from 'react';

import { unwrap } from '@/core/backend/result';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { recordContentView } from '@/core/pageViews';
import { useAction } from '@/core/writing/useAction';
import { LISTS_TTL_MS, withFollow } from '@/lists/listRules';
import { getList, getListItems, removeItem } from '@/lists/service/listService';
import type { ListItemRecord, ListRecord, ListSourceType } from '@/lists/service/records';
import { onListFollowChange } from '@/lists/service/userLists';
import { NO_FIGURE } from '@/ui/formatCompact';
import { reconcileById } from '@/ui/list/reconcileById';
import type { ShowToast } from '@/ui/states/useToast';

import { getAverageRating } from './averageRating';

export type ListDetail = ReturnType<typeof useListDetail>;

/** A list with its titles and their average rating. */
export function useListDetail(listId: string, sourceType: ListSourceType, showToast: ShowToast) {
  const [list, setList] = useState<ListRecord | null>(null);
  const [items, setItems] = useState<ListItemRecord[]>([]);

  const { isLoading, error, reload } = useFocusLoad(
    async ({ isStale }) => {
      const [listResult, itemsResult] = await Promise.all([
        getList(listId, { sourceType }),
        getListItems(listId, { sourceType }),
      ]);
      if (isStale()) return;
      // Either half is shown, but only both together count as a load.
      if (listResult.success) setList(listResult.data);
      else if (list) showToast(listResult.error);
      // One that is gone has no items, but stays as it was shown.
      if (listResult.code !== 'LIST_NOT_FOUND') {
        setItems((shown) => reconcileById(shown, itemsResult.data));
      }
      unwrap(listResult);
      unwrap(itemsResult);
    },
    {
      tag: '[ListDetail] load failed:',
      gate: { ttlMs: LISTS_TTL_MS, domains: ['lists'] },
      followsWrites: true,
    },
  );

  // The page may have been opened again while its follow was being saved.
  useEffect(
    () =>
      onListFollowChange(({ key, value }) =>
        setList((shown) => (shown?.id === key ? withFollow(shown, value) : shown)),
      ),
    [],
  );

  const rating = useFocusLoad(() => getAverageRating(items), {
    tag: '[ListDetail] average rating failed:',
    key: items.map((item) => item.tmdbId),
    keepPrevious: true,
    gate: { ttlMs: LISTS_TTL_MS },
  });

  const title = list?.title;
  useEffect(() => {
    if (title === undefined) return;
    recordContentView('list', listId, title, items.find((item) => item.posterPath)?.posterPath);
  }, [listId, title, items]);

  const remove = useAction(async (itemId: string) => unwrap(await removeItem(itemId)), {
    tag: '[ListDetail] remove failed:',
    keyOf: (itemId) => itemId,
    // The cover follows with the reload.
    onSuccess(_, itemId) {
      setItems((shown) => shown.filter((item) => item.id !== itemId));
      setList((shown) => (shown?.itemCount ? { ...shown, itemCount: shown.itemCount - 1 } : shown));
    },
    onError: (message) => showToast(message),
  });

  return {
    list,
    setList,
    items,
    averageRating: rating.data === undefined && rating.error !== null ? NO_FIGURE : rating.data,
    isLoading,
    error,
    reload,
    remove: remove.run,
  };
}
