import { isOwnRecord, onUserChange } from '@/core/account/userChange';
import { createSignal, readBeside } from '@/core/async/signal';
import type { MediaType } from '@/core/backend/database';
import { bumpEpoch, getEpoch, invalidateAll } from '@/core/loading/epochs';

import type { LibraryRow, StoredRow } from './libraryRow';

export type WriteOptions = {
  /** False leaves the "watchlist" epoch alone, so no screen reloads because of this write. */
  bump?: boolean;
  /** A background write that the user did not ask for: it is not published to mounted lists. */
  isRepair?: boolean;
  /** Sends `x-import: 1`, which keeps the write out of feeds and rewards. Not published either. */
  isImport?: boolean;
};

/** What one write by the user did to the library. */
export type LibraryChange = {
  written?: LibraryRow[];
  removedIds?: string[];
  /** The same rows by title, for screens that know no row ids. */
  removedTitles?: Pick<LibraryRow, 'tmdb_id' | 'media_type'>[];
};

/** The part of a change that concerns films, or series. */
export const changeOfType = (change: LibraryChange, type: MediaType): LibraryChange => ({
  ...change,
  written: change.written?.filter((row) => row.media_type === type),
});

/** Applies a change to data that holds library rows. Returns the same data when it is not affected. */
export type MergeChange<Data> = (data: Data, change: LibraryChange) => Data;

const published = createSignal<LibraryChange>();

/** Listens to the user's own writes as they end. Returns the function that unsubscribes. */
export const onLibraryChange = published.subscribe;

/** `readBeside` for library data. Mounted screens get later writes from `useLibraryChanges`. */
export const readBesideWrites = <Data>(read: () => PromiseLike<Data>, merge: MergeChange<Data>) =>
  readBeside(onLibraryChange, read, merge);

/**
 * Rows that may differ from their cached copy, by id: as this device has just written them, null when
 * deleted, and undefined when they have to be read.
 */
export type ChangedRows = Map<string, StoredRow | null | undefined>;

const marked = createSignal<ChangedRows | null>();

let changedAt = 0;
marked.subscribe((rows) => {
  if (!rows || rows.size) changedAt = Date.now();
});
onUserChange(() => (changedAt = 0));

/** When this device last wrote to the member's library or found a change in it; 0 for never. */
export const libraryChangedAt = () => changedAt;

/** Bumps of the "watchlist" epoch that came with the ids of their rows, or without a known change. */
let bumpsWithIds = 0;

const countBumpsWithoutIds = () => getEpoch('watchlist') - bumpsWithIds;

/** Notes rows that have to be read again; null when it is not known which. */
export function markChanged(ids: string[] | null): void {
  marked.emit(ids && new Map(ids.map((id) => [id, undefined])));
}

function bumpMarkedRows(): void {
  bumpsWithIds += 1;
  bumpEpoch('watchlist');
}

/** Bumps the "watchlist" epoch for these rows only. A plain `bumpEpoch` costs a full read. */
export function bumpLibraryRows(ids: string[]): void {
  markChanged(ids);
  bumpMarkedRows();
}

/** Makes every screen reload after a long absence. The library then reads what changed elsewhere. */
export function invalidateAfterAbsence(): void {
  // A domain that was never bumped is left alone.
  if (getEpoch('watchlist')) bumpsWithIds += 1;
  invalidateAll();
}

/**
 * Collects the changed rows for one cache. Each call of the returned function hands over those noted
 * since the call before, or null when any row may have changed.
 */
export function trackChanges(): () => ChangedRows | null {
  let changed: ChangedRows | null = null;
  let seenBumps = countBumpsWithoutIds();
  marked.subscribe((rows) => {
    if (!rows) changed = null;
    else for (const [id, row] of rows) changed?.set(id, row);
  });
  return () => {
    const rows = seenBumps === countBumpsWithoutIds() ? changed : null;
    changed = new Map();
    seenBumps = countBumpsWithoutIds();
    return rows;
  };
}

/** By id, the `changed_at` of the newest state that this device has written; null once deleted. */
const newestWritten = new Map<string, string | null>();

/** Responses can arrive in another order than their writes. After a delete, only a read can tell. */
function isNewest({ id, changed_at }: StoredRow): boolean {
  const newest = newestWritten.get(id);
  if (newest === null || (newest && newest > changed_at)) return false;
  newestWritten.set(id, changed_at);
  return true;
}

/** The last step of every successful write: notes the rows, bumps the epoch and publishes. */
export function finishWrite(
  ids: string[],
  change: LibraryChange,
  { bump = true, isRepair = false, isImport = false }: WriteOptions,
): void {
  if (!ids.length) return;
  const rows: ChangedRows = new Map(ids.map((id) => [id, undefined]));
  // A slow write can end after another member has signed in.
  const written = change.written?.filter(isOwnRecord);
  if (!isImport) written?.filter(isNewest).forEach((row) => rows.set(row.id, row));
  for (const id of change.removedIds ?? []) {
    rows.set(id, null);
    newestWritten.set(id, null);
  }
  marked.emit(rows);
  if (bump) bumpMarkedRows();
  if (isRepair || isImport) return;
  published.emit({ ...change, written });
}

type WriteRequest<Data> = {
  setHeader(name: string, value: string): unknown;
  throwOnError(): PromiseLike<{ data: Data }>;
};

/** Sends a write to the rows with these ids (null: not known beforehand). Throws its errors. */
export async function sendWrite<Data>(
  request: WriteRequest<Data>,
  ids: string[] | null,
  { isImport }: WriteOptions,
): Promise<Data> {
  if (isImport) request.setHeader('x-import', '1');
  try {
    return (await request.throwOnError()).data;
  } catch (error) {
    // The write may have arrived although its response did not.
    markChanged(ids);
    throw error;
  }
}
