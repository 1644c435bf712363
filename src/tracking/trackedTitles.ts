import { catalogLibraryKey } from '@/catalog/titleKey';
import { readCountedPages } from '@/core/backend/bulkReads';
import type { MediaType } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';

import { type LibraryChange, readBesideWrites } from './libraryChanges';
import { isTracked } from './libraryRow';

/** More ids than these would make the URL too long; the whole library's ids are read instead. */
const MAX_FILTER_IDS = 400;

async function readTrackedIds(
  tmdbIds: number[],
  mediaType: MediaType,
): Promise<ReadonlySet<number>> {
  const wanted = new Set(tmdbIds);
  if (wanted.size === 0) return wanted;
  const rows = await readCountedPages((from, to) => {
    const request = supabase
      .from('watchlist')
      .select('tmdb_id', { count: 'exact' })
      .eq('media_type', mediaType)
      .not('status', 'is', null)
      .order('tmdb_id')
      .range(from, to);
    return wanted.size > MAX_FILTER_IDS ? request : request.in('tmdb_id', [...wanted]);
  });
  return new Set(rows.map((row) => row.tmdb_id).filter((id) => wanted.has(id)));
}

/** The same set when it holds and lacks them already. */
function changeMembers<Key>(keys: ReadonlySet<Key>, added: Key[], removed: Key[]) {
  if (added.every((key) => keys.has(key)) && !removed.some((key) => keys.has(key))) return keys;
  const gone = new Set(removed);
  return new Set([...keys, ...added].filter((key) => !gone.has(key)));
}

function changedTitles({ written = [], removedTitles = [] }: LibraryChange) {
  const untracked = written.filter((row) => !isTracked(row));
  return { tracked: written.filter(isTracked), removed: [...removedTitles, ...untracked] };
}

/** Merges a write into the TMDB ids of the tracked films or series. */
export function mergeTrackedIds(
  ids: ReadonlySet<number>,
  change: LibraryChange,
  mediaType: MediaType,
): ReadonlySet<number> {
  const { tracked, removed } = changedTitles(change);
  const idsOf = (titles: typeof removed) =>
    titles.flatMap((title) => (title.media_type === mediaType ? title.tmdb_id : []));
  return changeMembers(ids, idsOf(tracked), idsOf(removed));
}

/** Merges a write into the `catalogLibraryKey`s of the tracked titles. */
export function mergeTrackedKeys(
  keys: ReadonlySet<string>,
  change: LibraryChange,
): ReadonlySet<string> {
  const { tracked, removed } = changedTitles(change);
  const keysOf = (titles: typeof removed) =>
    titles.map((title) => catalogLibraryKey(title.media_type, title.tmdb_id));
  return changeMembers(keys, keysOf(tracked), keysOf(removed));
}

/** Which of these titles the signed-in user tracks, in any status. Throws. */
export function getTrackedTmdbIds(tmdbIds: number[], mediaType: MediaType = 'tv') {
  return readBesideWrites(
    () => readTrackedIds(tmdbIds, mediaType),
    (ids, change) => mergeTrackedIds(ids, change, mediaType),
  );
}

type TitleId = { tmdbId: number | null; mediaType: MediaType };

/** Like `getTrackedTmdbIds`, for films and series together. */
export function getTrackedKeys(titles: TitleId[]): Promise<ReadonlySet<string>> {
  return readBesideWrites(() => readTrackedKeys(titles), mergeTrackedKeys);
}

async function readTrackedKeys(titles: TitleId[]): Promise<ReadonlySet<string>> {
  const keysOf = async (mediaType: MediaType) => {
    const ids = titles.flatMap((title) => (title.mediaType === mediaType && title.tmdbId) || []);
    const tracked = await readTrackedIds(ids, mediaType);
    return [...tracked].map((id) => catalogLibraryKey(mediaType, id));
  };
  return new Set((await Promise.all([keysOf('movie'), keysOf('tv')])).flat());
}
