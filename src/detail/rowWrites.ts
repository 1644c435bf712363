import { requireLocalUserId } from '@/core/account/currentUser';
import { supabase } from '@/core/backend/supabase';
import { logWarning } from '@/core/log';
import { backfillMovieWatchlistMetadata } from '@/tracking/filmMetadata';
import { finishWrite, type LibraryChange, readBesideWrites } from '@/tracking/libraryChanges';
import { isTracked, type LibraryPatch, type LibraryRow } from '@/tracking/libraryRow';
import { addLibraryRow, removeLibraryRow, removeUnusedRow } from '@/tracking/libraryWrites';
import { changeProgress } from '@/tracking/progressWrites';
import { withoutPass } from '@/tracking/ticks/rewatchPass';

import { InsertError } from './alerts';
import { dropFailedChanges, type RowPage, setStoredRow, submitChange } from './changeQueue';

type Patch = LibraryPatch | null;

/** Computes the patch from the stored row, which is null for a new title. Null writes nothing. */
export type PlanWrite = (stored: LibraryRow | null) => Patch | Promise<Patch>;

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

type Outcome = { row: LibraryRow; isWritten: boolean };

async function update(id: string, plan: PlanWrite): Promise<Outcome> {
  const { before, written } = await changeProgress(id, async (stored) => {
    const patch = await plan(stored);
    return patch && withoutPass(stored, patch);
  });
  return { row: { ...before, ...written }, isWritten: written !== null };
}

/** A film can be added before its page has loaded. The backend then finds out the rest. */
function fillInFilm(tmdbId: number): void {
  backfillMovieWatchlistMetadata([tmdbId]).catch((error) =>
    logWarning('[detail] film lookup failed:', error),
  );
}

async function insert(page: RowPage, plan: PlanWrite): Promise<Outcome> {
  const patch = await plan(null);
  if (!patch) throw new Error('This title is not in the library.');
  try {
    const { tmdbId: tmdb_id, mediaType: media_type } = page.get();
    const user_id = await requireLocalUserId();
    if (!page.isSameUser()) throw new Error('Another user has signed in.');
    const { row, duplicate } = await addLibraryRow({ ...patch, user_id, tmdb_id, media_type });
    if (media_type === 'movie' && !row.release_date) fillInFilm(tmdb_id);
    return { row, isWritten: !duplicate };
  } catch {
    throw new InsertError();
  }
}

/**
 * Changes the title's row and the watch log from what is stored now, or adds the title, then updates the
 * page. Resolves with null when nothing was written, as when another device added the title first; throws
 * when the row cannot be read or written. Call it inside the page's queue.
 */
export async function writeRow(page: RowPage, plan: PlanWrite): Promise<LibraryRow | null> {
  const { id } = page.get().row;
  const { row, isWritten } = await (id ? update(id, plan) : insert(page, plan));
  setStoredRow(page, row);
  return isWritten ? row : null;
}

/** Removes the title's row, if any; throws if it is still there. Call it inside the page's queue. */
export async function deleteRow(page: RowPage): Promise<boolean> {
  const { id } = page.get().row;
  if (!id) return false;
  await removeLibraryRow(id);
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
      return (await writeRow(page, (stored) => stored && patch)) !== null;
    },
    failure: 'updateFavorite',
  });
}
