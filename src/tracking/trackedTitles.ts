import { catalogLibraryKey } from '@/catalog/catalogArrange';
import { readCountedPages } from '@/core/bulkReads';
import type { MediaType } from '@/core/database';
import { supabase } from '@/core/supabase';

/** More ids than these would make the URL too long; the whole library's ids are read instead. */
const MAX_FILTER_IDS = 400;

/** Which of these titles the signed-in user's library holds, in any status. Throws. */
export async function getTrackedTmdbIds(tmdbIds: number[], mediaType: MediaType = 'tv') {
  const wanted = new Set(tmdbIds);
  if (wanted.size === 0) return wanted;
  const rows = await readCountedPages((from, to) => {
    const request = supabase
      .from('watchlist')
      .select('tmdb_id', { count: 'exact' })
      .eq('media_type', mediaType)
      .order('tmdb_id')
      .range(from, to);
    return wanted.size > MAX_FILTER_IDS ? request : request.in('tmdb_id', [...wanted]);
  });
  return new Set(rows.map((row) => row.tmdb_id).filter((id) => wanted.has(id)));
}

/** The same for films and series together, as `catalogLibraryKey`s. A failed read adds no keys. */
export async function getTrackedKeys(titles: { tmdbId: number | null; mediaType: MediaType }[]) {
  const keysOf = async (mediaType: MediaType) => {
    const ids = titles.flatMap((title) => (title.mediaType === mediaType && title.tmdbId) || []);
    const tracked = await getTrackedTmdbIds(ids, mediaType).catch(() => []);
    return [...tracked].map((id) => catalogLibraryKey(mediaType, id));
  };
  return new Set((await Promise.all([keysOf('movie'), keysOf('tv')])).flat());
}
