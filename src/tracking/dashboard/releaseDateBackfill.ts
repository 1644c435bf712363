import { getMovieDetails, getTvShowRecord } from '@/catalog/tmdb';
import { supabase } from '@/core/backend/supabase';
import { logWarning } from '@/core/log';
import { localDatePlusDays, localToday } from '@/core/values/calendarDay';
import { takeTurns } from '@/core/values/takeTurns';
import type { LibraryRow } from '@/tracking/libraryRow';
import { updateLibraryRows } from '@/tracking/libraryWrites';

import { DASHBOARD_CONFIG } from './dashboardConfig';

type PremiereRow = Pick<LibraryRow, 'id' | 'tmdb_id' | 'media_type'> &
  Partial<Pick<LibraryRow, 'first_air_date' | 'release_date'>>;

const OPEN_DAYS = 30;

/** Whether a premiere date is missing, still to come or so recent that it may have been moved after it was stored. */
export const isOpenDate = (date: string | null, now?: Date) =>
  !date || date >= localDatePlusDays(-OPEN_DAYS, now);

/** Each undated row is tried once per process, whether TMDB knows a date or not, and a dated one once a day. */
const tried = new Set<string>();
const attemptOf = (row: PremiereRow) =>
  row.first_air_date || row.release_date ? `${row.id} ${localToday()}` : row.id;

/** Whether a film has this date in a release catalogue, from whose card it may have been added. */
async function isListedRelease(tmdb_id: number, release_date: string): Promise<boolean> {
  const find = async (table: 'theatrical_releases' | 'digital_releases') => {
    const request = supabase.from(table).select('id').match({ tmdb_id, release_date }).limit(1);
    return (await request.throwOnError()).data.length > 0;
  };
  return (await find('theatrical_releases')) || find('digital_releases');
}

async function fillDate(row: PremiereRow): Promise<void> {
  const { id, tmdb_id: tmdbId, media_type: type } = row;
  const column = type === 'tv' ? 'first_air_date' : 'release_date';
  const details = await (type === 'tv' ? getTvShowRecord : getMovieDetails)(tmdbId);
  const [date, stored] = [details[column], row[column]];
  // A title that is withdrawn, or postponed without a new date, loses its date with an empty text.
  if (date === undefined || (date || null) === (stored ?? null)) return;
  // The catalogues date a film by its release in one country or on streaming, TMDB by the first of all.
  const isLater = !stored || (date ?? '') > stored;
  if (type === 'movie' && !isLater && (await isListedRelease(tmdbId, stored))) return;
  await updateLibraryRows([id], { [column]: date || null }, { isRepair: true, bump: false });
}

const dateOf = (row: PremiereRow) => row.first_air_date || row.release_date || '9999';

/** Starts the lookup of some rows' premiere dates, the nearest first; they take effect at the next load. */
export function runReleaseDateBackfill(rows: PremiereRow[]): void {
  const untried = rows
    .filter((row) => !tried.has(attemptOf(row)))
    .sort((one, other) => dateOf(one).localeCompare(dateOf(other)));
  for (const row of takeTurns(untried, DASHBOARD_CONFIG.backfill.maxPerLoad)) {
    tried.add(attemptOf(row));
    fillDate(row).catch((error) =>
      logWarning('[homeDashboard] backfill failed for', row.tmdb_id, error),
    );
  }
}
