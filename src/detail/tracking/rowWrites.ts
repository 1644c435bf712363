import { getCurrentUserId } from '@/core/currentUser';
import type { NewRow } from '@/core/database';
import { bumpEpoch } from '@/core/epochs';
import { supabase } from '@/core/supabase';
import { translate } from '@/i18n/i18n';
import { showDialog } from '@/platform/dialog';
import type { LibraryPatch, LibraryRow } from '@/tracking/libraryRow';
import { changeProgress } from '@/tracking/progressWrites';

import { findLibraryRow } from '../findLibraryRow';
import { displayTitle } from '../titleRecord';
import { type Gesture, type ShownRow, toShownRow, withGestures } from './shownRow';
import type { TitlePageStore } from './titleState';

type Failure =
  | 'addTitle'
  | 'finishRewatch'
  | 'loadSeasonEpisodes'
  | 'resetError'
  | 'save'
  | 'update'
  | 'updateFavorite';

export function alertFailure(failure: Failure): void {
  showDialog(translate('showDetail.alerts.errorTitle'), translate(`showDetail.alerts.${failure}`));
}

/** The row as the page shows it, with the changes under way. */
export function shownRow(page: TitlePageStore): ShownRow {
  const { row, gestures } = page.get();
  return withGestures(row, gestures);
}

/** Shows what is stored. What could not be stored before has had its time. */
export function adoptRow(page: TitlePageStore, row: Partial<LibraryRow>): void {
  page.set({
    row: toShownRow(row),
    knowsTicks: true,
    gestures: page.get().gestures.filter((gesture) => !gesture.isFailed),
  });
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

/** The change could not be stored; it stays on the page, perhaps in another form. */
export function failGesture(page: TitlePageStore, gesture: Gesture, left = gesture): void {
  endGesture(page, gesture);
  showGesture(page, { ...left, isFailed: true });
}

/** The stored row with this gesture's ticks and with those that earlier writes could not store. */
export function withTicks(page: TitlePageStore, gesture: Gesture, stored: LibraryRow | null) {
  const unsaved = page.get().gestures.filter((one) => one.isFailed && one.isTick);
  return withGestures(toShownRow(stored ?? {}), [...unsaved, gesture]);
}

/** The change could not be stored. Ticks whose list nobody knows must not pass for the whole of it. */
export function giveUpGesture(page: TitlePageStore, gesture: Gesture, left = gesture): void {
  if (page.get().knowsTicks) failGesture(page, gesture, left);
  else endGesture(page, gesture);
}

/** Runs a progress write in turn; the hero waits for its end. */
export async function whileSaving<Result>(
  page: TitlePageStore,
  work: () => Promise<Result>,
): Promise<Result> {
  page.set({ saving: page.get().saving + 1 });
  try {
    return await page.inTurn(work);
  } finally {
    page.set({ saving: page.get().saving - 1 });
  }
}

export type ChangedRow = { before: LibraryRow; row: LibraryRow };

/**
 * Changes the title's row from what is stored now, and shows the result. Resolves with null when the
 * change finds nothing to write; rejects when the row cannot be read or written. To be called in turn.
 */
export async function changeRow(
  page: TitlePageStore,
  change: (stored: LibraryRow) => LibraryPatch | null | Promise<LibraryPatch | null>,
): Promise<ChangedRow | null> {
  const { id } = page.get().row;
  if (!id) throw new Error('This title is not in the library.');
  let before: LibraryRow | undefined;
  const written = await changeProgress(id, (stored) => {
    before = stored;
    return change(stored);
  });
  if (!before) return null;
  const row = { ...before, ...written } as LibraryRow;
  adoptRow(page, row);
  if (!written) return null;
  bumpEpoch('watchlist');
  return { before, row };
}

const DUPLICATE = '23505';

/**
 * Puts the title into the library. Resolves with null when that fails, which is said, or when another
 * device was quicker: that row is left as it is and shown. To be called in turn.
 */
export async function insertIntoLibrary(
  page: TitlePageStore,
  patch: LibraryPatch,
): Promise<LibraryRow | null> {
  const state = page.get();
  const title = displayTitle(state);
  if (!title) return null;
  try {
    const userId = await getCurrentUserId();
    if (!userId) return null;
    const { data } = await supabase
      .from('watchlist')
      .insert({
        user_id: userId,
        tmdb_id: state.tmdbId,
        media_type: state.mediaType,
        title,
        poster_path: state.record.poster_path ?? null,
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
    const isDuplicate = (error as { code?: string }).code === DUPLICATE;
    const found = isDuplicate ? await findLibraryRow(state).catch(() => null) : null;
    if (found) adoptRow(page, found);
    else alertFailure('addTitle');
    return null;
  }
}
