import { captureUser, onUserChange } from '@/core/account/userChange';
import { createQueue } from '@/core/async/queue';
import { createSignal } from '@/core/async/signal';
import type { MediaType } from '@/core/backend/database';
import { createInFlight } from '@/core/loading/memoryCache';
import { logWarning } from '@/core/log';
import { isExpired, MINUTE_MS } from '@/core/values/calendarDay';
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
  libraryChangedAt,
  noteLibraryChange,
  onStoredChange,
  type StoredChange,
} from './libraryChanges';
import { FILM_COLUMNS, type LibraryRow, type StoredRow, TV_COLUMNS } from './libraryRow';

/** After this long, screens ask what other devices have changed; this device's own writes always show. */
export const LIBRARY_GATE_TTL_MS = MINUTE_MS;

/** Above this many changed rows, a full read takes fewer requests. The backend lists a few more. */
const MAX_PARTIAL_ROWS = 450;

export type LibrarySnapshot<Row> = {
  /** Newest first. */
  rows: Row[];
  /** A request failed: `rows` holds only what was read before that. */
  cutShort: boolean;
  /** When the last comparison with the backend began; 0 when cut short. */
  readAt: number;
};

type CachedRow = Pick<LibraryRow, 'id' | 'tmdb_id' | 'created_at' | 'revision'>;

/** Throws after a failed read, so that a screen keeps what it shows. The store has logged the cause. */
export function wholeRows<Row>({ rows, cutShort }: LibrarySnapshot<Row>): Row[] {
  if (cutShort) throw new Error('The library could not be read.');
  return rows;
}

const NOTHING_READ = { rows: [], cutShort: false, readAt: 0 };
const failedRead = () => ({ rows: [], cutShort: true, readAt: 0 });

/**
 * Asks the backend what any device has changed since the last answer. An answer covers series and films:
 * what the store that asked does not need waits here for the other.
 */
function createComparison() {
  const share = createInFlight<void>();
  const unread = new Map<string, Set<string>>();
  const totals = new Map<string, number>();
  let comparedUntil: string | undefined;
  return {
    /** The first answer only sets the time to compare with. */
    hasBegun: () => comparedUntil !== undefined,
    ask: () =>
      // A request from before the last known change may miss it.
      share(`${libraryChangedAt()}`, async () => {
        const changes = await fetchLibraryChanges(comparedUntil);
        comparedUntil = changes[0]?.read_at;
        for (const { media_type, total, changed_ids } of changes) {
          totals.set(media_type, total);
          unread.set(media_type, new Set([...(unread.get(media_type) ?? []), ...changed_ids]));
          if (changed_ids.length) noteLibraryChange();
        }
      }),
    totalOf: (type: MediaType) => totals.get(type),
    unreadIds: (type: MediaType) => [...(unread.get(type) ?? [])],
    markRead: (type: MediaType, ids: string[]) => ids.forEach((id) => unread.get(type)?.delete(id)),
  };
}

type Comparison = ReturnType<typeof createComparison>;

let comparison = createComparison();
onUserChange(() => {
  comparison = createComparison();
});

function newestFirst(one: CachedRow, other: CachedRow): number {
  if (one.created_at !== other.created_at) return one.created_at < other.created_at ? 1 : -1;
  return one.id < other.id ? 1 : -1;
}

/** Replaces, drops and adds rows. The others keep their identity, and so does a list that stays the same. */
function withRows<Row extends CachedRow>(rows: Row[], newer: Row[], removedIds: string[]): Row[] {
  if (!newer.length && !removedIds.length) return rows;
  const removed = new Set(removedIds);
  // By title: one that another device has removed can be added again here, with a new id.
  const added = new Map(newer.map((row) => [row.tmdb_id, row]));
  const kept = rows.flatMap((held) => {
    const row = added.get(held.tmdb_id);
    if (!row) return removed.has(held.id) ? [] : held;
    added.delete(held.tmdb_id);
    const isOlder = held.id === row.id && row.revision < held.revision;
    return isOlder ? held : reconcileById([held], [row]);
  });
  const isSame = kept.length === rows.length && kept.every((row, index) => row === rows[index]);
  return isSame && !added.size ? rows : [...kept, ...added.values()].sort(newestFirst);
}

