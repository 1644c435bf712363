import { captureUser, onUserChange } from '@/core/account/userChange';
import { inBatches } from '@/core/async/inBatches';
import { createSignal } from '@/core/async/signal';
import { createStore } from '@/core/async/store';
import { chunk } from '@/core/backend/bulkReads';
import { DAY_MS, HOUR_MS, isExpired, timeOrZero } from '@/core/values/calendarDay';
import { pickHomeWakeCandidates } from '@/tracking/continue/repairRules';
import { byLastProgress } from '@/tracking/continue/selection';
import { isFollowed, type LibraryTvRow } from '@/tracking/libraryRow';
import { librarySeries } from '@/tracking/libraryStore';
import { checkDueAt, RECHECK_MS } from '@/tracking/progress/checkDue';
import { hasEnded } from '@/tracking/rowFields';

import { processShow, type RefreshedRow } from './processShow';

/** An ended series is seldom revived. Continue counts an episode as new for as long. */
const ENDED_RECHECK_MS = 7 * DAY_MS;
/** However long the library is, and however often the app is opened. */
const MAX_PER_HOUR = 40;
const URGENT_CHECKS = 8;
const ROWS_AT_ONCE = 4;

/** An import can't tell whether a series that was put away had been finished. Once the catalogue has, it is left alone. */
const isUndecided = (row: LibraryTvRow) => row.status === 'dropped' && !row.next_checked_at;

const isChecked = (row: LibraryTvRow) => isFollowed(row) || isUndecided(row);

/**
 * The series that the catalogue is asked about: first those that seem to have a new episode, then those whose
 * check is the longest overdue.
 */
export function dueSeries(rows: LibraryTvRow[], now = new Date()): LibraryTvRow[] {
  const justChecked = rows.filter(
    (row) => !isExpired(timeOrZero(row.next_checked_at), HOUR_MS, now.getTime()),
  );
  // Those of an import were never checked. Until they are, nobody knows which are finished, or go on.
  const unchecked = rows.filter((row) => isChecked(row) && !row.next_checked_at);
  const left = Math.max(MAX_PER_HOUR - justChecked.length, unchecked.length);
  if (left <= 0) return [];

  const due = rows
    .filter(isChecked)
    .map((row) => ({
      row,
      dueAt: checkDueAt(row, now, hasEnded(row) ? ENDED_RECHECK_MS : RECHECK_MS),
    }))
    .filter(({ dueAt }) => dueAt <= now.getTime())
    .sort((one, other) => one.dueAt - other.dueAt || byLastProgress(one.row, other.row))
    .map(({ row }) => row);
  return [...new Set([...pickHomeWakeCandidates(due, undefined, now), ...due])].slice(0, left);
}

const refreshed = createSignal<RefreshedRow[]>();

/** Reports the results of `refreshSeries`, whichever screen called it. `useLibraryChanges` reports no repairs. */
export const onSeriesRefreshed = refreshed.subscribe;

/** Brings stored rows up to date with the catalogue, and resolves with whether that worked for any. Never rejects. */
export async function refreshSeries(rows: LibraryTvRow[]): Promise<boolean> {
  const isSameUser = captureUser();
  const results = await inBatches(rows, ROWS_AT_ONCE, async (row) =>
    isSameUser() ? processShow(row) : null,
  );
  const found = results.flatMap((result) => result ?? []);
  if (!found.length || !isSameUser()) return false;
  refreshed.emit(found);
  return true;
}

/** The checks under way, which all screens share. */
export const checks = createStore<{ running: Promise<boolean> | null }>({ running: null });
onUserChange(() => checks.set({ running: null }));

async function refreshByUrgency(due: LibraryTvRow[]): Promise<boolean> {
  // A catalogue that answers for none of the first is not asked about the others until the next visit.
  if (!(await refreshSeries(due.slice(0, URGENT_CHECKS)))) return false;
  // Air times arrive slowly for many series, so the screens get the results in parts.
  for (const rows of chunk(due.slice(URGENT_CHECKS), URGENT_CHECKS))
    if (!(await refreshSeries(rows))) break;
  return true;
}

/**
 * Asks the catalogue about the series whose turn it is, and resolves with whether it knew any. Never rejects.
 * Call it after the library has been read; `useSeriesChecks` shows the results.
 */
export async function checkDueSeries(): Promise<boolean> {
  const { running } = checks.get();
  if (running) return running;
  const due = dueSeries(librarySeries.getRows());
  if (!due.length) return false;
  const started = refreshByUrgency(due).finally(() => {
    if (checks.get().running === started) checks.set({ running: null });
  });
  checks.set({ running: started });
  return started;
}
