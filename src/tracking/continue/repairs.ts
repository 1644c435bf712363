import { inBatches } from '@/core/async/inBatches';
import { logWarning } from '@/core/log';
import type { LibraryTvRow } from '@/tracking/libraryRow';
import { writeRepair } from '@/tracking/progressWrites';

import { parkStaleContinueRowPatch, shouldHealMissingUpNextRow } from './repairRules';
import { byLastProgress } from './selection';
import { refreshTvWakeRow } from './wakeRefresh';

/** How much one run of a repair may do; each repair has its own defaults. */
export type RepairLimits = { concurrency?: number; maxRows?: number };

/** The list with the repaired rows in the place of the old ones; the same list when there are none. */
export function withRepaired(rows: LibraryTvRow[], repaired: LibraryTvRow[]): LibraryTvRow[] {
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

async function refresh(row: LibraryTvRow): Promise<LibraryTvRow> {
  try {
    return await refreshTvWakeRow(row);
  } catch (error) {
    logWarning('[progress] missing up_next heal failed:', row.title, error);
    return row;
  }
}

/** Synchronises rows that lack an up next with the catalogue, latest progress first. */
export async function syncHealMissingUpNextRows(
  rows: LibraryTvRow[],
  { concurrency = 2, maxRows = 6 }: RepairLimits = {},
): Promise<LibraryTvRow[]> {
  const now = new Date();
  const lacking = rows
    .filter((row) => shouldHealMissingUpNextRow(row, now))
    .sort(byLastProgress)
    .slice(0, maxRows);
  return withRepaired(rows, await inBatches(lacking, concurrency, refresh));
}
