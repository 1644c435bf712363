import { isOwnRecord, onUserChange } from '@/core/account/userChange';
import { createSignal, readBeside } from '@/core/async/signal';
import type { MediaType } from '@/core/backend/database';
import { bumpEpoch, onEpochBump } from '@/core/loading/epochs';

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
export type StoredChange = { written: StoredRow[]; removedIds: string[] };

const stored = createSignal<StoredChange>();

/** For caches of the library: hears the rows of every write of this device. */
export const onStoredChange = stored.subscribe;

let rechecks = 0;
let changedAt = 0;
onUserChange(() => (changedAt = 0));

/** Rises whenever the caches may lack a change. Their next load then asks the backend what has changed. */
export const getRechecks = () => rechecks;

/** When this device last wrote to the member's library or found a change in it; 0 for never. */
export const libraryChangedAt = () => changedAt;

export const noteLibraryChange = () => void (changedAt = Date.now());

/** Call it after a write whose rows are not known, or at a sign of one by another device. */
export function recheckLibrary(): void {
  rechecks += 1;
  noteLibraryChange();
}

onEpochBump((domain) => {
  if (domain === 'watchlist') recheckLibrary();
});

/** By id, the `changed_at` of the newest state that this device has written; null once deleted. */
const newestWritten = new Map<string, string | null>();

/** Responses can arrive in another order than their writes. After a delete, only a read can tell. */
function isNewest({ id, changed_at }: StoredRow): boolean {
  const newest = newestWritten.get(id);
  if (newest === null || (newest && newest > changed_at)) return false;
  newestWritten.set(id, changed_at);
  return true;
}

/** The last step of every successful write: tells the caches, bumps the epoch and publishes. */
export function finishWrite(
  ids: string[],
  change: LibraryChange,
  { bump = true, isRepair = false, isImport = false }: WriteOptions,
): void {
  if (!ids.length) return;
  // A slow write can end after another member has signed in.
  const written = change.written?.filter(isOwnRecord);
  const { removedIds = [] } = change;
  const newest = isImport ? [] : (written ?? []).filter(isNewest);
  for (const id of removedIds) newestWritten.set(id, null);
  stored.emit({ written: newest, removedIds });

  if (bump) {
    bumpEpoch('watchlist');
    // The caches know this write already, so its own bump asks for no check.
    rechecks -= 1;
  }
  if (newest.length + removedIds.length < ids.length) recheckLibrary();
  else noteLibraryChange();
  if (isRepair || isImport) return;
  published.emit({ ...change, written });
}

type WriteRequest<Data> = {
  setHeader(name: string, value: string): unknown;
  throwOnError(): PromiseLike<{ data: Data }>;
};

/** Sends a write to the library. Throws its errors. */
export async function sendWrite<Data>(
  request: WriteRequest<Data>,
  { bump = true, isRepair, isImport }: WriteOptions,
): Promise<Data> {
  if (isImport) request.setHeader('x-import', '1');
  try {
    return (await request.throwOnError()).data;
  } catch (error) {
    // The write may have arrived although its response did not.
    if (bump && !isRepair) bumpEpoch('watchlist');
    else recheckLibrary();
    throw error;
  }
}
