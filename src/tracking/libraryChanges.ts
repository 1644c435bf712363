import { isOwnRecord, onUserChange } from '@/core/account/userChange';
import { createSignal, readBeside } from '@/core/async/signal';
import type { MediaType } from '@/core/backend/database';
import { bumpEpoch, onEpochBump } from '@/core/loading/epochs';
import { writeOrConfirm } from '@/core/writing/writeOrConfirm';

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

/** What any write did to the stored rows, repairs included. */
export type StoredChange = { written?: StoredRow[]; removedIds?: string[] };

const stored = createSignal<StoredChange | null>();

/** For caches of the library: hears every change, and null when the backend has to be asked for it. */
export const onStoredChange = stored.subscribe;

let changedAt = 0;
onUserChange(() => (changedAt = 0));

/** When this device last wrote to the member's library or found a change in it; 0 for never. */
export const libraryChangedAt = () => changedAt;

export const noteLibraryChange = () => void (changedAt = Date.now());

/** Call it after a write whose rows are not known, or at a sign of one by another device. */
export function recheckLibrary(): void {
  noteLibraryChange();
  stored.emit(null);
}

/** True while `finishWrite` bumps the epoch: the caches know that write. */
let isKnownWrite = false;
onEpochBump((domain) => {
  if (domain === 'watchlist' && !isKnownWrite) recheckLibrary();
});

/** Responses can arrive in another order than their writes: drops a row after a newer state of it. */
function createOrder() {
  /** By id, the `changed_at` of the newest state; null once deleted. */
  const newest = new Map<string, string | null>();
  // A write that outlives its account finds its row gone.
  onUserChange(() => newest.clear());
  return (change: LibraryChange): LibraryChange => {
    for (const id of change.removedIds ?? []) newest.set(id, null);
    const written = change.written?.filter(({ id, changed_at }) => {
      const known = newest.get(id);
      if (known === null || (known && known > changed_at)) return false;
      newest.set(id, changed_at);
      return true;
    });
    return { ...change, written };
  };
}

const orderStored = createOrder();
/** By itself, as a later repair is not published. */
const orderPublished = createOrder();

/** The last step of every successful write: tells the caches, bumps the epoch and publishes. */
export function finishWrite(
  ids: string[],
  change: LibraryChange,
  { bump = true, isRepair = false, isImport = false }: WriteOptions,
): void {
  if (!ids.length) return;
  // A slow write can end after another member has signed in.
  const own = { ...change, written: change.written?.filter(isOwnRecord) };
  // The rows of an import are read together after it: one by one they would take too long to merge.
  if (!isImport) stored.emit(orderStored(own));
  const known = (change.written?.length ?? 0) + (change.removedIds?.length ?? 0);
  if (isImport || known < ids.length) recheckLibrary();
  else noteLibraryChange();
  if (bump) {
    isKnownWrite = true;
    bumpEpoch('watchlist');
    isKnownWrite = false;
  }
  if (!isRepair && !isImport) published.emit(orderPublished(own));
}

type WriteRequest<Data> = {
  setHeader(name: string, value: string): unknown;
  throwOnError(): PromiseLike<{ data: Data }>;
};

/**
 * Sends a write to the library. If its response is lost, `findStored` can look for what it has written.
 * Throws its errors.
 */
export async function sendWrite<Data>(
  request: WriteRequest<Data>,
  { bump = true, isRepair, isImport }: WriteOptions,
  findStored: () => Promise<Data | false | null> = async () => null,
): Promise<Data> {
  if (isImport) request.setHeader('x-import', '1');
  try {
    return await writeOrConfirm(async () => (await request.throwOnError()).data, findStored);
  } catch (error) {
    // The write may have arrived all the same, or arrive yet.
    if (bump && !isRepair) bumpEpoch('watchlist');
    else recheckLibrary();
    throw error;
  }
}
