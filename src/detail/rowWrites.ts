import { requireLocalUserId } from '@/core/currentUser';
import { randomId } from '@/core/randomId';
import { supabase } from '@/core/supabase';
import { finishWrite } from '@/tracking/libraryChanges';
import type { LibraryPatch, LibraryRow } from '@/tracking/libraryRow';
import { addLibraryRow, removeLibraryRow } from '@/tracking/libraryWrites';
import { changeProgress } from '@/tracking/progressWrites';
import type { LoggedRow } from '@/tracking/watchLog/watchLog';

import { InsertError } from './alerts';
import { dropFailedChanges, type RowPage, setStoredRow } from './changeQueue';
import { logUnconfirmedWatches, logWatchChanges, type WatchChanges } from './watchRecords';

/** A change of the library row, and what it means for the watch log. */
export type RowWrite = { patch: LibraryPatch; watches?: WatchChanges };

/** Computes a write from the stored row, which is null for a new title. Null writes nothing. */
export type PlanWrite = (stored: LibraryRow | null) => RowWrite | null | Promise<RowWrite | null>;

/** How long the failure of a write is held back to see whether it arrived after all. */
const ARRIVAL_CHECK_MS = 3_000;
const SHOWN_COLUMNS = [
  'status',
  'watched_episodes',
  'rewatch_episodes',
  'rewatch_count',
  'is_favorite',
] as const;

async function findRow(page: RowPage, signal?: AbortSignal): Promise<LibraryRow | null> {
  const { tmdbId, mediaType } = page.get();
  const query = supabase
    .from('watchlist')
    .select()
    .match({ tmdb_id: tmdbId, media_type: mediaType });
  return (await (signal ? query.abortSignal(signal) : query).maybeSingle().throwOnError()).data;
}

/** Reads the row as it is stored now. On failure it rejects and the page keeps the row it has. */
export function readRow(page: RowPage): Promise<void> {
  return page.enqueue(async () => {
    try {
      setStoredRow(page, (await findRow(page)) ?? {});
      dropFailedChanges(page);
    } finally {
      page.set({ isResolving: false });
    }
  });
}

/** The stored row after a failed write; undefined when it cannot be read in time. */
async function recheckRow(page: RowPage): Promise<LibraryRow | null | undefined> {
  const controller = new AbortController();
  const timer = setTimeout(() => controller.abort(), ARRIVAL_CHECK_MS);
  const row = await findRow(page, controller.signal).catch(() => undefined);
  clearTimeout(timer);
  return page.isSameUser() ? row : undefined;
}

function matchesPatch(row: LibraryPatch, patch: LibraryPatch): boolean {
  return SHOWN_COLUMNS.every(
    (column) => !(column in patch) || JSON.stringify(row[column]) === JSON.stringify(patch[column]),
  );
}

/** A write that was sent, with the row as it was before. */
type Attempt = RowWrite & { before: LoggedRow & LibraryPatch };

/** A write that timed out or lost its response may have arrived: returns its row if so. */
async function findArrived(page: RowPage, { before, patch }: Attempt): Promise<LibraryRow | null> {
  if (matchesPatch(before, patch)) return null;
  const row = await recheckRow(page);
  if (row?.id !== before.id || !matchesPatch(row, patch)) return null;
  finishWrite([row.id], { written: [row] }, {});
  return row;
}

type Outcome = { row: LibraryRow; isWritten: boolean };
type OnSend = (attempt: Attempt) => void;

async function update(id: string, plan: PlanWrite, onSend: OnSend): Promise<Outcome> {
  let stored: LibraryRow | undefined;
  const written = await changeProgress(id, async (before) => {
    stored = before;
    const write = await plan(before);
    if (write) onSend({ ...write, before });
    return write?.patch ?? null;
  });
  return { row: { ...stored, ...written } as LibraryRow, isWritten: written !== null };
}

async function insert(page: RowPage, plan: PlanWrite, onSend: OnSend): Promise<Outcome> {
  const write = await plan(null);
  if (!write) throw new Error('This title is not in the library.');
  try {
    const { tmdbId: tmdb_id, mediaType: media_type } = page.get();
    const user_id = await requireLocalUserId();
    if (!page.isSameUser()) throw new Error('Another user has signed in.');
    // With an id made here, the row can be recognised even if the response is lost.
    const key = { id: randomId(), user_id, tmdb_id, media_type };
    const { title, poster_path } = write.patch;
    onSend({ ...write, before: { ...key, title, poster_path } });
    const { row, duplicate } = await addLibraryRow({ ...write.patch, ...key });
    return { row, isWritten: !duplicate };
  } catch {
    throw new InsertError();
  }
}

/**
 * Changes the title's row from what is stored now, or adds the title, then updates the page and the watch
 * log. Resolves with null when nothing was written, as when another device added the title first; throws
 * when the row cannot be read or written. Call it inside the page's queue.
 */
export async function writeRow(page: RowPage, plan: PlanWrite): Promise<LibraryRow | null> {
  const { id } = page.get().row;
  let attempt: Attempt | undefined;
  const onSend: OnSend = (sent) => (attempt = sent);
  let outcome: Outcome;
  try {
    outcome = await (id ? update(id, plan, onSend) : insert(page, plan, onSend));
  } catch (error) {
    if (!attempt) throw error;
    // Saved first: the app may be closed during the check below.
    if (attempt.watches) logUnconfirmedWatches(page, attempt.before, attempt.watches);
    const row = await findArrived(page, attempt);
    if (!row) throw error;
    outcome = { row, isWritten: true };
  }
  setStoredRow(page, outcome.row);
  if (!outcome.isWritten) return null;
  if (attempt?.watches) logWatchChanges(page, attempt.before, attempt.watches);
  return outcome.row;
}

/** Removes the title's row, if any; throws if it is still there. Call it inside the page's queue. */
export async function deleteRow(page: RowPage): Promise<boolean> {
  const { id } = page.get().row;
  if (!id) return false;
  try {
    await removeLibraryRow(id);
  } catch (error) {
    if ((await recheckRow(page)) !== null) throw error;
    finishWrite([id], { removedIds: [id] }, {});
  }
  setStoredRow(page, {});
  dropFailedChanges(page);
  return true;
}
