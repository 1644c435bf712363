import { untilTvMazeHasRoom } from '@/catalog/tvmaze';
import { captureUser, onUserChange } from '@/core/account/userChange';
import { mapPool } from '@/core/async/mapPool';
import { createQueue } from '@/core/async/queue';
import { createSignal } from '@/core/async/signal';
import { createStore } from '@/core/async/store';
import { DAY_MS, HOUR_MS, isExpired, timeOrZero } from '@/core/values/calendarDay';
import { pickHomeWakeCandidates } from '@/tracking/continue/repairRules';
import { byLastProgress } from '@/tracking/continue/selection';
import { isFollowed, type LibraryTvRow } from '@/tracking/libraryRow';
import { librarySeries } from '@/tracking/libraryStore';
import { checkDueAt, RECHECK_MS } from '@/tracking/progress/checkDue';
import { hasEnded } from '@/tracking/rowFields';

import { markChecked, processShow, type RefreshedRow } from './processShow';

/** An ended series is seldom revived. Continue counts an episode as new for as long. */
const ENDED_RECHECK_MS = 7 * DAY_MS;
/** However long the library is, and however often the app is opened. */
const MAX_RECHECKS_PER_HOUR = 40;
/** A phone sends the backend five requests at a time. This leaves some to pages and ticks. */
const ROWS_AT_ONCE = 3;

/** An import can't tell whether a series that was put away had been finished. Once the catalogue has, it is left alone. */
const isUndecided = (row: LibraryTvRow) => row.status === 'dropped' && !row.next_checked_at;

const isChecked = (row: LibraryTvRow) => isFollowed(row) || isUndecided(row);

/**
 * The series that the catalogue is asked about: first those that seem to have a new episode, then
 * those whose check is the longest overdue. Those of an import are all among them: until they are
 * checked, nobody knows which are finished, or go on.
 */
export function dueSeries(rows: LibraryTvRow[], now = new Date()): LibraryTvRow[] {
  const justChecked = rows.filter(
    (row) => !isExpired(timeOrZero(row.next_checked_at), HOUR_MS, now.getTime()),
  );
  const due = rows
    .filter(isChecked)
    .map((row) => ({
      row,
      dueAt: checkDueAt(row, now, hasEnded(row) ? ENDED_RECHECK_MS : RECHECK_MS),
    }))
    .filter(({ dueAt }) => dueAt <= now.getTime())
    .sort((one, other) => one.dueAt - other.dueAt || byLastProgress(one.row, other.row))
    .map(({ row }) => row);
  let left = MAX_RECHECKS_PER_HOUR - justChecked.length;
  return [...new Set([...pickHomeWakeCandidates(due, undefined, now), ...due])].filter(
    (row) => !row.next_checked_at || left-- > 0,
  );
}

const refreshed = createSignal<RefreshedRow[]>();

/** Reports the results of `refreshSeries`, whichever screen called it. `useLibraryChanges` reports no repairs. */
export const onSeriesRefreshed = refreshed.subscribe;

/**
 * Brings stored rows up to date with the catalogue, and resolves with those for which that worked:
 * none after a change of account. Never rejects.
 */
export async function refreshSeries(
  rows: LibraryTvRow[],
  airTimesWaitMs?: number,
): Promise<RefreshedRow[]> {
  const isSameUser = captureUser();
  const results = await mapPool(rows, ROWS_AT_ONCE, async (row) =>
    isSameUser() ? processShow(row, airTimesWaitMs) : null,
  );
  const found = results.flatMap((result) => result ?? []);
  if (isSameUser()) await markChecked(found.flatMap((one) => (one.isUnchanged ? one.row : [])));
  if (!found.length || !isSameUser()) return [];
  refreshed.emit(found);
  return found;
}

/** What a screen waits for. The others follow in larger parts, as each part renders it anew. */
const FIRST_CHECKS = 8;
const CHECKS_PER_PART = 24;

/** The checks under way, which all screens share, and the first of them until they are done. */
type Checks = { running: Promise<boolean> | null; first: Promise<boolean> | null };

const NO_CHECKS: Checks = { running: null, first: null };
export const checks = createStore<Checks>(NO_CHECKS);
/** They come last the next time, so that they never keep the others from their turn. */
const unanswered = new Set<string>();
onUserChange(() => {
  checks.set(NO_CHECKS);
  unanswered.clear();
});

/** Resolves with whether the catalogue has answered for any. */
async function checkPart(asked: Set<string>, size: number): Promise<boolean> {
  // Chosen anew for each part: meanwhile the member may have ticked or removed some.
  const due = dueSeries(librarySeries.getRows()).filter(({ id }) => !asked.has(id));
  const isLast = ({ id }: LibraryTvRow) => Number(unanswered.has(id));
  const part = due.sort((one, other) => isLast(one) - isLast(other)).slice(0, size);
  for (const { id } of part) {
    asked.add(id);
    unanswered.add(id);
  }
  const found = await refreshSeries(part);
  for (const { row, lacksAirTimes } of found) {
    unanswered.delete(row.id);
    if (lacksAirTimes) addAirTimes(row.id);
  }
  return found.length > 0;
}

/**
 * Asks the catalogue about the series whose turn it is, and resolves with whether it knew any. Never rejects.
 * Call it after the library has been read; `useSeriesChecks` shows the results.
 */
export async function checkDueSeries(): Promise<boolean> {
  const { running } = checks.get();
  if (running) return running;
  if (!dueSeries(librarySeries.getRows()).length) return false;
  const asked = new Set<string>();
  const first = checkPart(asked, FIRST_CHECKS);
  const all = first.then(async (hasAnswered) => {
    // One that answers for none of a part is not asked about the others until the next visit.
    if (!hasAnswered) return false;
    checks.set({ first: null });
    while (await checkPart(asked, CHECKS_PER_PART));
    return true;
  });
  const started = all.finally(() => {
    if (checks.get().running === started) checks.set(NO_CHECKS);
  });
  checks.set({ running: started, first });
  return started;
}

const AIR_TIME_ATTEMPTS = 3;
/** Longer than a check waits, as nothing on screen waits for these attempts. */
const LATE_AIR_TIMES_WAIT_MS = 20_000;
const enqueueAirTimes = createQueue();

/** Adds a series' exact hours once TVmaze has time for it, one series after the other. */
function addAirTimes(id: string): void {
  const isSameUser = captureUser();
  void enqueueAirTimes(async () => {
    for (let attempt = 0; attempt < AIR_TIME_ATTEMPTS; attempt += 1) {
      await untilTvMazeHasRoom();
      const row = isSameUser() && librarySeries.getRows().find((held) => held.id === id);
      const [refreshed] = row ? await refreshSeries([row], LATE_AIR_TIMES_WAIT_MS) : [];
      if (!refreshed?.lacksAirTimes) return;
    }
  });
}
