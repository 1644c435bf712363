/** Keeps a URL with this many UUIDs well under the usual limit of 8 KB. */
const IDS_PER_REQUEST = 150;
/** Well below the 10,000 rows that the backend returns at most in one response. */
const ROWS_PER_PAGE = 1000;

type RowsResponse<Row> = PromiseLike<{ data: Row[] | null; error: unknown }>;

async function rowsOf<Row>(query: RowsResponse<Row>): Promise<Row[]> {
  const { data, error } = await query;
  if (error) throw error;
  return data ?? [];
}

export function chunk<Item>(items: readonly Item[], size: number): Item[][] {
  const chunks: Item[][] = [];
  for (let start = 0; start < items.length; start += size) {
    chunks.push(items.slice(start, start + size));
  }
  return chunks;
}

/**
 * Runs a query with an `.in()` filter once per chunk of the distinct ids, in parallel, and joins the
 * rows. No ids, no request. Throws the first error.
 */
export async function queryInChunks<Id, Row>(
  ids: Iterable<Id>,
  query: (ids: Id[]) => RowsResponse<Row>,
  chunkSize = IDS_PER_REQUEST,
): Promise<Row[]> {
  const chunks = chunk([...new Set(ids)], chunkSize);
  return (await Promise.all(chunks.map((part) => rowsOf(query(part))))).flat();
}

/**
 * Reads every row of a query, passing the bounds for `.range(from, to)`. The query's order must end
 * in a unique column, or rows can repeat or go missing between pages. After a full first page,
 * `pagesAtOnce` are requested together. Throws the first error.
 */
export async function readAllPages<Row>(
  query: (from: number, to: number) => RowsResponse<Row>,
  { pageSize = ROWS_PER_PAGE, maxPages = Infinity, pagesAtOnce = 1 } = {},
): Promise<Row[]> {
  const rows: Row[] = [];
  for (let page = 0; page < maxPages;) {
    const count = page === 0 ? 1 : Math.min(pagesAtOnce, maxPages - page);
    const starts = Array.from({ length: count }, (_, index) => (page + index) * pageSize);
    const pages = await Promise.all(starts.map((from) => rowsOf(query(from, from + pageSize - 1))));
    for (const pageRows of pages) {
      rows.push(...pageRows);
      if (pageRows.length < pageSize) return rows;
    }
    page += count;
  }
  return rows;
}

/** `readAllPages` for a query with an exact count: the pages after the first are read in parallel. */
export async function readCountedPages<Row>(
  query: (
    from: number,
    to: number,
  ) => PromiseLike<{ data: Row[] | null; error: unknown; count: number | null }>,
): Promise<Row[]> {
  const readPage = (page: number) => query(page * ROWS_PER_PAGE, (page + 1) * ROWS_PER_PAGE - 1);
  const { data, error, count } = await readPage(0);
  if (error) throw error;
  const length = Math.ceil((count ?? 0) / ROWS_PER_PAGE) - 1;
  const others = await Promise.all(Array.from({ length }, (_, i) => rowsOf(readPage(i + 1))));
  return [data ?? [], ...others].flat();
}
