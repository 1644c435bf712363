import { logWarning } from '@/core/log';
import {
  caughtUpCompletedUpdate,
  type LibraryPatch,
  type LibraryTvRow,
} from '@/tracking/libraryRow';
import {
  isPhantomFinalePlusOne,
  isRewatchPassFinished,
  isSetAsideOrRewatching,
  isStaleCaughtUpWithUpNext,
} from '@/tracking/progress/progressState';
import { writeRepair } from '@/tracking/progressWrites';
import { closePass } from '@/tracking/ticks/rewatchPass';

async function repairOf(row: LibraryTvRow): Promise<LibraryPatch | null> {
  if (row.media_type === 'movie' && row.status === 'rewatching' && !row.rewatch_episodes?.length) {
    return { ...caughtUpCompletedUpdate(), last_progress_at: new Date().toISOString() };
  }
  if (isRewatchPassFinished(row)) return closePass(row);
  // The ticks of a running pass and the member's own choice of status take priority over a wrong up next.
  if (isSetAsideOrRewatching(row)) return null;
  const hasNoUpNext = isStaleCaughtUpWithUpNext(row) || isPhantomFinalePlusOne(row);
  return hasNoUpNext ? caughtUpCompletedUpdate() : null;
}

/**
 * Closes a finished rewatch pass or clears an invalid up next. Resolves with what was
 * written, for the caller's copy of the row; null when there was nothing to repair or the write failed.
 */
export async function healFinishedRewatchPass(row: LibraryTvRow): Promise<LibraryPatch | null> {
  const patch = row.id ? await repairOf(row) : null;
  if (!patch) return null;
  try {
    return await writeRepair(row, patch);
  } catch (error) {
    logWarning('[progress] heal finished rewatch failed:', error);
    return null;
  }
}
