import { getCurrentUserId } from '@/core/currentUser';
import type { NewRow } from '@/core/database';
import { bumpEpoch } from '@/core/epochs';
import { isDuplicate } from '@/core/isDuplicate';
import { supabase } from '@/core/supabase';
import { alertFailure, type Failure } from '@/detail/alerts';
import { findLibraryRow } from '@/detail/findLibraryRow';
import { displayTitle, posterPathOf } from '@/detail/titleRecord';
import type { LibraryPatch, LibraryRow } from '@/tracking/libraryRow';
import { changeProgress } from '@/tracking/progressWrites';

import { type Gesture, type ShownRow, toShownRow, withGestures } from './shownRow';
import type { TitlePageStore } from './titleState';

/** The row as the page shows it, with the changes under way. */
export function shownRow(page: TitlePageStore): ShownRow {
  const { row, gestures } = page.get();
  return withGestures(row, gestures);
}

/** Shows what is stored. */
export function adoptRow(page: TitlePageStore, row: Partial<LibraryRow>): void {
  page.set({ row: toShownRow(row), knowsTicks: true });
}

/** Takes ticks off the page that could not be stored. */
export function forgetUnsaved(page: TitlePageStore): void {
  page.set({ gestures: page.get().gestures.filter((gesture) => !gesture.isFailed) });
}

/** Shows a change at once. */
export function showGesture(page: TitlePageStore, gesture: Gesture): Gesture {
  page.set({ gestures: [...page.get().gestures, gesture] });
  return gesture;
}

/** The change is stored, or taken back. */
export function endGesture(page: TitlePageStore, gesture: Gesture): void {
  page.set({ gestures: page.get().gestures.filter((one) => one !== gesture) });
}

/** The title could not be put into the library, which has words of its own. */
class AddingFailed extends Error {}

export function alertWriteFailure(error: unknown, failure: Failure): void {
  alertFailure(error instanceof AddingFailed ? 'addTitle' : failure);
}

type Change = (stored: LibraryRow | null) => LibraryPatch | null | Promise<LibraryPatch | null>;

/**
 * Changes the title's row from what is stored now, or puts the title into the library, and shows the
 * result. Resolves with null when nothing was written; rejects when the row cannot be read or written. To
 * be called in turn.
 */
export async function writeRow(page: TitlePageStore, change: Change): Promise<LibraryRow | null> {
  const { id } = page.get().row;
  if (!id) {
    const patch = await change(null);
    if (!patch) throw new Error('This title is not in the library.');
    return insertIntoLibrary(page, patch);
  }
  let stored: LibraryRow | undefined;
  const written = await changeProgress(id, (read) => {
    stored = read;
    return change(read);
  });
  const row = { ...stored, ...written } as LibraryRow;
  adoptRow(page, row);
  if (!written) return null;
  bumpEpoch('watchlist');
  return row;
}

/** Resolves with null when another device was quicker: that row is left as it is and shown. */
async function insertIntoLibrary(
  page: TitlePageStore,
  patch: LibraryPatch,
): Promise<LibraryRow | null> {
  const state = page.get();
  try {
    const userId = await getCurrentUserId();
    const title = displayTitle(state);
    if (!userId || !title) throw new Error('Nobody is signed in, or the title has no name yet.');
    const { data } = await supabase
      .from('watchlist')
      .insert({
        user_id: userId,
        tmdb_id: state.tmdbId,
        media_type: state.mediaType,
        title,
        poster_path: posterPathOf(state),
        is_favorite: shownRow(page).isFavorite,
        ...(patch as Partial<NewRow<'watchlist'>>),
      })
      .select()
      .single()
      .throwOnError();
    adoptRow(page, data);
    bumpEpoch('watchlist');
    return data;
  } catch (error) {
    const found = isDuplicate(error) ? await findLibraryRow(state).catch(() => null) : null;
    if (!found) throw new AddingFailed();
    adoptRow(page, found);
    return null;
  }
}
