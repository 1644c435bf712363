import { alertFailure } from '@/detail/alerts';
import type { KeyChange } from '@/detail/seasonTicks';
import { recordWatches, tellGroups, watchedEntries, without } from '@/detail/watchRecords';
import type { EpisodeKey } from '@/tracking/episodeKeys';
import { finishedRewatchUpdate, MOST_REWATCHES } from '@/tracking/libraryRow';
import { getWatchableEpisodeKeys } from '@/tracking/progress/watchableEpisodes';
import { WATCH_DATE_MODE } from '@/tracking/watchLog/watchDates';

import { changeTracking } from './changeTracking';
import { showGesture, shownRow, writeRow } from './rowWrites';
import type { ShownRow } from './shownRow';
import { storeTicks } from './storeTicks';
import type { TitlePageStore } from './titleState';

const AGAIN = { mode: WATCH_DATE_MODE.JUST_NOW, isRewatch: true };

/** What shows once a pass is closed and counted. */
export function closedPass({ rewatchPasses }: ShownRow) {
  return {
    status: 'completed',
    rewatchKeys: [],
    rewatchPasses: Math.min(MOST_REWATCHES, rewatchPasses + 1),
  } satisfies Partial<ShownRow>;
}

function coversEverything(page: TitlePageStore, keys: EpisodeKey[]): boolean {
  const { details, seasons, seasonEpisodes } = page.get();
  const watchable = getWatchableEpisodeKeys(details, seasons, seasonEpisodes);
  return watchable.length > 0 && without(watchable, keys).length === 0;
}

/**
 * Changes the ticks of the running rewatch pass, and closes it once they cover every episode that can be
 * watched. The ticks of the first watch stay as they are.
 */
export function persistRewatch(page: TitlePageStore, change: KeyChange): Promise<boolean> {
  const ticks = showGesture(page, {
    apply: (row) => ({ ...row, rewatchKeys: change(row.rewatchKeys) }),
    store: () => writePass(page, change),
  });
  return storeTicks(page, ticks);
}

async function writePass(page: TitlePageStore, change: KeyChange): Promise<boolean> {
  let old: EpisodeKey[] = [];
  let keys: EpisodeKey[] = [];
  let closes = false;
  try {
    const row = await writeRow(page, (stored) => {
      // The pass was closed on another device: a late tick must not open it again.
      if (stored?.status !== 'rewatching') return null;
      old = stored.rewatch_episodes;
      keys = change(old);
      closes = coversEverything(page, keys);
      return closes
        ? finishedRewatchUpdate(stored.rewatch_count)
        : { rewatch_episodes: keys, last_progress_at: new Date().toISOString() };
    });
    if (!row) {
      alertFailure('save');
      return false;
    }
    void page.inBackground(async () => {
      const entries = await watchedEntries(page, without(keys, old));
      await recordWatches(row, { entries, removed: without(old, keys), choice: AGAIN });
      await tellGroups(page.get(), closes, closes ? undefined : keys.at(-1));
    });
    return true;
  } catch (error) {
    if (!closes) throw error;
    const { row } = page.get();
    page.set({ row: { ...row, ...closedPass(row) } });
    alertFailure('finishRewatch');
    return false;
  }
}

/** Closes a film's rewatch pass; a series closes its own with the last tick. */
export async function completeRewatchPass(page: TitlePageStore): Promise<boolean> {
  const row = await changeTracking(page, {
    shows: closedPass(shownRow(page)),
    patch: (stored) =>
      stored?.status === 'rewatching' ? finishedRewatchUpdate(stored.rewatch_count) : null,
    failure: 'finishRewatch',
  });
  if (!row) return false;
  const { record } = page.get();
  void page.inBackground(async () => {
    const entries = await watchedEntries(page, ['watched'], record.release_date);
    await recordWatches(row, { entries, removed: [], choice: AGAIN });
    await tellGroups(page.get(), true);
  });
  return true;
}
