import { inBatches } from '@/core/async/inBatches';
import { logWarning } from '@/core/log';
import type { LibraryTvRow } from '@/tracking/libraryRow';
import { isWeeklyDropContinueEligible } from '@/tracking/progress/weeklyDrop';
import { writeRepair } from '@/tracking/progressWrites';
import { markChecked, processShow } from '@/tracking/refresh/processShow';

import { parkStaleContinueRowPatch, shouldHealMissingUpNextRow } from './repairRules';
import { byLastProgress } from './selection';

/** How much one run of a repair may do; each repair has its own defaults. */
export type RepairLimits = { concurrency?: number; maxRows?: number };

/** The list with the repaired rows in the place of the old ones; the same list when there are none. */
function withRepaired(rows: LibraryTvRow[], repaired: LibraryTvRow[]): LibraryTvRow[] {
  if (!repaired.length) return rows;
  const repairedById = new Map(repaired.map((row) => [row.id, row]));
  return rows.map((row) => repairedById.get(row.id) ?? row);
}

async function park(row: LibraryTvRow): Promise<LibraryTvRow> {
  const patch = parkStaleContinueRowPatch(row);
  if (!patch) return row;
  try {
    return { ...row, ...(await writeRepair(row, patch)) };
  } catch (error) {
    logWarning('[progress] park stale continue failed:', row.title, error);
    return row;
  }
}

/** Parks idle rows that no longer belong in Continue. */
export async function parkStaleContinueRows(
  rows: LibraryTvRow[],
  { concurrency = 4, maxRows = 24 }: RepairLimits = {},
): Promise<LibraryTvRow[]> {
  const now = new Date();
  const stale = rows.filter((row) => parkStaleContinueRowPatch(row, now)).slice(0, maxRows);
  return withRepaired(rows, await inBatches(stale, concurrency, park));
}

/** Brings a row up to date with the catalogue and resolves with it; with the row as given when that failed. */
export async function refreshTvWakeRow(
  row: LibraryTvRow,
  keys = row.watched_episodes,
): Promise<LibraryTvRow> {
  const refreshed = await processShow({ ...row, watched_episodes: keys });
  if (refreshed?.isUnchanged) await markChecked([row]);
  return refreshed ? { ...row, ...refreshed.patch } : row;
}

/** Does that for some rows, latest progress first. */
async function refreshLatest(
  rows: LibraryTvRow[],
  isWanted: (row: LibraryTvRow, now: Date) => boolean,
  { concurrency, maxRows }: Required<RepairLimits>,
): Promise<LibraryTvRow[]> {
  const now = new Date();
  const wanted = rows
    .filter((row) => isWanted(row, now))
    .sort(byLastProgress)
    .slice(0, maxRows);
  return withRepaired(rows, await inBatches(wanted, concurrency, (row) => refreshTvWakeRow(row)));
}

/** Refreshes the rows that wait for a weekly episode whose release their stored schedule hides. */
export const syncHealContinueRows = (
  rows: LibraryTvRow[],
  { concurrency = 4, maxRows = 8 }: RepairLimits = {},
) => refreshLatest(rows, isWeeklyDropContinueEligible, { concurrency, maxRows });

/** Refreshes the rows that lack an up next. */
export const syncHealMissingUpNextRows = (
  rows: LibraryTvRow[],
  { concurrency = 2, maxRows = 6 }: RepairLimits = {},
) => refreshLatest(rows, shouldHealMissingUpNextRow, { concurrency, maxRows });
