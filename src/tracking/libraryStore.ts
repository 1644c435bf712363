import { captureUser, onUserChange } from '@/core/account/userChange';
import { createQueue } from '@/core/async/queue';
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
import { type ChangedRows, markChanged, readBesideWrites, trackChanges } from './libraryChanges';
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

type CachedRow = Pick<LibraryRow, 'id' | 'created_at' | 'revision'>;

/** Throws after a failed read, so that a screen keeps what it shows. The store has logged the cause. */
export function wholeRows<Row>({ rows, cutShort }: LibrarySnapshot<Row>): Row[] {
  if (cutShort) throw new Error('The library could not be read.');
  return rows;
}

const failedRead = () => ({ rows: [], cutShort: true, readAt: 0 });

/** The backend's time of the last check for changes: the next one covers the time since. */
let checkedUntil: string | undefined;
const checkOnce = createInFlight<Map<string, number>>();
onUserChange(() => {
  checkedUntil = undefined;
});

/** Marks the rows that any device has changed since the last check, and returns the number of rows by type. */
function checkForChanges(): Promise<Map<string, number>> {
  const isSameUser = captureUser();
  // Series and films share a request when they load together.
  return checkOnce(`${checkedUntil}`, async () => {
    const changes = await fetchLibraryChanges(checkedUntil);
    if (isSameUser()) {
      checkedUntil = changes[0]?.read_at;
      markChanged(changes.flatMap(({ changed_ids }) => changed_ids));
    }
    return new Map(changes.map(({ media_type, total }) => [media_type, total]));
  });
}

/** Whether a cache holds the row with this id, by the cache's media type. */
const holders = new Map<MediaType, (id: string) => boolean>();

function newestFirst(one: CachedRow, other: CachedRow): number {
  if (one.created_at !== other.created_at) return one.created_at < other.created_at ? 1 : -1;
  return one.id < other.id ? 1 : -1;
}

/** Drops the removed ids, then adds or replaces rows. The others keep their identity. */
function withRows<Row extends CachedRow>(rows: Row[], newer: Row[], removedIds: string[]): Row[] {
  if (!newer.length && !removedIds.length) return rows;
  const byId = new Map(rows.map((row) => [row.id, row]));
  for (const id of removedIds) byId.delete(id);
  for (const row of newer) {
    if (row.revision >= (byId.get(row.id)?.revision ?? 0)) byId.set(row.id, row);
  }
  return [...byId.values()].sort(newestFirst);
}

/** Caches the signed-in user's rows of one media type, as they are stored. */
function createLibraryStore<Type extends MediaType>(
  type: Type,
  columns: readonly (keyof StoredRow)[],
  fetchAll: () => Promise<FetchedRows<RowOfType[Type]>>,
) {
  type Row = RowOfType[Type];
  const takeAllChanges = trackChanges();
  let cached: LibrarySnapshot<Row> | null = null;
  let lastFailure: LibrarySnapshot<Row> | null = null;
  let isInvalidated = false;
  let enqueue = createQueue();

  onUserChange(() => {
    cached = null;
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

  holders.set(type, (id) => cached?.rows.some((row) => row.id === id) === true);

  /** The changed rows, without those known to be of the other media type. */
  function takeChanges(): ChangedRows | null {
    const others = [...holders].flatMap(([other, holds]) => (other === type ? [] : holds));
    const changes = takeAllChanges();
    return changes && new Map([...changes].filter(([id]) => !others.some((holds) => holds(id))));
  }

  async function readAll(startedAt: number): Promise<LibrarySnapshot<Row>> {
    const rows = await fetchAll();
    const cutShort = rows.cutShort === true;
    return { rows, cutShort, readAt: cutShort ? 0 : startedAt };
  }

  async function readChanged(
    base: LibrarySnapshot<Row>,
    known: ChangedRows,
    total: number | undefined,
  ): Promise<LibrarySnapshot<Row> | null> {
    const found = total === undefined ? new Map() : takeChanges();
    if (!found) return null;
    const changes: ChangedRows = new Map([...known, ...found]);
    const idsOf = (kind: null | undefined) =>
      [...changes].flatMap(([id, row]) => (row === kind ? id : []));
    const ids = idsOf(undefined);
    if (ids.length > MAX_PARTIAL_ROWS) return null;
    const read = ids.length ? await fetchWatchlistRows(type, ids) : [];
    // An id that does not come back was deleted.
    const current = withRows(base.rows, reconcileById(base.rows, read), ids);
    const written = [...changes.values()].filter((row) => !!row);
    const rows = applyChange(current, { written, removedIds: idsOf(null) });
    // Rows deleted on another device show in the total alone.
    return total === undefined || total === rows.length ? { ...base, rows } : null;
  }

  async function read(maxAgeMs: number): Promise<LibrarySnapshot<Row>> {
    const startedAt = Date.now();
    const changes = takeChanges();
    const base = isInvalidated || !checkedUntil ? null : cached;
    isInvalidated = false;
    if (!checkedUntil) {
      // Its time is where the next check starts. Without one, everything is read again.
      const checking = checkForChanges().catch((error) =>
        logWarning('[progress] library check failed:', error),
      );
      return (await Promise.all([readAll(startedAt), checking]))[0];
    }
    if (!base || !changes) return readAll(startedAt);
    const isCurrent = startedAt - base.readAt < maxAgeMs;
    try {
      const total = isCurrent ? undefined : (await checkForChanges()).get(type);
      const changed = await readChanged(base, changes, total);
      if (changed) return isCurrent ? changed : { ...changed, readAt: startedAt };
      takeChanges();
      return await readAll(startedAt);
    } catch (error) {
      logWarning('[progress] watchlist load failed:', error);
      return failedRead();
    }
  }

  async function sync(maxAgeMs: number, isSameUser: () => boolean): Promise<LibrarySnapshot<Row>> {
    if (!isSameUser()) return failedRead();
    const current = await readBesideWrites(
      () => read(maxAgeMs),
      (snapshot, change) => ({ ...snapshot, rows: applyChange(snapshot.rows, change) }),
    );
    if (!isSameUser()) return failedRead();
    cached = current.cutShort ? null : current;
    if (current.cutShort) lastFailure = current;
    return current;
  }

  return {
    /**
     * The current rows. This device's writes since the last call are known; after `maxAgeMs` those of
     * other devices are read too. Reads everything when it is not known what has changed. Never rejects.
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
    readAt: () => cached?.readAt ?? 0,
    /** Applies a published write to a screen's own list; the same list when it is not affected. */
    applyChange,
  };
}

export const librarySeries = createLibraryStore('tv', TV_COLUMNS, fetchAllWatchlistTv);
export const libraryFilms = createLibraryStore('movie', FILM_COLUMNS, fetchAllWatchlistFilms);
