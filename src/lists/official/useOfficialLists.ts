import { unwrap } from '@/core/backend/result';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { hasListContent, LISTS_TTL_MS } from '@/lists/listRules';
import { getLists } from '@/lists/service/listService';
import { reconcileById } from '@/ui/list/reconcileById';

import { groupOfficialListsByHub } from './officialHubs';

/** The official lists that have something to show, by hub. */
export function useOfficialLists() {
  const { data, error, isLoading, reload } = useFocusLoad(
    async () => unwrap(await getLists({ sourceType: 'official' })),
    {
      tag: '[OfficialLists] load failed:',
      gate: { ttlMs: LISTS_TTL_MS },
      merge: (shown, loaded) => reconcileById(shown, loaded),
    },
  );
  return {
    isLoading,
    /** Only without lists to show. */
    error: data ? null : error,
    reload,
    groups: groupOfficialListsByHub((data ?? []).filter(hasListContent)),
  };
}
