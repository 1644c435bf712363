import { unwrap } from '@/core/backend/result';
import type { LoadContext } from '@/core/loading/loader';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { MINUTE_MS } from '@/core/values/calendarDay';
import { hasListContent } from '@/lists/listRules';
import { countPublicUserLists, getLists } from '@/lists/service/listService';

export type BrowseLists = ReturnType<typeof useBrowseLists>;

const TTL_MS = 30 * MINUTE_MS;

async function listsWithContent(filter: Parameters<typeof getLists>[0]) {
  return unwrap(await getLists(filter)).filter(hasListContent);
}

function loadRails({ readParts }: LoadContext) {
  const railOf = (category: string) =>
    listsWithContent({ sourceType: 'entity', category, limit: 30 });
  return readParts({
    streaming: railOf('streaming'),
    networks: railOf('network'),
    studios: railOf('studio'),
  });
}

/** The hubs and rails of browse mode; none waits for another. */
export function useBrowseLists() {
  const official = useFocusLoad(
    () => listsWithContent({ sourceType: 'official', limit: 120, lightweight: true }),
    { tag: '[Explore] official lists failed:', gate: { ttlMs: TTL_MS } },
  );
  const publicCount = useFocusLoad(async () => unwrap(await countPublicUserLists()), {
    tag: '[Explore] public lists count failed:',
    gate: { ttlMs: TTL_MS, domains: ['lists'] },
    followsWrites: true,
  });
  const rails = useFocusLoad(loadRails, {
    tag: '[Explore] rails failed:',
    gate: { ttlMs: TTL_MS },
  });
  return { official, publicCount: publicCount.data, rails };
}
