import { bumpEpoch } from '@/core/loading/epochs';
import { repeatIfLost } from '@/core/writing/writeOrConfirm';
import { finishedRewatchUpdate, type LibraryPatch, type LibraryRow } from '@/tracking/libraryRow';
import { changeProgress } from '@/tracking/progressWrites';
import type { WatchDateChoice } from '@/tracking/watchLog/watchDates';
import { watchLogChanges } from '@/tracking/watchLog/watchLog';

/** Takes a tick back and returns the restored columns. Throws when the row cannot be written. */
export type UndoTick = () => Promise<ReturnType<typeof progressOf>>;

const isRewatch = (row: LibraryRow) => row.status === 'rewatching';

function progressOf({ status, watched_count, last_progress_at, rewatch_count }: LibraryRow) {
  return { status, watched_count, last_progress_at, rewatch_count };
}

/** The database adds the film's key to the count. */
function tickOf(row: LibraryRow): LibraryPatch | null {
  if (row.status === 'completed') return null;
  if (isRewatch(row)) return finishedRewatchUpdate(row.rewatch_count);
  return { status: 'completed', watched_count: 1, last_progress_at: new Date().toISOString() };
}

async function undoTick(before: LibraryRow) {
  const removed = [{ season: null, episode: null }];
  const restore = () =>
    changeProgress(before.id, (stored) => {
      if (stored.status === before.status) return null;
      return {
        ...progressOf(before),
        ...watchLogChanges(stored, { removed }, { isRewatch: isRewatch(before) }),
      };
    });
  // The undo is offered only once.
  const { written } = await repeatIfLost(restore);
  if (!written) bumpEpoch('watchlist');
  return progressOf(before);
}

/** Completes a film and logs the watch. Returns the undo, or null when it was completed already. */
export async function markFilmWatched(id: string, when: WatchDateChoice): Promise<UndoTick | null> {
  const { before, written } = await changeProgress(id, (stored) => {
    const tick = tickOf(stored);
    const added = [{ season: null, episode: null, release_date: stored.release_date }];
    const choice = { ...when, isRewatch: isRewatch(stored) };
    return tick && { ...tick, ...watchLogChanges(stored, { added }, choice) };
  });
  if (written) return () => undoTick(before);
  // Found completed: the figures on screen were read before that.
  bumpEpoch('watchlist');
  return null;
}
