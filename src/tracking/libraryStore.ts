import { captureUser, onUserChange } from '@/core/account/userChange';
import { createQueue } from '@/core/async/queue';
import { createSignal } from '@/core/async/signal';
import type { MediaType } from '@/core/backend/database';
import { createInFlight } from '@/core/loading/memoryCache';
import { logWarning } from '@/core/log';
import { reconcileById } from '@/ui/list/reconcileById';

import {
  fetchAllWatchlistFilms,
  fetchAllWatchlistTv,
  type FetchedRows,
  fetchLibraryChanges,
  fetchWatchlistRows,
  type RowOfType,
} from './fetchWatchlist';
import {
  getRechecks,
  noteLibraryChange,
  onStoredChange,
  type StoredChange,
} from './libraryChanges';
import { FILM_COLUMNS, type LibraryRow, type StoredRow, TV_COLUMNS } from './libraryRow';

/** Above this many changed rows, a full read takes fewer requests. The backend lists a few more. */
const MAX_PARTIAL_ROWS = 450;

export type LibrarySnapshot<Row> = {
  /** Newest first. Shared between screens: copy a row before changing it in place. */
  rows: Row[];
  /** A request failed: `rows` holds only what was read before that. */
  cutShort: boolean;
  /** When they were last compared with the backend, which began then; 0 when cut short. */
  readAt: number;
};

type CachedRow = Pick<LibraryRow, 'id' | 'tmdb_id' | 'created_at' | 'revision'>;

/** Throws after a failed read, so that a screen keeps what it shows. The store has logged the cause. */
export function wholeRows<Row>({ rows, cutShort }: LibrarySnapshot<Row>): Row[] {
  if (cutShort) throw new Error('The library could not be read.');
  return rows;
}

const failedRead = () => ({ rows: [], cutShort: true, readAt: 0 });

const checkOnce = createInFlight<Awaited<ReturnType<typeof fetchLibraryChanges>>>();

/** Series and films share a request when they load together. */
const findChanges = (since?: string) => checkOnce(`${since}`, () => fetchLibraryChanges(since));

function newestFirst(one: CachedRow, other: CachedRow): number {
  if (one.created_at !== other.created_at) return one.created_at < other.created_at ? 1 : -1;
  return one.id < other.id ? 1 : -1;
}

/** Drops the removed ids, then adds or replaces rows. The others keep their identity. */
function withRows<Row extends CachedRow>(rows: Row[], newer: Row[], removedIds: string[]): Row[] {
  const removed = new Set(removedIds);
  const kept = rows.filter(({ id }) => !removed.has(id));
  if (!newer.length && kept.length === rows.length) return rows;
  // By title: one that another device has removed can be added again here, with a new id.
  const byTitle = new Map(kept.map((row) => [row.tmdb_id, row]));
  for (const row of newer) {
    const held = byTitle.get(row.tmdb_id);
    if (held?.id !== row.id || row.revision >= held.revision) byTitle.set(row.tmdb_id, row);
  }
  return [...byTitle.values()].sort(newestFirst);
}

