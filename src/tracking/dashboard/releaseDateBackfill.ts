import { getMovieDetails, getTvShowRecord } from '@/catalog/tmdb';
import { logWarning } from '@/core/log';
import type { LibraryRow } from '@/tracking/libraryRow';
import { updateLibraryRows } from '@/tracking/libraryWrites';

import { DASHBOARD_CONFIG } from './dashboardConfig';

type UndatedRow = Pick<LibraryRow, 'id' | 'tmdb_id' | 'media_type'>;

/** Each row is tried once per process, whether TMDB knows a date or not. */
const triedIds = new Set<string>();

async function fillDate({ id, tmdb_id: tmdbId, media_type: type }: UndatedRow): Promise<void> {
  const column = type === 'tv' ? 'first_air_date' : 'release_date';
  const details = await (type === 'tv' ? getTvShowRecord : getMovieDetails)(tmdbId);
  if (!details[column]) return;
  await updateLibraryRows([id], { [column]: details[column] }, { isRepair: true, bump: false });
}

/** Starts the lookup of the first rows' premiere dates; they take effect at the next load. */
export function runReleaseDateBackfill(rows: UndatedRow[]): void {
  const untried = rows.filter((row) => !triedIds.has(row.id));
  for (const row of untried.slice(0, DASHBOARD_CONFIG.backfill.maxPerLoad)) {
    triedIds.add(row.id);
    fillDate(row).catch((error) =>
      logWarning('[homeDashboard] backfill failed for', row.tmdb_id, error),
    );
  }
}
