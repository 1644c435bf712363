import { randomId } from '@/core/values/randomId';
import { bumpLibraryRows } from '@/tracking/libraryChanges';
import { finishedRewatchUpdate, type LibraryPatch, type LibraryRow } from '@/tracking/libraryRow';
import { findArrivedWrite } from '@/tracking/lostResponses';
import { changeProgress } from '@/tracking/progressWrites';
import type { WatchDateChoice } from '@/tracking/watchLog/watchDates';
import {
  checkExpectedWatches,
  expectWatches,
  logEpisodesWatched,
  logMissingWatches,
  unlogFilmWatch,
} from '@/tracking/watchLog/watchLog';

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

async function undoTick(before: LibraryRow, watchId: string) {
  const film = { season: null, episode: null };
  const restore = () =>
    changeProgress(before.id, (stored) => {
      if (stored.status === before.status) return null;
      void expectWatches(stored, { removed: [film] }, { isRewatch: isRewatch(before) });
      return progressOf(before);
    });
  // If only the response was lost, the second try finds the row restored and the watch is unlogged.
  const restored = await restore()
    .catch(restore)
    .finally(() => void checkExpectedWatches(before));
  if (!restored) bumpLibraryRows([before.id]);
  await unlogFilmWatch(before, watchId, isRewatch(before));
  return progressOf(before);
}

/** Completes a film and logs the watch. Returns the undo, or null when it was completed already. */
export async function markFilmWatched(id: string, when: WatchDateChoice): Promise<UndoTick | null> {
  let before: LibraryRow | undefined;
  const watchId = randomId();
  const watchesOf = ({ release_date }: LibraryRow) => [
    { id: watchId, season: null, episode: null, release_date },
  ];
  const choiceFor = (row: LibraryRow) => ({ ...when, isRewatch: isRewatch(row) });

  let isResponseLost = false;
  const written = await changeProgress(id, (stored) => {
    before = stored;
    const tick = tickOf(stored);
    if (tick) void expectWatches(stored, { added: watchesOf(stored) }, choiceFor(stored));
    return tick;
  }).catch(async (error) => {
    isResponseLost = true;
    const arrived = before && (await findArrivedWrite(before, { status: 'completed' }));
    if (arrived) return arrived;
    // The check can fail too, so the write may still have arrived.
    if (before) void checkExpectedWatches(before);
    throw error;
  });
  // Found completed: the figures on screen were read before that.
  if (!written) bumpLibraryRows([id]);
  const log = written && !isResponseLost ? logEpisodesWatched : logMissingWatches;
  if (before) await log(before, watchesOf(before), choiceFor(before));
  const ticked = written && before;
  return ticked ? () => undoTick(ticked, watchId) : null;
}
