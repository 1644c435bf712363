import { isOwnRecord } from '@/core/account/userChange';
import { createSignal, readBeside } from '@/core/async/signal';
import type { MediaType } from '@/core/backend/database';
import { bumpEpoch, getEpoch, invalidateAll } from '@/core/loading/epochs';

import type { LibraryRow } from './libraryRow';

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

const marked = createSignal<string[] | null>();
/** Bumps of the "watchlist" epoch that came with the ids of their rows, or without a known change. */
let bumpsWithIds = 0;

const countBumpsWithoutIds = () => getEpoch('watchlist') - bumpsWithIds;

/** Notes rows that may differ from their cached copy; null when it is not known which. */
export const markChanged = marked.emit;

/** Bumps the "watchlist" epoch for these rows only. A plain `bumpEpoch` costs a full read. */
export function bumpLibraryRows(ids: string[]): void {
  markChanged(ids);
  bumpsWithIds += 1;
  bumpEpoch('watchlist');
}

/** Makes every screen reload after a long absence. The library then reads what changed elsewhere. */
export function invalidateAfterAbsence(): void {
  // A domain that was never bumped is left alone.
  if (getEpoch('watchlist')) bumpsWithIds += 1;
  invalidateAll();
}

/**
 * Collects changed ids for one cache. Each call of the returned function hands over those noted since
 * the call before, or null when any row may have changed.
 */
export function trackChangedIds(): () => string[] | null {
  let changed: Set<string> | null = null;
  let seenBumps = countBumpsWithoutIds();
  marked.subscribe((ids) => {
    if (!ids) changed = null;
    else for (const id of ids) changed?.add(id);
  });
  return () => {
    const ids = changed && seenBumps === countBumpsWithoutIds() ? [...changed] : null;
    changed = new Set();
    seenBumps = countBumpsWithoutIds();
    return ids;
  };
}

/** The last step of every successful write: notes the ids, bumps the epoch and publishes. */
export function finishWrite(
  ids: string[],
  change: LibraryChange,
  { bump = true, isRepair = false, isImport = false }: WriteOptions,
): void {
  if (!ids.length) return;
  if (bump) bumpLibraryRows(ids);
  else markChanged(ids);
  if (isRepair || isImport) return;
  // A slow write can end after another member has signed in.
  published.emit({ ...change, written: change.written?.filter(isOwnRecord) });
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
