import type { LibraryTvRow } from '@/tracking/libraryRow';

import {
  parkStaleContinueRows,
  type RepairLimits,
  syncHealContinueRows,
  syncHealMissingUpNextRows,
} from './repairs';

type Options = RepairLimits & { park?: boolean; heal?: boolean };

/**
 * Repairs stored series rows before Continue is selected from them. No screen asks for the heal: `checkDueSeries`
 * brings the series up to date after a load.
 */
export async function prepareContinueRows(
  rows: LibraryTvRow[] | null | undefined,
  options: Options = {},
): Promise<LibraryTvRow[]> {
  const { park = true, heal = true } = options;
  let prepared = rows ?? [];
  if (park) prepared = await parkStaleContinueRows(prepared, options);
  if (heal) {
    prepared = await syncHealContinueRows(prepared, options);
    prepared = await syncHealMissingUpNextRows(prepared, options);
  }
  return prepared;
}
