import { logWarning } from '@/core/log';
import { supabase } from '@/core/supabase';

import { type LibraryTvRow, WATCHLIST_TV_COLUMNS } from './libraryRow';

const PAGE_ROWS = 1000;
const MOST_PAGES = 50;

/** Rows of the library; `cutShort` says that a page failed, so that rows may be missing. */
export type FetchedTvRows = LibraryTvRow[] & { cutShort?: boolean };

/** Every series in the member's library, newest first. Never throws: a failure gives the rows read so far. */
export async function fetchAllWatchlistTv(): Promise<FetchedTvRows> {
  const rows: FetchedTvRows = [];
  for (let page = 0; page < MOST_PAGES; page += 1) {
    const { data, error } = await supabase
      .from('watchlist')
      .select(WATCHLIST_TV_COLUMNS)
      .eq('media_type', 'tv')
      .order('created_at', { ascending: false })
      .order('id', { ascending: false })
      .range(page * PAGE_ROWS, (page + 1) * PAGE_ROWS - 1)
      .overrideTypes<LibraryTvRow[], { merge: false }>();
    if (error) {
      logWarning('[progress] watchlist load failed:', error);
      rows.cutShort = true;
      return rows;
    }
    rows.push(...(data ?? []));
    if ((data?.length ?? 0) < PAGE_ROWS) return rows;
  }
  logWarning(
    `[progress] watchlist load stopped at ${MOST_PAGES} pages (${rows.length} rows) — unexpectedly large result set.`,
  );
  return rows;
}
