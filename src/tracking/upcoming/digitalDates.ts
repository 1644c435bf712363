import { queryInChunks } from '@/core/backend/bulkReads';
import { supabase } from '@/core/backend/supabase';
import { createInFlight } from '@/core/loading/memoryCache';
import type { LibraryFilmRow } from '@/tracking/libraryRow';

import { type DigitalDates, isAwaited } from './upNextItems';

const fetchReleases = (ids: number[]) =>
  queryInChunks(ids, (part) =>
    supabase
      .from('digital_releases')
      .select('tmdb_id, release_date, provider')
      .in('tmdb_id', part)
      .order('release_date'),
  );

/** Home lists past and coming releases at the same time. */
const shareRead = createInFlight<Awaited<ReturnType<typeof fetchReleases>>>();

/**
 * The earliest digital release after a day ("gt") or up to it ("lte") of each film that the user awaits,
 * verified or not.
 */
export async function fetchDigitalDates(
  films: Pick<LibraryFilmRow, 'tmdb_id' | 'status'>[],
  comparison: 'gt' | 'lte',
  day: string,
): Promise<DigitalDates> {
  const ids = films.filter(isAwaited).map((film) => film.tmdb_id);
  const earliest: DigitalDates = new Map();
  for (const release of await shareRead(ids.join(), () => fetchReleases(ids))) {
    const isLater = (release.release_date ?? '') > day;
    if (
      release.release_date &&
      isLater === (comparison === 'gt') &&
      !earliest.has(release.tmdb_id)
    ) {
      earliest.set(release.tmdb_id, release);
    }
  }
  return earliest;
}
