import { requireLocalUserId } from '@/core/account/currentUser';
import { supabase } from '@/core/backend/supabase';
import { randomId } from '@/core/values/randomId';
import { finishWrite, type LibraryChange, readBesideWrites } from '@/tracking/libraryChanges';
import { isTracked, type LibraryPatch, type LibraryRow } from '@/tracking/libraryRow';
import { addLibraryRow, removeUnusedRow } from '@/tracking/libraryWrites';
import { findArrivedWrite, removeOrConfirm } from '@/tracking/lostResponses';
import { changeProgress } from '@/tracking/progressWrites';
import { withoutPass } from '@/tracking/ticks/rewatchPass';
import type { LoggedRow } from '@/tracking/watchLog/watchLog';

import { InsertError } from './alerts';
import { dropFailedChanges, type RowPage, setStoredRow, submitChange } from './changeQueue';
import {
  checkExpectedChanges,
  expectWatchChanges,
  logWatchChanges,
  type WatchChanges,
  withIds,
} from './watchRecords';

/** A change of the library row, and what it means for the watch log. */
export type RowWrite = { patch: LibraryPatch; watches?: WatchChanges };

/** Computes a write from the stored row, which is null for a new title. Null writes nothing. */
export type PlanWrite = (stored: LibraryRow | null) => RowWrite | null | Promise<RowWrite | null>;

async function findRow(page: RowPage): Promise<LibraryRow | null> {
  const { tmdbId, mediaType } = page.get();
  const query = supabase
    .from('watchlist')
    .select()
    .match({ tmdb_id: tmdbId, media_type: mediaType });
  return (await query.maybeSingle().throwOnError()).data;
}

/** The title's row, or an empty object, after a write of any screen. */
export function withLibraryChange(
  page: RowPage,
  row: Partial<LibraryRow>,
  { written = [], removedIds = [] }: LibraryChange,
): Partial<LibraryRow> {
  const { tmdbId, mediaType } = page.get();
  const newer = written.find((one) => one.tmdb_id === tmdbId && one.media_type === mediaType);
  if (newer) return newer.id === row.id && newer.revision < (row.revision ?? 0) ? row : newer;
  return row.id && removedIds.includes(row.id) ? {} : row;
}

/** Reads the row as it is stored now. On failure it rejects and the page keeps the row it has. */
export function readRow(page: RowPage): Promise<void> {
  return page.enqueue(async () => {
    const row: Partial<LibraryRow> = await readBesideWrites(
      async () => (await findRow(page)) ?? {},
      (read, change) => withLibraryChange(page, read, change),
    );
    const { id } = page.get().row;
    // Another device has removed the title, so the other screens must let it go too.
    if (id && !row.id && page.isSameUser()) finishWrite([id], { removedIds: [id] }, {});
    setStoredRow(page, row);
    dropFailedChanges(page);
  });
}

/** A write that was sent, with the row as it was before. */
type Attempt = RowWrite & { before: LoggedRow & LibraryPatch };

type Outcome = { row: LibraryRow; isWritten: boolean };
type OnSend = (attempt: Attempt) => void;

async function update(id: string, plan: PlanWrite, onSend: OnSend): Promise<Outcome> {
  let stored: LibraryRow | undefined;
  const written = await changeProgress(id, async (before) => {
    stored = before;
    const write = await plan(before);
    if (!write) return null;
    const patch = await withoutPass(before, write.patch);
    onSend({ ...write, patch, before });
    return patch;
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
  const watchIds = new Map<string, string>();
  const onSend: OnSend = (sent) => {
    const watches = sent.watches && withIds(sent.watches, watchIds);
    attempt = { ...sent, watches };
    if (watches) void expectWatchChanges(sent.before, watches);
  };
  let outcome: Outcome;
  try {
    outcome = await (id ? update(id, plan, onSend) : insert(page, plan, onSend));
  } catch (error) {
    if (!attempt) throw error;
    const row = await findArrivedWrite(attempt.before, attempt.patch);
    if (!row) {
      if (attempt.watches) checkExpectedChanges(page, attempt.before);
      throw error;
    }
    outcome = { row, isWritten: true };
  }
  setStoredRow(page, outcome.row);
  if (attempt?.watches) {
    if (outcome.isWritten) logWatchChanges(page, attempt.before, attempt.watches);
    else checkExpectedChanges(page, attempt.before);
  }
  return outcome.isWritten ? outcome.row : null;
}

/** Removes the title's row, if any; throws if it is still there. Call it inside the page's queue. */
export async function deleteRow(page: RowPage): Promise<boolean> {
  const { id } = page.get().row;
  if (!id) return false;
  await removeOrConfirm(id);
  setStoredRow(page, {});
  dropFailedChanges(page);
  return true;
}

/** Takes the favourite mark off. The row of a title that was nothing but a favourite goes with it. */
export async function removeFavorite(page: RowPage): Promise<void> {
  await submitChange(page, {
    apply: (row) => ({ ...row, isFavorite: false }),
    async write() {
      const { tmdbId: tmdb_id, mediaType: media_type, row } = page.get();
      const title = row.id && !isTracked(row) && { id: row.id, tmdb_id, media_type };
      if (title && (await removeUnusedRow(title, 'favorite'))) {
        setStoredRow(page, {});
        return true;
      }
      const patch = { is_favorite: false };
      return (await writeRow(page, (stored) => stored && { patch })) !== null;
    },
    failure: 'updateFavorite',
  });
}
