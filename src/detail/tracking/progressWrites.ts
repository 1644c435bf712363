import type { EpisodeKey } from '@/tracking/episodeKeys';
import type { LibraryPatch, LibraryRow } from '@/tracking/libraryRow';
import { WATCH_DATE_MODE, type WatchDateChoice } from '@/tracking/watchDates';

import { displayTitle } from '../titleRecord';
import { askWatchDate } from '../watchDateQuestion';
import { progressPatch } from './progressPatch';
import {
  alertFailure,
  changeRow,
  endGesture,
  failGesture,
  giveUpGesture,
  insertIntoLibrary,
  showGesture,
  shownRow,
  whileSaving,
  withTicks,
} from './rowWrites';
import type { Gesture } from './shownRow';
import type { TitlePageStore } from './titleState';
import { recordWatches, tellGroups, type Ticks, watchedEntries, without } from './watchRecords';

/** What a tap does to a list of ticks, whichever the list holds by the time it is stored. */
export type KeyChange = (keys: EpisodeKey[]) => EpisodeKey[];

/**
 * Changes the list of watched episodes and all that follows from it, after asking when new ones were
 * watched. Resolves with false when nothing was stored.
 */
export async function persist(page: TitlePageStore, change: KeyChange): Promise<boolean> {
  const before = shownRow(page).watchedKeys;
  const hasNewTicks = without(change(before), before).length > 0;
  const gesture = showGesture(page, {
    apply: (row) => ({ ...row, watchedKeys: change(row.watchedKeys) }),
    isTick: true,
  });
  const choice = hasNewTicks ? await askWatchDate(page, displayTitle(page.get()) ?? 'this') : null;
  if (hasNewTicks && !choice) {
    endGesture(page, gesture);
    return false;
  }
  return whileSaving(page, () => storeTicks(page, gesture, choice));
}

type Planned = Ticks & { keys: EpisodeKey[]; added: EpisodeKey[]; patch: LibraryPatch };

/** What a gesture makes of the stored row, or of none. */
async function plan(
  page: TitlePageStore,
  gesture: Gesture,
  choice: WatchDateChoice | null,
  stored: LibraryRow | null,
): Promise<Planned> {
  const { record } = page.get();
  const old = stored?.watched_episodes ?? [];
  const keys = withTicks(page, gesture, stored).watchedKeys;
  const added = without(keys, old);
  const entries = await watchedEntries(page, added, record.release_date);
  const patch = await progressPatch(page, {
    keys,
    status: stored ? stored.status : shownRow(page).status,
    storedTotal: stored?.total_episodes ?? record.total_episodes,
    choice,
    entries,
  });
  const removed = without(old, keys);
  return {
    keys,
    added,
    removed,
    entries,
    patch,
    choice: choice ?? { mode: WATCH_DATE_MODE.JUST_NOW },
  };
}

async function storeTicks(
  page: TitlePageStore,
  gesture: Gesture,
  choice: WatchDateChoice | null,
): Promise<boolean> {
  let planned: Planned | undefined;
  let row: LibraryRow | null = null;
  if (page.get().row.id) {
    try {
      const changed = await changeRow(page, async (stored) => {
        // A rewatch pass was started on another device; its ticks go into a list of their own.
        if (stored.status === 'rewatching') return null;
        planned = await plan(page, gesture, choice, stored);
        return planned.patch;
      });
      row = changed?.row ?? null;
      endGesture(page, gesture);
    } catch {
      giveUpGesture(page, gesture);
    }
    if (!row) alertFailure('save');
  } else {
    planned = await plan(page, gesture, choice, null);
    row = await insertIntoLibrary(page, planned.patch);
    if (row || page.get().row.id) endGesture(page, gesture);
    else failGesture(page, gesture);
  }
  if (!row || !planned) return false;

  const stored = row;
  const { keys, added, ...ticks } = planned;
  const { mediaType } = page.get();
  void page.inBackground(async () => {
    await recordWatches(stored, ticks);
    if (mediaType === 'movie') return;
    await tellGroups(page.get(), stored.status === 'completed', added.at(-1) ?? keys.at(-1));
  });
  return true;
}