/** Caches the signed-in user's rows of one media type, as they are stored. */
function createLibraryStore<Type extends MediaType>(
  type: Type,
  columns: readonly (keyof StoredRow)[],
  fetchAll: () => Promise<FetchedRows<RowOfType[Type]>>,
) {
  type Row = RowOfType[Type];
  const changed = createSignal();
  let cached: LibrarySnapshot<Row> = NOTHING_READ;
  /** This device's writes since the last read began: its response may lack them. */
  let writes: StoredChange[] = [];
  let isOutdated = false;
  let needsFullRead = true;
  let lastFailure: LibrarySnapshot<Row> | null = null;
  let enqueue = createQueue();

  onUserChange(() => {
    cached = NOTHING_READ;
    needsFullRead = true;
    lastFailure = null;
    enqueue = createQueue();
    changed.emit();
  });

  function applyChange(rows: Row[], { written = [], removedIds = [] }: StoredChange): Row[] {
    const narrowed = written
      .filter((row) => row.media_type === type)
      .map((row) => Object.fromEntries(columns.map((column) => [column, row[column]])) as Row);
    return withRows(rows, narrowed, removedIds);
  }

  const withChange = (snapshot: LibrarySnapshot<Row>, change: StoredChange) => ({
    ...snapshot,
    rows: applyChange(snapshot.rows, change),
  });
  onStoredChange((change) => {
    if (!change) {
      isOutdated = true;
      return;
    }
    writes.push(change);
    cached = withChange(cached, change);
    changed.emit();
  });

  async function readAll(source: Comparison): Promise<FetchedRows<Row>> {
    const ids = source.unreadIds(type);
    // Until one succeeds, there is nothing to compare with, and each read is a full one.
    const begin = () =>
      source.ask().catch((error) => logWarning('[progress] library check failed:', error));
    const [rows] = await Promise.all([fetchAll(), source.hasBegun() || begin()]);
    if (!rows.cutShort) source.markRead(type, ids);
    return rows;
  }

  /** Null when too much has changed, or another device has deleted rows. */
  async function readChanged(source: Comparison, held: Row[]): Promise<Row[] | null> {
    await source.ask();
    const ids = source.unreadIds(type);
    if (ids.length > MAX_PARTIAL_ROWS) return null;
    // An id that does not come back was deleted.
    const read = await fetchWatchlistRows(type, ids);
    const rows = withRows(held, read, ids);
    if (rows.length !== source.totalOf(type)) return null;
    source.markRead(type, ids);
    return rows;
  }

  async function read(isPartial: boolean): Promise<LibrarySnapshot<Row>> {
    const readAt = Date.now();
    const source = comparison;
    try {
      const changed = isPartial && source.hasBegun() && (await readChanged(source, cached.rows));
      if (changed) return { rows: changed, cutShort: false, readAt };
      const rows: FetchedRows<Row> = await readAll(source);
      return rows.cutShort
        ? { rows, cutShort: true, readAt: 0 }
        : { rows, cutShort: false, readAt };
    } catch (error) {
      logWarning('[progress] watchlist load failed:', error);
      return failedRead();
    }
  }

  async function sync(maxAgeMs: number, isSameUser: () => boolean): Promise<LibrarySnapshot<Row>> {
    if (!isSameUser()) return failedRead();
    const isPartial = !needsFullRead;
    if (isPartial && !isOutdated && !isExpired(cached.readAt, maxAgeMs)) return cached;
    writes = [];
    isOutdated = false;
    needsFullRead = false;
    const response = await read(isPartial);
    if (!isSameUser()) return failedRead();
    const current = writes.reduce(withChange, response);
    if (current.cutShort) {
      // The next load tries again.
      lastFailure = current;
      isOutdated = true;
      needsFullRead ||= !isPartial;
      cached = { ...cached, readAt: 0 };
    } else {
      cached = current;
    }
    changed.emit();
    return current;
  }

  return {
    /**
     * The current rows. This device's writes are known; after `maxAgeMs`, or a bump from elsewhere, the
     * backend is asked what other devices have changed. Never rejects.
     */
    load(maxAgeMs = LIBRARY_GATE_TTL_MS): Promise<LibrarySnapshot<Row>> {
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
      needsFullRead = true;
    },
    /** For a screen's gate: a load without a request does not restart its time to live. */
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

/** The series and the films, in this order. */
export const loadLibrary = (maxAgeMs?: number) =>
  Promise.all([librarySeries.load(maxAgeMs), libraryFilms.load(maxAgeMs)]);
