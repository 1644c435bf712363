import { queryInChunks } from '@/core/backend/bulkReads';
import type { MediaType } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { logWarning } from '@/core/log';

import {
  FILM_COLUMNS,
  type LibraryFilmRow,
  type LibraryTvRow,
  WATCHLIST_TV_COLUMNS,
} from './libraryRow';

const PAGE_ROWS = 1000;
const MAX_PAGES = 50;
const COLUMNS = { tv: WATCHLIST_TV_COLUMNS, movie: FILM_COLUMNS.join(', ') };

export type RowOfType = { tv: LibraryTvRow; movie: LibraryFilmRow };

/** Library rows; `cutShort` means that a request failed, so rows may be missing. */
export type FetchedRows<Row> = Row[] & { cutShort?: boolean };

function selectRows<Type extends MediaType>(type: Type, count?: 'exact') {
  const mediaType: MediaType = type;
  return supabase
    .from('watchlist')
    .select<string, RowOfType[Type]>(COLUMNS[type], { count })
    .eq('media_type', mediaType);
}

/** The first page also counts the rows, so that all others can be read together. */
async function fetchAll<Type extends MediaType>(type: Type): Promise<FetchedRows<RowOfType[Type]>> {
  const readPage = (page: number) =>
    selectRows(type, page === 0 ? 'exact' : undefined)
      .order('created_at', { ascending: false })
      .order('id', { ascending: false })
      .range(page * PAGE_ROWS, (page + 1) * PAGE_ROWS - 1);
  const first = await readPage(0);
  const pageCount = Math.ceil((first.count ?? 0) / PAGE_ROWS);
  const length = Math.min(pageCount, MAX_PAGES) - 1;
  const others = await Promise.all(Array.from({ length }, (_, index) => readPage(index + 1)));

  const rows: FetchedRows<RowOfType[Type]> = [];
  for (const { data, error } of [first, ...others]) {
    if (error) {
      logWarning('[progress] watchlist load failed:', error);
      rows.cutShort = true;
      return rows;
    }
    rows.push(...(data ?? []));
  }
  if (pageCount > MAX_PAGES) {
    logWarning(
      `[progress] watchlist load stopped at ${MAX_PAGES} pages (${rows.length} rows) — unexpectedly large result set.`,
    );
  }
  return rows;
}

/** Every series in the library, newest first. Never throws: a failure returns the rows read so far. */
export const fetchAllWatchlistTv = () => fetchAll('tv');

/** The same for films. */
export const fetchAllWatchlistFilms = () => fetchAll('movie');

/**
 * What any device has changed in the library since an earlier call, by media type. Deleted rows show in
 * `total` alone.
 */
export async function fetchLibraryChanges(since: string | undefined) {
  return (await supabase.rpc('get_library_changes', { p_since: since }).throwOnError()).data;
}

/** The rows of that media type among these ids. Throws the backend's errors. */
export function fetchWatchlistRows<Type extends MediaType>(type: Type, ids: string[]) {
  return queryInChunks(ids, (part) => selectRows(type).in('id', part));
}
