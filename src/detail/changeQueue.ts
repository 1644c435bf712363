import type { EpisodeKey } from '@/catalog/episodeKeys';
import { captureUser } from '@/core/account/userChange';
import { createQueue, type Queue } from '@/core/async/queue';
import { createStore, type Store } from '@/core/async/store';
import type { LibraryStatus } from '@/core/backend/database';
import { clamp } from '@/core/values/clamp';
import { keysOrAssumed } from '@/tracking/countedProgress';
import { isSeen, type LibraryRow, MAX_REWATCHES } from '@/tracking/libraryRow';
import { withStoredAirInstant } from '@/tracking/progress/airInstant';

import { alertFailure, type FailureAlert, InsertError } from './alerts';
import type { CatalogueState } from './catalogueState';

// Both title pages show the stored library row with their optimistic changes laid over it. Every read and
// write of that row goes through one queue: a second tap finds the row that the first one wrote, and no
// late response brings back an older state.

/** What a title page shows of a library row. */
export type ShownRow = {
  /** Null while the title has no row. */
  id: string | null;
  status: LibraryStatus | null;
  watchedKeys: EpisodeKey[];
  rewatchKeys: EpisodeKey[];
  /** Finished rewatch passes. */
  rewatchPasses: number;
  isFavorite: boolean;
  lastProgressAt: string | null;
  /** The columns that no optimistic change touches: counts, up next and air schedule. */
  stored: Partial<LibraryRow>;
};

export type OptimisticChange = {
  /** What shows at once; without it the page changes only after the write. */
  apply?: (row: ShownRow) => ShownRow;
  /** Asked while the change shows, before it is queued; false takes it back. */
  confirm?: () => Promise<boolean>;
  /** Resolves with whether anything was written; throws when the request fails. */
  write: () => Promise<boolean>;
  /** The alert when `write` throws. */
  failure: FailureAlert;
  /**
   * A failed tick of a series keeps showing until the row is next read, and is written again before the
   * next tick or status. Any other failed change is rolled back: a film has no next tick.
   */
  isTick?: boolean;
  /** Whether the member chooses a status, which failed ticks would hide. */
  setsStatus?: boolean;
};

type PendingChange = { change: OptimisticChange; hasFailed: boolean };

export type RowState = CatalogueState & {
  /** The row as last read or written, or as the route passed it. */
  row: ShownRow;
  /** False until it is known whether the title has a row, and what is ticked in it. */
  hasKeys: boolean;
  pending: PendingChange[];
};

export type RowPage<State extends RowState = RowState> = Store<State> & {
  enqueue: Queue;
  /** False once the user who opened the page has signed out. */
  isSameUser: () => boolean;
  /** Whether no change is being saved, or waits for the connection to come back. */
  isSettled: () => boolean;
};

/** A film keeps its key when it is planned again, but is ticked only while it counts as seen. */
function tickedKeys(row: Partial<LibraryRow>): EpisodeKey[] {
  const isToSee = row.media_type === 'movie' && !isSeen(row);
  return isToSee ? [] : (row.watched_episodes ?? []);
}

/** Takes a whole row, part of one, or an empty object for a title without a row. */
function toShownRow(row: Partial<LibraryRow>): ShownRow {
  return {
    id: row.id ?? null,
    status: row.status ?? null,
    watchedKeys: tickedKeys(row),
    rewatchKeys: row.rewatch_episodes ?? [],
    rewatchPasses: clamp(Number(row.rewatch_count) || 0, 0, MAX_REWATCHES),
    isFavorite: row.is_favorite ?? false,
    lastProgressAt: row.last_progress_at ?? null,
    stored: row,
  };
}

export function createRowPage<Own extends CatalogueState>(
  own: Own,
  routeRow: Partial<LibraryRow> = {},
): RowPage<Own & RowState> {
  const store = createStore<Own & RowState>({
    ...own,
    row: toShownRow(routeRow),
    hasKeys: Array.isArray(routeRow.watched_episodes),
    pending: [],
  });
  const isSettled = () => !store.get().pending.length;
  return { ...store, enqueue: createQueue(), isSameUser: captureUser(), isSettled };
}

/** None while only a part of the row is known, without its keys. */
export function ticksOf(
  { details, seasons, mediaType }: CatalogueState,
  row: Partial<LibraryRow>,
): EpisodeKey[] {
  if (mediaType === 'movie' || !row.watched_episodes) return tickedKeys(row);
  return keysOrAssumed({ ...row, media_type: 'tv' }, details?.seasons, seasons);
}

export function withPendingChanges(state: RowState): ShownRow {
  const { row, pending } = state;
  const stored = ticksOf(state, row.stored);
  // Explore's page of a title that is not added yet lends the row its own ticks.
  const watchedKeys = stored.length ? stored : row.watchedKeys;
  return pending.reduce((changed, { change }) => change.apply?.(changed) ?? changed, {
    ...row,
    watchedKeys,
  });
}

export function shownRow(page: RowPage): ShownRow {
  return withPendingChanges(page.get());
}

/** The details with the air instant that the row knows, where TMDB gives only a date. */
export function timedDetails({ details, row }: RowState) {
  return details && withStoredAirInstant(details, row.stored);
}

export function setStoredRow(page: RowPage, row: Partial<LibraryRow>): void {
  page.set({ row: toShownRow(row), hasKeys: true });
}

export function dropFailedChanges(page: RowPage): void {
  page.set({ pending: page.get().pending.filter(({ hasFailed }) => !hasFailed) });
}

/** Removes a pending change, or keeps it as failed. */
function settleChange(page: RowPage, change: OptimisticChange, isKept = false): void {
  const pending = page.get().pending.flatMap((one) => {
    if (one.change !== change) return one;
    return isKept ? { change, hasFailed: true } : [];
  });
  page.set({ pending });
}

async function retryFailedChanges(page: RowPage): Promise<void> {
  for (const { change, hasFailed } of page.get().pending) {
    if (!hasFailed) continue;
    await change.write();
    settleChange(page, change);
  }
}

/** Shows a change at once and queues its write. Resolves with whether it was written; never rejects. */
export async function submitChange(page: RowPage, change: OptimisticChange): Promise<boolean> {
  page.set({ pending: [...page.get().pending, { change, hasFailed: false }] });
  if (change.confirm && !(await change.confirm())) {
    settleChange(page, change);
    return false;
  }
  return page.enqueue(async () => {
    if (!page.isSameUser()) return false;
    try {
      if (change.isTick) await retryFailedChanges(page);
      // Ticks that are refused again don't keep the member from another status.
      if (change.setsStatus) await retryFailedChanges(page).catch(() => {});
      const isWritten = await change.write();
      settleChange(page, change);
      if (isWritten && change.setsStatus) dropFailedChanges(page);
      return isWritten && page.isSameUser();
    } catch (error) {
      settleChange(page, change, change.isTick && page.get().mediaType === 'tv');
      if (page.isSameUser())
        alertFailure(error instanceof InsertError ? 'addTitle' : change.failure);
      return false;
    }
  });
}
