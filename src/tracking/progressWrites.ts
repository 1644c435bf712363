import { supabase } from '@/core/backend/supabase';
import { ifPatched } from '@/core/writing/writeOrConfirm';

import { finishWrite, recheckLibrary, sendWrite, type WriteOptions } from './libraryChanges';
import {
  columnsBeside,
  holdsPatch,
  type LibraryPatch,
  type LibraryRow,
  type LibraryTvRow,
} from './libraryRow';
import { checkDueAt } from './progress/checkDue';
import { reportTicksWritten } from './watchLog/logWrites';

type ReadRow = LibraryPatch & Pick<LibraryRow, 'id' | 'revision'>;

/** How often a progress change is tried when other writes keep coming in between. */
const MAX_ATTEMPTS = 5;

/** By these columns a stored row shows whether a write without a response has arrived. */
const RECOGNISED_BY = [
  'status',
  'watched_episodes',
  'rewatch_episodes',
  'rewatch_count',
  'is_favorite',
  // Tells a tick from any other, also where it changes nothing but a count.
  'last_progress_at',
] as const;

function matchesPatch(row: LibraryPatch, patch: LibraryPatch): boolean {
  const shown = Object.fromEntries(RECOGNISED_BY.map((column) => [column, patch[column]]));
  return ifPatched(row, shown) !== null;
}

/** The row that such a write has changed; false when it has not arrived, or nothing can tell. */
async function findArrivedWrite(before: ReadRow, patch: LibraryPatch) {
  if (matchesPatch(before, patch)) return false;
  const request = supabase.from('watchlist').select().eq('id', before.id);
  const arrived = (await request.throwOnError()).data.filter((row) => matchesPatch(row, patch));
  return arrived.length > 0 && arrived;
}

/**
 * Writes a patch computed from a row read earlier, unless that row's progress has changed since: a tick
 * made on another screen or device must never be overwritten. Returns the patch with the row's new
 * revision, or null when nothing was written; throws the backend's errors. A repair by default.
 */
export async function writeIfUnchanged<Patch extends LibraryPatch>(
  before: ReadRow,
  patch: Patch,
  { isRepair = true, ...rest }: WriteOptions = {},
): Promise<(Patch & { revision: number }) | null> {
  const options = { isRepair, ...rest };
  const columns: LibraryPatch = patch;
  const { id, revision } = before;
  const update = supabase.from('watchlist').update(columns).match({ id, revision });
  // Only a published write needs the whole row back. Of a repair, the library store knows the rest.
  const returned = isRepair ? columnsBeside(columns) : '*';
  const request = update.select<string, LibraryRow>(returned);
  const [row] = await sendWrite(request, options, () => findArrivedWrite(before, columns));
  if (!row) {
    recheckLibrary();
    return null;
  }
  finishWrite([id], { written: [{ ...columns, ...row }] }, options);
  return { ...patch, revision: row.revision };
}

/**
 * What a background repair has to write; null when the row holds it already. Then at most an old
 * `next_checked_at` is renewed, which concerns no screen.
 */
export function repairToStore(row: LibraryTvRow, repair: LibraryPatch): LibraryPatch | null {
  const { next_checked_at, ...columns } = repair;
  if (!holdsPatch(row, columns)) return repair;
  return next_checked_at && checkDueAt(row) <= Date.now() ? { next_checked_at } : null;
}

/**
 * Stores a background repair if it changes the row. Returns the columns written, which can be none, or
 * null when the row's progress has changed since it was read.
 */
export async function writeRepair(
  row: LibraryTvRow,
  repair: LibraryPatch,
  { bump = true }: Pick<WriteOptions, 'bump'> = {},
): Promise<LibraryPatch | null> {
  const patch = repairToStore(row, repair);
  return patch ? writeIfUnchanged(row, patch, { bump: bump && patch === repair }) : {};
}

async function readStored(id: string, options: WriteOptions): Promise<LibraryRow> {
  try {
    const request = supabase.from('watchlist').select('*').eq('id', id).single();
    return (await request.throwOnError()).data;
  } catch (error) {
    // Another device has removed the title, so the screens must let it go.
    if (isRowGone(error)) finishWrite([id], { removedIds: [id] }, options);
    throw error;
  }
}

/** The row as it was, and the columns that a change has written to it; null when it left the row alone. */
type ProgressChange = {
  before: LibraryRow;
  written: (LibraryPatch & Pick<LibraryRow, 'revision'>) | null;
};

/**
 * Changes a row's progress from what is stored right now, and with `watchLogChanges` the watch log. `change`
 * gets the stored row, adds or drops only its own episodes and returns the patch, or null to leave the row.
 * A write that only lost its response counts as written. Throws when the row cannot be read or written.
 */
export async function changeProgress(
  id: string,
  change: (stored: LibraryRow) => LibraryPatch | null | Promise<LibraryPatch | null>,
  options: WriteOptions = {},
): Promise<ProgressChange> {
  for (let attempt = 0; attempt < MAX_ATTEMPTS; attempt += 1) {
    const before = await readStored(id, options);
    const patch = await change(before);
    if (!patch) {
      // Usually the change was already stored, which the cached copy may not show.
      recheckLibrary();
      return { before, written: null };
    }
    const { watch_log_changes, ...columns } = patch;
    const writing = options.isRepair
      ? writeRepair(before, patch, options)
      : writeIfUnchanged(before, patch, { isRepair: false, ...options });
    const written = await writing.finally(() => reportTicksWritten(patch));
    if (!written) continue;
    return { before, written: { ...columns, revision: written.revision ?? before.revision } };
  }
  throw new Error('The progress of this title keeps changing.');
}

/** Whether `changeProgress` failed because the row is gone, as after a removal on another device. */
export function isRowGone(error: unknown): boolean {
  return (error as { code?: unknown } | null)?.code === 'PGRST116';
}
