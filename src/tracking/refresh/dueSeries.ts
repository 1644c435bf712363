import { requireLocalUserId } from '@/core/account/currentUser';
import { captureUser } from '@/core/account/userChange';
import { inBatches } from '@/core/async/inBatches';
import { createSignal } from '@/core/async/signal';
import { createInFlight } from '@/core/loading/memoryCache';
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

/**
 * The series that the catalogue is asked about: first those that seem to have a new episode, then those whose
 * check is the longest overdue.
 */
export function dueSeries(rows: LibraryTvRow[], now = new Date()): LibraryTvRow[] {
  const justChecked = rows.filter(
    (row) => !isExpired(timeOrZero(row.next_checked_at), HOUR_MS, now.getTime()),
  );
  const left = MAX_PER_HOUR - justChecked.length;
  if (left <= 0) return [];

  const due = rows
    .filter(isFollowed)
    .map((row) => ({
      row,
      dueAt: checkDueAt(row, now, hasEnded(row) ? ENDED_RECHECK_MS : RECHECK_MS),
    }))
    .filter(({ dueAt }) => dueAt <= now.getTime())
    .sort((one, other) => one.dueAt - other.dueAt || byLastProgress(one.row, other.row))
    .map(({ row }) => row);
  return [...new Set([...pickHomeWakeCandidates(due, undefined, now), ...due])].slice(0, left);
}

const refreshes = createSignal<(RefreshedRow | null)[]>();

/** Hears what `refreshSeries` has found, for mounted lists: repairs are not published to them. */
export const onSeriesRefreshed = refreshes.subscribe;

/** Brings stored rows up to date with the catalogue, and resolves with whether that worked for any. Never rejects. */
export async function refreshSeries(rows: LibraryTvRow[]): Promise<boolean> {
  const isSameUser = captureUser();
  const refreshed = await inBatches(rows, ROWS_AT_ONCE, async (row) => {
    const stored = { keys: row.watched_episodes, revision: row.revision };
    return isSameUser() ? processShow(row, stored) : null;
  });
  const hasRefreshed = refreshed.some(Boolean);
  if (hasRefreshed) refreshes.emit(refreshed);
  return hasRefreshed;
}

const shareChecks = createInFlight<boolean>();

/**
 * Asks the catalogue about the series whose turn it is, the most urgent first, and resolves with whether it knew any.
 * The next visit, of any screen, shares checks that still run.
 */
export const checkDueSeries = async (): Promise<boolean> =>
  shareChecks(await requireLocalUserId(), async () => {
    const due = dueSeries(librarySeries.getRows());
    let hasRefreshed = false;
    for (const part of [due.slice(0, URGENT_CHECKS), due.slice(URGENT_CHECKS)]) {
      // A catalogue that answers for none of the first is not asked about the others until the next visit.
      if (!(await refreshSeries(part))) break;
      hasRefreshed = true;
    }
    return hasRefreshed;
  });
