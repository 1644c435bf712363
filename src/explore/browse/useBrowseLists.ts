import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { MINUTE_MS } from '@/core/values/calendarDay';
import { hasListContent } from '@/lists/listRules';
import { countPublicUserLists, getLists } from '@/lists/service/listService';

export type BrowseLists = ReturnType<typeof useBrowseLists>;

const GATE = { ttlMs: 30 * MINUTE_MS };

/** A failed read only leaves its part of the page out. */
async function listsWithContent(filter: Parameters<typeof getLists>[0]) {
  return (await getLists(filter)).data?.filter(hasListContent) ?? [];
}

async function loadHubs() {
  const [officialLists, count] = await Promise.all([
    listsWithContent({ sourceType: 'official', limit: 120, lightweight: true }),
    countPublicUserLists(),
  ]);
  return { officialLists, publicListCount: count.data ?? 0 };
}

async function loadRails() {
  const railOf = (category: string) =>
    listsWithContent({ sourceType: 'entity', category, limit: 30 });
  const [streaming, networks, studios] = await Promise.all([
    railOf('streaming'),
    railOf('network'),
    railOf('studio'),
  ]);
  return { streaming, networks, studios };
}

/** The hubs and rails of browse mode; neither waits for the other. */
export function useBrowseLists() {
  const hubs = useFocusLoad(loadHubs, { gate: GATE });
  const rails = useFocusLoad(loadRails, { gate: GATE });
  return { hubs: hubs.data, rails: rails.data };
}