/** Caches the signed-in user's rows of one media type, as they are stored. */
function createLibraryStore<Type extends MediaType>(
  type: Type,
  columns: readonly (keyof StoredRow)[],
  fetchAll: () => Promise<FetchedRows<RowOfType[Type]>>,
) {
  type Row = RowOfType[Type];
  const changed = createSignal();
  /** Until a read has succeeded, and after one has failed, it is marked as cut short: only `getRows` uses it. */
  let cached: LibrarySnapshot<Row> = failedRead();
  /** This device's writes since the last read began: its response may lack them. */
  let writes: StoredChange[] = [];
  /** The backend's time of the last comparison: the next one covers the time since. */
  let comparedUntil: string | undefined;
  let seenRechecks = 0;
  let lastFailure: LibrarySnapshot<Row> | null = null;
  let isInvalidated = false;
  let enqueue = createQueue();

  onUserChange(() => {
    cached = failedRead();
    comparedUntil = undefined;
    lastFailure = null;
    enqueue = createQueue();
  });

  function applyChange(
    rows: Row[],
    { written = [], removedIds = [] }: { written?: StoredRow[]; removedIds?: string[] },
  ): Row[] {
    const narrowed = written
      .filter((row) => row.media_type === type)
      .map((row) => Object.fromEntries(columns.map((column) => [column, row[column]])) as Row);
    return withRows(rows, reconcileById(rows, narrowed), removedIds);
  }

  const withChange = (snapshot: LibrarySnapshot<Row>, change: StoredChange) => ({
    ...snapshot,
    rows: applyChange(snapshot.rows, change),
  });
  onStoredChange((change) => {
    writes.push(change);
    cached = withChange(cached, change);
    changed.emit();
  });

  async function startComparing(): Promise<void> {
    try {
      comparedUntil = (await findChanges())[0]?.read_at;
    } catch (error) {
      // The next load reads everything again.
      logWarning('[progress] library check failed:', error);
    }
  }

  async function readAll(startedAt: number): Promise<LibrarySnapshot<Row>> {
    const [rows] = await Promise.all([fetchAll(), comparedUntil ? null : startComparing()]);
    const cutShort = rows.cutShort === true;
    return { rows, cutShort, readAt: cutShort ? 0 : startedAt };
  }

  /** Null when too much has changed since, or another device has deleted rows. */
  async function readChanged(held: Row[], startedAt: number): Promise<LibrarySnapshot<Row> | null> {
    const changes = await findChanges(comparedUntil);
    const own = changes.find((change) => change.media_type === type);
    if (!own) return null;
    // Whatever goes wrong from here on ends in a full read.
    comparedUntil = own.read_at;
    const ids = own.changed_ids;
    if (ids.length > MAX_PARTIAL_ROWS) return null;
    if (ids.length) noteLibraryChange();
    // An id that does not come back was deleted.
    const read = await fetchWatchlistRows(type, ids);
    const rows = withRows(held, reconcileById(held, read), ids);
    if (rows.length !== own.total) return null;
    return { rows, cutShort: false, readAt: startedAt };
  }

  async function read(maxAgeMs: number): Promise<LibrarySnapshot<Row>> {
    const startedAt = Date.now();
    const base = isInvalidated || cached.cutShort ? null : cached;
    const isCurrent = seenRechecks === getRechecks() && startedAt - (base?.readAt ?? 0) < maxAgeMs;
    if (base && isCurrent) return base;
    isInvalidated = false;
    seenRechecks = getRechecks();
    try {
      const changed = base && comparedUntil && (await readChanged(base.rows, startedAt));
      return changed || (await readAll(startedAt));
    } catch (error) {
      logWarning('[progress] watchlist load failed:', error);
      return failedRead();
    }
  }

  async function sync(maxAgeMs: number, isSameUser: () => boolean): Promise<LibrarySnapshot<Row>> {
    if (!isSameUser()) return failedRead();
    writes = [];
    const response = await read(maxAgeMs);
    if (!isSameUser()) return failedRead();
    const current = writes.reduce(withChange, response);
    if (current.cutShort) lastFailure = current;
    cached = current.cutShort ? { ...current, rows: cached.rows } : current;
    changed.emit();
    return current;
  }

  return {
    /**
     * The current rows. This device's writes are known; after `maxAgeMs`, or a bump from elsewhere, the backend
     * is asked what other devices have changed. Never rejects.
     */
    load(maxAgeMs: number): Promise<LibrarySnapshot<Row>> {
      const isSameUser = captureUser();
      const earlierFailure = lastFailure;
      return enqueue(async () => {
        // Offline every read takes seconds to fail: those who waited behind one share its result.
        if (lastFailure && lastFailure !== earlierFailure && isSameUser()) return lastFailure;
        return sync(maxAgeMs, isSameUser);
      });
    },
    /** Makes the next load a full read, for pull to refresh. */
    invalidate(): void {
      isInvalidated = true;
    },
    /** For a screen's gate, so that a partial read does not restart its time to live. */
    readAt: () => cached.readAt,
    /** The rows of the last successful load, with the writes since. */
    getRows: () => cached.rows,
    /** Hears that `getRows` may have changed. */
    subscribe: changed.subscribe,
    /** Applies a published write to a screen's own list; the same list when it is not affected. */
    applyChange,
  };
}

export const librarySeries = createLibraryStore('tv', TV_COLUMNS, fetchAllWatchlistTv);
export const libraryFilms = createLibraryStore('movie', FILM_COLUMNS, fetchAllWatchlistFilms);
