import { getTvShowRecord } from '@/catalog/tmdb';
import { chunk } from '@/core/backend/bulkReads';
import { createMemoryCache } from '@/core/loading/memoryCache';
import { logWarning } from '@/core/log';
import { DAY_MS, datePart, localDatePlusDays } from '@/core/values/calendarDay';
import { takeTurns } from '@/core/values/takeTurns';
import { backfillMovieWatchlistMetadata, MAX_BACKFILL_IDS } from '@/tracking/filmMetadata';
import type { LibraryFilmRow, LibraryTvRow } from '@/tracking/libraryRow';
import { updateLibraryRows } from '@/tracking/libraryWrites';
import { watchedCount } from '@/tracking/rowFields';
import { isAwaited } from '@/tracking/upcoming/upNextItems';

import { DASHBOARD_CONFIG } from './dashboardConfig';

const premiereOf = (row: LibraryTvRow) => row.first_air_date ?? '9999';

/** Whether a series has not begun, or only so lately that its premiere may have been moved since it was stored. */
const hasOpenPremiere = (row: LibraryTvRow) =>
  watchedCount(row) <= 0 && premiereOf(row) >= localDatePlusDays(-30);

/** Whether a film was not out when it was added. Its release may have been moved since, however long ago it was. */
const wasAnnounced = ({ release_date: date, created_at: addedAt }: LibraryFilmRow) =>
  !date || date >= (datePart(addedAt) ?? '');

async function updatePremiere({ id, tmdb_id: tmdbId, first_air_date: stored }: LibraryTvRow) {
  const { first_air_date: date } = await getTvShowRecord(tmdbId);
  // A series that is postponed without a new date has an empty one.
  if (date === undefined || (date || null) === stored) return;
  await updateLibraryRows([id], { first_air_date: date || null }, { isRepair: true, bump: false });
}

async function updateReleases(films: LibraryFilmRow[]) {
  for (const part of chunk(films, MAX_BACKFILL_IDS)) {
    await backfillMovieWatchlistMetadata(part.map((film) => film.tmdb_id));
  }
}

/** What was looked up within a day, whether that found a date or not. */
const lookedUp = createMemoryCache<true>({ ttlMs: DAY_MS });
const isDue = ({ id }: { id: string }) => !lookedUp.get(id);

/** Starts the lookup of dates that are missing or may have changed; they take effect at the next load. */
export function runReleaseDateBackfill(series: LibraryTvRow[], films: LibraryFilmRow[]): void {
  const open = series.filter((row) => hasOpenPremiere(row) && isDue(row));
  open.sort((one, other) => premiereOf(one).localeCompare(premiereOf(other)));
  const dueSeries = takeTurns(open, DASHBOARD_CONFIG.backfill.maxPerLoad);
  const dueFilms = films.filter((row) => isAwaited(row) && wasAnnounced(row) && isDue(row));
  for (const { id } of [...dueSeries, ...dueFilms]) lookedUp.set(id, true);

  const logFailure = (ids: unknown) => (error: unknown) =>
    logWarning('[homeDashboard] backfill failed for', ids, error);
  for (const row of dueSeries) updatePremiere(row).catch(logFailure(row.tmdb_id));
  updateReleases(dueFilms).catch(logFailure('films'));
}
