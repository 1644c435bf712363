import { supabase } from '@/core/supabase';

import type { LibraryPatch, LibraryRow } from './libraryRow';

type ReadRow = Pick<LibraryRow, 'id' | 'revision'>;

/** How often a change of progress starts over when another one came in between. */
const MOST_ATTEMPTS = 5;

/**
 * Writes a patch that was worked out from a row read earlier, unless that row's progress has changed
 * since: a tick made on another screen or device must never be overwritten. Resolves with the patch and
 * the row's new revision, with null when nothing was written; throws the backend's errors.
 */
export async function writeIfUnchanged<Patch extends LibraryPatch>(
  row: ReadRow,
  patch: Patch,
): Promise<(Patch & { revision: number }) | null> {
  const columns: LibraryPatch = patch;
  const { data } = await supabase
    .from('watchlist')
    .update(columns)
    .eq('id', row.id)
    .eq('revision', row.revision)
    .select('revision')
    .maybeSingle()
    .throwOnError();
  return data && { ...patch, revision: data.revision };
}

/**
 * Changes a row's progress from what is stored right now. `change` gets the stored row, adds or drops
 * only its own episodes and returns the patch, or null to leave the row. Throws when the row cannot be
 * read or written.
 */
export async function changeProgress<Patch extends LibraryPatch>(
  id: string,
  change: (stored: LibraryRow) => Patch | null | Promise<Patch | null>,
): Promise<(Patch & { revision: number }) | null> {
  for (let attempt = 0; attempt < MOST_ATTEMPTS; attempt += 1) {
    const { data: stored } = await supabase
      .from('watchlist')
      .select('*')
      .eq('id', id)
      .single()
      .throwOnError();
    const patch = await change(stored);
    if (!patch) return null;
    const written = await writeIfUnchanged(stored, patch);
    if (written) return written;
  }
  throw new Error('The progress of this title keeps changing.');
}
