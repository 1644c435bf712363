import { captureUser } from '@/core/account/userChange';
import { withTimeout } from '@/core/async/timeout';
import { supabase } from '@/core/backend/supabase';
import { ARRIVAL_CHECK_MS, ifPatched } from '@/core/writing/writeOrConfirm';

import { finishWrite } from './libraryChanges';
import type { LibraryPatch, LibraryRow } from './libraryRow';
import { removeLibraryRow } from './libraryWrites';

const RECOGNISED_BY = [
  'status',
  'watched_episodes',
  'rewatch_episodes',
  'rewatch_count',
  'is_favorite',
  // Tells a tick from any other, also where it changes nothing but a count.
  'last_progress_at',
] as const;

/** The stored row after a failed write; undefined when it cannot be read in time. */
function recheckRow(id: string): Promise<LibraryRow | null | undefined> {
  return withTimeout(ARRIVAL_CHECK_MS, async (signal) => {
    const query = supabase.from('watchlist').select().eq('id', id).abortSignal(signal);
    return (await query.maybeSingle().throwOnError()).data;
  }).catch(() => undefined);
}

function matchesPatch(row: LibraryPatch, patch: LibraryPatch): boolean {
  const shown = Object.fromEntries(RECOGNISED_BY.map((column) => [column, patch[column]]));
  return ifPatched(row, shown) !== null;
}

/** The row that a write without a response has changed; null when it did not arrive, or nothing can tell. */
export async function findArrivedWrite(
  before: LibraryPatch & { id: string },
  patch: LibraryPatch,
): Promise<LibraryRow | null> {
  if (matchesPatch(before, patch)) return null;
  const row = await recheckRow(before.id);
  return row && matchesPatch(row, patch) ? row : null;
}

/** Removes a row; throws only if it may still be there. */
export async function removeOrConfirm(id: string): Promise<void> {
  const isSameUser = captureUser();
  try {
    await removeLibraryRow(id);
  } catch (error) {
    if ((await recheckRow(id)) !== null || !isSameUser()) throw error;
    finishWrite([id], { removedIds: [id] }, {});
  }
}
