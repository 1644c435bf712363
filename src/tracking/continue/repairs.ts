import { inBatches } from '@/core/async/inBatches';
import { logWarning } from '@/core/log';
import type { LibraryTvRow } from '@/tracking/libraryRow';
import { writeRepair } from '@/tracking/progressWrites';

import { parkStaleContinueRowPatch, shouldHealMissingUpNextRow } from './repairRules';
import { byLastProgress } from './selection';
import { refreshTvWakeRow } from './wakeRefresh';

/** How much one run of a repair may do; each repair has its own defaults. */
export type RepairLimits = { concurrency?: number; maxRows?: number };

async function park(row: LibraryTvRow): Promise<void> {
  const patch = parkStaleContinueRowPatch(row);
  if (!patch) return;
  try {
    const written = await writeRepair(row, patch);
    if (!written) return;
    Object.assign(row, written);
  } catch (error) {
    logWarning('[progress] park stale continue failed:', row.title, error);
  }
}

/** Parks idle rows that no longer belong in Continue. The given rows are changed in place. */
export async function parkStaleContinueRows(
  rows: LibraryTvRow[],
  { concurrency = 4, maxRows = 24 }: RepairLimits = {},
): Promise<LibraryTvRow[]> {
  const now = new Date();
  const stale = rows.filter((row) => parkStaleContinueRowPatch(row, now)).slice(0, maxRows);
  await inBatches(stale, concurrency, park);
  return rows;
}

async function refresh(row: LibraryTvRow): Promise<void> {
  try {
    Object.assign(row, await refreshTvWakeRow(row));
  } catch (error) {
    logWarning('[progress] missing up_next heal failed:', row.title, error);
  }
}

/**
 * Synchronises rows that lack an up next with the catalogue, latest progress first. The given rows are changed
 * in place.
 */
export async function syncHealMissingUpNextRows(
  rows: LibraryTvRow[],
  { concurrency = 2, maxRows = 6 }: RepairLimits = {},
): Promise<LibraryTvRow[]> {
  const now = new Date();
  const lacking = rows
    .filter((row) => shouldHealMissingUpNextRow(row, now))
    .sort(byLastProgress)
    .slice(0, maxRows);
  await inBatches(lacking, concurrency, refresh);
  return rows;
}
