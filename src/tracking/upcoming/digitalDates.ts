import { queryInChunks } from '@/core/bulkReads';
import { supabase } from '@/core/supabase';

import type { DigitalDates } from './upNextItems';

/** Each film's earliest digital release after a day ("gt") or up to it ("lte"), verified or not. */
export async function fetchDigitalDates(
  films: { tmdb_id: number }[],
  comparison: 'gt' | 'lte',
  day: string,
): Promise<DigitalDates> {
  const releases = await queryInChunks(
    films.map((film) => film.tmdb_id),
    (ids) =>
      supabase
        .from('digital_releases')
        .select('tmdb_id, release_date, provider')
        .in('tmdb_id', ids)
        .filter('release_date', comparison, day)
        .order('release_date'),
  );
  const earliest: DigitalDates = new Map();
  for (const release of releases) {
    if (!earliest.has(release.tmdb_id)) earliest.set(release.tmdb_id, release);
  }
  return earliest;
}
