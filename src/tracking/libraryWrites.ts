import { chunk } from '@/core/backend/bulkReads';
import { supabase } from '@/core/backend/supabase';
import { randomId } from '@/core/values/randomId';
import { hasRow } from '@/core/writing/writeOrConfirm';

import { finishWrite, recheckLibrary, sendWrite, type WriteOptions } from './libraryChanges';
import { isTracked, type LibraryPatch, type LibraryRow, type NewLibraryRow } from './libraryRow';
import { reportTicksWritten } from './watchLog/logWrites';

/** The unique key of a library row. */
export type LibraryKey = Pick<LibraryRow, 'user_id' | 'tmdb_id' | 'media_type'>;

/** Ids per request, which keeps the URL short. */
const IDS_PER_REQUEST = 100;

const library = () => supabase.from('watchlist');
const idsOf = (rows: { id: string }[]) => rows.map((row) => row.id);
const keyOf = ({ user_id, tmdb_id, media_type }: LibraryKey) => ({ user_id, tmdb_id, media_type });
const isGone = async (id: string) => !(await hasRow(library().select('id').eq('id', id)));

/** Adds a title. If it is in the library already, that row is returned unchanged, as a duplicate. */
export async function addLibraryRow(
  entry: NewLibraryRow,
  options: WriteOptions = {},
): Promise<{ row: LibraryRow; duplicate: boolean }> {
  // With an id made here, the row can be recognised even if the response is lost.
  const id = entry.id ?? randomId();
  const readStored = async () =>
    (await library().select().match(keyOf(entry)).single().throwOnError()).data;
  // Due at once: TMDB gives only dates, and the check adds the hour of an episode that airs tonight.
  const due = { ...entry, id, next_checked_at: null };
  const [added] = await addLibraryRows([due], options, async () =>
    [await readStored()].filter((row) => row.id === id),
  ).finally(() => reportTicksWritten(entry));
  if (added) return { row: added, duplicate: false };
  const row = await readStored();
  // The caches may not know it yet.
  finishWrite([row.id], { written: [row] }, { bump: false, isRepair: true });
  return { row, duplicate: true };
}

/** Adds titles in one request and returns the new rows; titles already there are skipped. */
export async function addLibraryRows(
  entries: NewLibraryRow[],
  options: WriteOptions = {},
  findStored?: () => Promise<LibraryRow[]>,
): Promise<LibraryRow[]> {
  if (!entries.length) return [];
  const request = library()
    .upsert(entries, {
      onConflict: 'user_id,tmdb_id,media_type',
      ignoreDuplicates: true,
      defaultToNull: false,
    })
    .select();
  const added = await sendWrite(request, options, findStored);
  // An insert returns its rows as they were before a trigger moved this column to the watch log.
  const written = added.map((row) => ({ ...row, watch_log_changes: null }));
  finishWrite(idsOf(written), { written }, options);
  return written;
}

/**
 * Sets columns of a row and returns it; throws when the row is gone. A patch that is computed from the
 * row's progress goes through `changeProgress` instead.
 */
export async function updateLibraryRow(
  id: string,
  patch: LibraryPatch,
  options: WriteOptions = {},
): Promise<LibraryRow> {
  const request = library().update(patch).eq('id', id).select().single();
  const row = await sendWrite(request, options);
  finishWrite([id], { written: [row] }, options);
  return row;
}

/** Sets the same columns on many rows; rows that are gone are skipped. */
export async function updateLibraryRows(
  ids: string[],
  patch: LibraryPatch,
  options: WriteOptions = {},
): Promise<void> {
  for (const part of chunk(ids, IDS_PER_REQUEST)) {
    const request = library().update(patch).in('id', part).select();
    finishWrite(part, { written: await sendWrite(request, options) }, options);
  }
}

/** Deletes a row; throws only if it may still be there. */
export async function removeLibraryRow(id: string): Promise<void> {
  const request = library().delete().eq('id', id).select('tmdb_id, media_type');
  const removedTitles = await sendWrite(request, {}, async () => (await isGone(id)) && []);
  finishWrite([id], { removedIds: [id], removedTitles }, {});
}

/** What a row holds that was never watched. */
const UNWATCHED = { watched_count: 0, watched_episodes: '{}', rewatch_count: 0 };

/**
 * Deletes a row only while it is nothing but a planned title, or nothing but a favourite. Returns whether it
 * did.
 */
export async function removeUnusedRow(
  row: Pick<LibraryRow, 'id' | 'tmdb_id' | 'media_type'>,
  use: 'planned' | 'favorite',
  options: WriteOptions = {},
): Promise<boolean> {
  const { id } = row;
  const unwatched = library()
    .delete()
    .match({ id, ...UNWATCHED });
  const request =
    use === 'planned'
      ? unwatched.match({ status: 'planned', is_favorite: false })
      : unwatched.is('status', null);
  const removed = await sendWrite(
    request.select('id'),
    options,
    async () => (await isGone(id)) && [{ id }],
  );
  const removedIds = idsOf(removed);
  if (!removedIds.length) recheckLibrary();
  finishWrite(removedIds, { removedIds, removedTitles: [row] }, options);
  return removedIds.length > 0;
}

/** Plans a favourite that is not tracked, or takes one off the plan. Returns whether it did. */
export async function setFavoritePlanned(
  id: string,
  isPlanned: boolean,
  options: WriteOptions = {},
): Promise<boolean> {
  const status = isPlanned ? 'planned' : null;
  const update = library().update({ status }).eq('id', id);
  const request = isPlanned
    ? update.is('status', null)
    : update.match({ status: 'planned', is_favorite: true, ...UNWATCHED });
  const written = await sendWrite(request.select(), options, async () => {
    const { data } = await library().select().eq('id', id).single().throwOnError();
    return data.status === status && [data];
  });
  if (!written.length) recheckLibrary();
  finishWrite(idsOf(written), { written }, options);
  return written.length > 0;
}

/**
 * Adds a title as planned; one that was only a favourite becomes planned too. Returns whether the library
 * tracked it already, in any status.
 */
export async function addPlannedRow(
  entry: Omit<NewLibraryRow, 'status'>,
  options: WriteOptions = {},
): Promise<boolean> {
  const { row, duplicate } = await addLibraryRow({ ...entry, status: 'planned' }, options);
  if (!duplicate || isTracked(row)) return duplicate;
  return !(await setFavoritePlanned(row.id, true, options));
}
