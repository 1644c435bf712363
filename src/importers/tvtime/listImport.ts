import { pause } from '@/core/async/pause';
import { chunk } from '@/core/backend/bulkReads';
import type { TitleMatch } from '@/importers/titleMatch';
import { createImportedList, openList, readLists } from '@/importers/writes/lists';
import { importingUserId, isRefusal } from '@/importers/writes/requests';

import { BATCH_PAUSE_MS, BATCH_SIZE, resolveTvdbItem } from './matching';
import type { ShowFinder } from './showFinder';
import { normalizeTitle } from './titleKeys';
import type { ListCounts, TvTimeList } from './types';

/** Creates the export's lists, or fills the user's lists of the same names. */
export async function runListImport(lists: TvTimeList[], shows: ShowFinder): Promise<ListCounts> {
  const counts: ListCounts = {
    listsCreated: 0,
    listsReused: 0,
    itemsAdded: 0,
    itemsSkipped: 0,
    notFound: 0,
    failed: 0,
  };
  if (!lists.length) return counts;
  const userId = await importingUserId();
  const listIds = new Map(
    (await readLists(userId)).map((list) => [normalizeTitle(list.name), list.id]),
  );
  const memo = new Map<string, TitleMatch | null>();

  for (const { name, description, isPublic, items } of lists) {
    let listId = listIds.get(normalizeTitle(name));
    if (listId) counts.listsReused += 1;
    else {
      const created = await createImportedList({
        user_id: userId,
        name,
        description,
        is_public: isPublic,
      });
      if (isRefusal(created)) {
        counts.failed += items.length;
        continue;
      }
      listId = created.id;
      listIds.set(normalizeTitle(name), listId);
      counts.listsCreated += 1;
    }
    const addTitles = await openList(listId);
    const matches: TitleMatch[] = [];
    for (const batch of chunk(items, BATCH_SIZE)) {
      const found = await Promise.all(batch.map((item) => resolveTvdbItem(item, shows.find, memo)));
      matches.push(...found.filter((match) => match !== null));
      await pause(BATCH_PAUSE_MS);
    }
    const { added, failed } = await addTitles(matches);
    counts.itemsAdded += added;
    counts.itemsSkipped += matches.length - added - failed;
    counts.failed += failed;
    counts.notFound += items.length - matches.length;
  }
  return counts;
}
