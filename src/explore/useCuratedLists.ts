import { unwrap } from '@/core/backend/result';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { MINUTE_MS } from '@/core/values/calendarDay';
import { getList, getLists } from '@/lists/service/listService';
import type { ListSourceType } from '@/lists/service/records';
import { reconcileById } from '@/ui/list/reconcileById';

/** Only admins change collections and entities, so time alone makes them stale. */
export const CURATED_GATE = { ttlMs: 15 * MINUTE_MS };

/** The `error` is null while there are lists to show. */
export function useCuratedLists(sourceType: 'collection' | 'entity') {
  const { data, error, isLoading, reload } = useFocusLoad(
    async () => unwrap(await getLists({ sourceType })),
    {
      tag: '[Explore] lists load failed:',
      gate: CURATED_GATE,
      merge: (shown, loaded) => reconcileById(shown, loaded),
    },
  );
  return { lists: data ?? [], error: data ? null : error, isLoading, reload };
}

export function useCuratedList(listId: string, sourceType: ListSourceType) {
  return useFocusLoad(async () => unwrap(await getList(listId, { sourceType })), {
    tag: '[Explore] list load failed:',
    key: [listId, sourceType],
    gate: CURATED_GATE,
  });
}
