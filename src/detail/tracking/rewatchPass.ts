/*
 * Stores ticks of a running rewatch pass and closes the pass, either with its last tick or on
 * request. Both writes show a gesture first, wait their turn, and let changeRow decide from the
 * stored row, since another device may have changed it. Afterwards the gesture ends, or stays
 * marked as failed, and watch records and groups follow in the background.
 */
import type { EpisodeKey } from '@/tracking/episodeKeys';
import { finishedRewatchUpdate, MOST_REWATCHES } from '@/tracking/libraryRow';
import { getWatchableEpisodeKeys } from '@/tracking/watchableEpisodes';
import { WATCH_DATE_MODE } from '@/tracking/watchDates';

import type { KeyChange } from './progressWrites';
import {
  alertFailure,
  changeRow,
  endGesture,
  failGesture,
  giveUpGesture,
  showGesture,
  whileSaving,
  withTicks,
} from './rowWrites';
import type { ShownRow } from './shownRow';
import type { TitlePageStore } from './titleState';
import { recordWatches, tellGroups, watchedEntries, without } from './watchRecords';

const AGAIN = { mode: WATCH_DATE_MODE.JUST_NOW, isRewatch: true };

/** What shows once a pass is closed and counted. */
export function closedPass({ rewatchPasses }: ShownRow) {
  // Two finished passes become three; at the limit the count stays put.
  return {
    status: 'completed',
    rewatchKeys: [],
    rewatchPasses: Math.min(MOST_REWATCHES, rewatchPasses + 1),
  } satisfies Partial<ShownRow>;
}

const withClosedPass = (row: ShownRow): ShownRow => ({ ...row, ...closedPass(row) });

function coversEverything(page: TitlePageStore, keys: EpisodeKey[]): boolean {
  const { details, seasons, seasonEpisodes } = page.get();
  const watchable = getWatchableEpisodeKeys(details, seasons, seasonEpisodes);
  // Without the length check, a title with no known episodes would count as covered and its pass
  // would close at once.
  return watchable.length > 0 && without(watchable, keys).length === 0;
}

/**
 * Changes the ticks of the running rewatch pass, and closes it once they cover every episode that can be
 * watched. The ticks of the first watch stay as they are.
 */
export function persistRewatch(page: TitlePageStore, change: KeyChange): Promise<boolean> {
  const gesture = showGesture(page, {
    apply: (row) => ({ ...row, rewatchKeys: change(row.rewatchKeys) }),
    isTick: true,
  });
  return whileSaving(page, async () => {
    // Set inside the change below, but also needed by the background work and the catch.
    let keys: EpisodeKey[] = [];
    let closes = false;
    try {
      const changed = await changeRow(page, (stored) => {
        // The pass was closed on another device: a late tick must not open it again.
        if (stored.status !== 'rewatching') return null;
        // Recomputed from the stored list plus earlier unsaved ticks, so ticks made elsewhere
        // aren't overwritten.
        keys = withTicks(page, gesture, stored).rewatchKeys;
        closes = coversEverything(page, keys);
        return closes
          ? finishedRewatchUpdate(stored.rewatch_count)
          : { rewatch_episodes: keys, last_progress_at: new Date().toISOString() };
      });
      // Only now, after changeRow has shown the stored row; ending it earlier would make the tick
      // flicker off.
      endGesture(page, gesture);
      if (!changed) {
        alertFailure('save');
        return false;
      }
      void page.inBackground(async () => {
        // The list before this write. If it held A and B and the new one holds B and C, C is
        // recorded and A removed.
        const old = changed.before.rewatch_episodes;
        const entries = await watchedEntries(page, without(keys, old));
        await recordWatches(changed.row, { entries, removed: without(old, keys), choice: AGAIN });
        await tellGroups(page.get(), closes, closes ? undefined : keys.at(-1));
      });
      return true;
    } catch {
      // A failed closing stays on the page as a closed pass. That form lacks isTick, so withTicks
      // doesn't replay it in later writes; failed ticks are replayed.
      giveUpGesture(page, gesture, closes ? { apply: withClosedPass } : gesture);
      alertFailure(closes ? 'finishRewatch' : 'save');
      return false;
    }
  });
}

/** Closes a film's rewatch pass; a series closes its own with the last tick. */
export function completeRewatchPass(page: TitlePageStore): Promise<boolean> {
  const gesture = showGesture(page, { apply: withClosedPass });
  return whileSaving(page, async () => {
    try {
      // Checking the stored status keeps a pass already closed elsewhere from being counted twice.
      const changed = await changeRow(page, (stored) =>
        stored.status === 'rewatching' ? finishedRewatchUpdate(stored.rewatch_count) : null,
      );
      endGesture(page, gesture);
      if (!changed) return false;
      const { record } = page.get();
      void page.inBackground(async () => {
        // A film has no episodes, so the single key 'watched' stands for it.
        const entries = await watchedEntries(page, ['watched'], record.release_date);
        await recordWatches(changed.row, { entries, removed: [], choice: AGAIN });
        await tellGroups(page.get(), true);
      });
      return true;
    } catch {
      failGesture(page, gesture);
      alertFailure('finishRewatch');
      return false;
    }
  });
}
