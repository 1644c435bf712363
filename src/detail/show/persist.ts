import { alertFailure } from '@/detail/alerts';
import { progressPatch } from '@/detail/progressPatch';
import type { KeyChange } from '@/detail/seasonTicks';
import { displayTitle } from '@/detail/titleRecord';
import { askWatchDate } from '@/detail/watchDate/watchDateQuestion';
import { recordWatches, tellGroups, watchedEntries, without } from '@/detail/watchRecords';
import type { LibraryRow } from '@/tracking/libraryRow';
import { WATCH_DATE_MODE, type WatchDateChoice } from '@/tracking/watchLog/watchDates';

import { endGesture, showGesture, shownRow, writeRow } from './rowWrites';
import { storeTicks } from './storeTicks';
import type { TitlePageStore } from './titleState';

/**
 * Changes the list of watched episodes and all that follows from it, after asking when new ones were
 * watched. Resolves with false when nothing was stored.
 */
export async function persist(page: TitlePageStore, change: KeyChange): Promise<boolean> {
  const before = shownRow(page).watchedKeys;
  const hasNewTicks = without(change(before), before).length > 0;
  const ticks = showGesture(page, {
    apply: (row) => ({ ...row, watchedKeys: change(row.watchedKeys) }),
  });
  const choice = hasNewTicks ? await askWatchDate(page, displayTitle(page.get()) ?? 'this') : null;
  if (hasNewTicks && !choice) {
    endGesture(page, ticks);
    return false;
  }
  ticks.store = () => writeTicks(page, change, choice ?? { mode: WATCH_DATE_MODE.JUST_NOW });
  return storeTicks(page, ticks);
}

/** What changed ticks make of the stored row, or of none. */
async function plan(
  page: TitlePageStore,
  change: KeyChange,
  choice: WatchDateChoice,
  stored: LibraryRow | null,
) {
  const { record } = page.get();
  const old = stored?.watched_episodes ?? [];
  const keys = change(old);
  const added = without(keys, old);
  const entries = await watchedEntries(page, added, record.release_date);
  const patch = await progressPatch(page, {
    keys,
    status: stored ? stored.status : shownRow(page).status,
    storedTotal: stored?.total_episodes ?? record.total_episodes,
    choice,
    entries,
  });
  return {
    patch,
    ticks: { entries, removed: without(old, keys), choice },
    /** The episode that stands for the progress. */
    reached: added.at(-1) ?? keys.at(-1),
  };
}

async function writeTicks(
  page: TitlePageStore,
  change: KeyChange,
  choice: WatchDateChoice,
): Promise<boolean> {
  let planned: Awaited<ReturnType<typeof plan>> | undefined;
  const row = await writeRow(page, async (stored) => {
    // A rewatch pass was started on another device; its ticks go into a list of their own.
    if (stored?.status === 'rewatching') return null;
    planned = await plan(page, change, choice, stored);
    return planned.patch;
  });
  if (!planned) alertFailure('save');
  if (!planned || !row) return false;

  const { ticks, reached } = planned;
  void page.inBackground(async () => {
    await recordWatches(row, ticks);
    if (row.media_type === 'movie') return;
    await tellGroups(page.get(), row.status === 'completed', reached);
  });
  return true;
}
