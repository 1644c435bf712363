import { chunk } from '@/core/backend/bulkReads';
import { createMemoryCache } from '@/core/loading/memoryCache';
import { logWarning } from '@/core/log';
import { DAY_MS, datePart } from '@/core/values/calendarDay';
import { backfillMovieWatchlistMetadata, MAX_BACKFILL_IDS } from '@/tracking/filmMetadata';
import type { LibraryFilmRow } from '@/tracking/libraryRow';
import { isAwaited } from '@/tracking/upcoming/upNextItems';

/** Whether a film was not out when it was added. Its release may have been moved since, however long ago it was. */
const wasAnnounced = ({ release_date: date, created_at: addedAt }: LibraryFilmRow) =>
  !date || date >= (datePart(addedAt) ?? '');

async function updateReleases(films: LibraryFilmRow[]) {
  for (const part of chunk(films, MAX_BACKFILL_IDS)) {
    await backfillMovieWatchlistMetadata(part.map((film) => film.tmdb_id));
  }
}

/** What was looked up within a day, whether that found a date or not. */
const lookedUp = createMemoryCache<true>({ ttlMs: DAY_MS });

/** Starts the lookup of dates that are missing or may have changed; they take effect at the next load. */
export function runReleaseDateBackfill(films: LibraryFilmRow[]): void {
  const due = films.filter((row) => isAwaited(row) && wasAnnounced(row) && !lookedUp.get(row.id));
  for (const { id } of due) lookedUp.set(id, true);
  updateReleases(due).catch((error) => {
    // The next load asks again.
    for (const { id } of due) lookedUp.delete(id);
    logWarning('[homeDashboard] backfill failed for films', error);
  });
}
