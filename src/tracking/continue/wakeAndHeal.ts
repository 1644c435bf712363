import { isTitleError } from '@/catalog/tmdbRequest';
import { logWarning } from '@/core/log';
import type { LibraryPatch, LibraryTvRow } from '@/tracking/libraryRow';
import { writeRepair } from '@/tracking/progressWrites';

import { type ContinueHeal, findContinueHeals } from './lastAiredHeal';
import { parkStaleContinueRowPatch, pickHomeWakeCandidates } from './repairRules';
import { findWakePatch } from './wakeRefresh';

type Wakes = Map<string, LibraryPatch>;

async function findWakes(rows: LibraryTvRow[]): Promise<Wakes> {
  const wakes: Wakes = new Map();
  await Promise.all(
    pickHomeWakeCandidates(rows).map(async (row) => {
      try {
        wakes.set(row.id, await findWakePatch(row));
      } catch (error) {
        logWarning('[Home] wake refresh failed:', error);
        // Unchecked, it would come first again at every visit.
        if (isTitleError(error)) wakes.set(row.id, { next_checked_at: new Date().toISOString() });
      }
    }),
  );
  return wakes;
}

async function store(
  row: LibraryTvRow,
  wake: LibraryPatch | undefined,
  heal: ContinueHeal | undefined,
): Promise<LibraryTvRow> {
  const patch = { ...wake, ...(heal?.persist && heal.patch) };
  // Otherwise the next load would park the row again.
  Object.assign(patch, parkStaleContinueRowPatch({ ...row, ...patch }));
  try {
    const written = await writeRepair(row, patch);
    return { ...row, ...(!heal?.persist && heal?.patch), ...written };
  } catch (error) {
    logWarning('[progress] home wake refresh failed:', row.title, error);
    // The screen shows the healed values even when they could not be stored.
    return { ...row, ...heal?.patch };
  }
}

/**
 * Asks the catalogue about series that may have a new episode, and resolves with the repaired rows. The
 * repairs of a row can cancel each other out, so only their net result is stored.
 */
export async function wakeAndHealRows(
  rows: LibraryTvRow[],
  { wake = true } = {},
): Promise<LibraryTvRow[]> {
  const wakes: Wakes = wake ? await findWakes(rows) : new Map();
  const woken = rows.map((row) => (wakes.has(row.id) ? { ...row, ...wakes.get(row.id) } : row));
  const heals = new Map((await findContinueHeals(woken)).map((heal) => [heal.row.id, heal]));
  return Promise.all(
    rows.map((row) => {
      const [wake, heal] = [wakes.get(row.id), heals.get(row.id)];
      return wake || heal ? store(row, wake, heal) : row;
    }),
  );
}
