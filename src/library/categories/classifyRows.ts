import { getTvClassifyMeta } from '@/catalog/tmdb';
import { chunk } from '@/core/backend/bulkReads';
import { supabase } from '@/core/backend/supabase';
import { logWarning } from '@/core/log';
import { DAY_MS, timeOrZero } from '@/core/values/calendarDay';
import type { ShowRow } from '@/library/showRow';
import { updateLibraryRow } from '@/tracking/libraryWrites';
import { repairToStore } from '@/tracking/progressWrites';

const LOOKUP_CHUNK = 200;
const MAX_ROWS = 120;
const BATCH_ROWS = 5;
const RECENT_MS = 30 * DAY_MS;

/** Catalogue data for one row. Genre ids and countries have no columns and are not saved. */
type ClassifyMetaPatch = Pick<
  ShowRow,
  'original_language' | 'genres' | 'genre_ids' | 'origin_country'
>;

type ClassifyMetaPatches = Record<string, ClassifyMetaPatch>;

type EnrichOptions = {
  limit?: number;
  /** Checked between batches; true stops the work. */
  isStale?: () => boolean;
  /** Receives each batch's patches by row id. */
  onBatch?: (patches: ClassifyMetaPatches) => void;
};

async function lookUpGenreIds(tmdbIds: number[]): Promise<[number, number[]][]> {
  const { data, error } = await supabase
    .from('ratings_cache')
    .select('tmdb_id, genre_ids')
    .eq('media_type', 'tv')
    .in('tmdb_id', tmdbIds);
  if (error) logWarning('[showCategory] ratings_cache genre lookup failed:', error);
  return (data ?? []).flatMap(({ tmdb_id, genre_ids }) =>
    genre_ids?.length ? [[tmdb_id, genre_ids]] : [],
  );
}

/** Fills in the genre ids that the backend has cached. Returns the same array when it has none. */
export async function attachGenreIdsFromRatingsCache<Row extends ShowRow>(
  rows: Row[],
): Promise<Row[]> {
  const isMissing = (row: Row) => Boolean(row.tmdb_id) && !row.genre_ids?.length;
  const ids = [...new Set(rows.filter(isMissing).map((row) => row.tmdb_id))];
  const chunks = chunk(ids, LOOKUP_CHUNK);
  const known = new Map((await Promise.all(chunks.map(lookUpGenreIds))).flat());
  if (!known.size) return rows;
  return rows.map((row) => {
    const genreIds = isMissing(row) && known.get(row.tmdb_id);
    return genreIds ? { ...row, genre_ids: genreIds } : row;
  });
}

/** Whether the stored fields are not enough to classify a row. */
export function needsClassifyMeta(row: ShowRow): boolean {
  if (!row.tmdb_id) return false;
  if (!row.original_language) return true;
  const couldBeAnime = ['ja', 'zh', 'ko'].includes(row.original_language.toLowerCase());
  return couldBeAnime && !row.genre_ids?.length && !row.genres?.trim();
}

/** Higher goes first: series being watched now, then the rest. */
function enrichPriority(row: ShowRow, now = Date.now()): number {
  const progressAt = timeOrZero(row.last_progress_at);
  const isRecent = progressAt > 0 && now - progressAt < RECENT_MS;
  const isInProgress = row.status === 'watching' || row.status === 'rewatching';
  const byStatus = isInProgress ? 2 : row.status === 'completed' ? 1 : 0;
  return (isRecent ? 3 : 0) + byStatus + progressAt / 1e15;
}

async function fetchPatch(row: ShowRow): Promise<ClassifyMetaPatch | null> {
  try {
    const meta = await getTvClassifyMeta(row.tmdb_id);
    if (!meta.original_language && !meta.genre_ids.length && !meta.genres) return null;
    const columns = {
      original_language: meta.original_language || row.original_language,
      genres: meta.genres || row.genres,
    };
    const unsaved = repairToStore(row, columns);
    // A failed save is harmless: the row is picked again at the next launch.
    if (unsaved) {
      await updateLibraryRow(row.id, unsaved, { bump: false, isRepair: true }).catch(() => {});
    }
    return {
      ...columns,
      genre_ids: meta.genre_ids.length ? meta.genre_ids : row.genre_ids,
      origin_country: meta.origin_country.length ? meta.origin_country : row.origin_country,
    };
  } catch (error) {
    const title = row.title || row.tmdb_id;
    logWarning(`[showCategory] classify meta failed for ${title}:`, error);
    return null;
  }
}

/** Fetches and saves the rows' missing languages and genres, reporting each batch. */
export async function enrichWatchlistClassifyMeta(
  rows: ShowRow[],
  { limit = MAX_ROWS, isStale = () => false, onBatch }: EnrichOptions = {},
): Promise<{ enriched: number; patches: ClassifyMetaPatches }> {
  const now = Date.now();
  const chosen = rows
    .filter(needsClassifyMeta)
    .map((row) => ({ row, priority: enrichPriority(row, now) }))
    .sort((one, other) => other.priority - one.priority)
    .slice(0, limit);
  const patches: ClassifyMetaPatches = {};
  for (let start = 0; start < chosen.length && !isStale(); start += BATCH_ROWS) {
    const found = await Promise.all(
      chosen
        .slice(start, start + BATCH_ROWS)
        .map(async ({ row }) => [row.id, await fetchPatch(row)] as const),
    );
    if (isStale()) break;
    const batch: ClassifyMetaPatches = {};
    for (const [id, patch] of found) if (patch) batch[id] = patch;
    Object.assign(patches, batch);
    if (Object.keys(batch).length) onBatch?.(batch);
  }
  return { enriched: Object.keys(patches).length, patches };
}
