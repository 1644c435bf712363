import type { Row } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';

import { type ProviderConfig, resolveContentProvider } from './contentProviders';
import type { ListSource, RawList } from './records';
import { curatedList, readSummaries, searchAndPage } from './sourceReads';

type OfficialListRow = Row<'official_lists'>;

type Summary = Pick<RawList, 'itemCount' | 'coverPosterPaths'>;

const requestOf = (list: OfficialListRow) => ({
  list,
  config: (list.provider_config ?? {}) as ProviderConfig,
});

const summarize = async (row: OfficialListRow): Promise<Summary> =>
  resolveContentProvider(row.content_provider).getSummary(requestOf(row));

function isInDefaultTable(row: OfficialListRow): boolean {
  const { table, listIdColumn } = requestOf(row).config;
  return row.content_provider === 'database' && !table && !listIdColumn;
}

/** A list whose outside source fails is still listed, without count and covers. */
async function summarizeAll(rows: OfficialListRow[]): Promise<Summary[]> {
  const batched = rows.filter(isInDefaultTable);
  const [summaryOf, others] = await Promise.all([
    readSummaries(batched.map((row) => row.id)),
    Promise.all(
      rows.map((row) => (batched.includes(row) ? null : summarize(row).catch(() => ({})))),
    ),
  ]);
  return rows.map((row, index) => others[index] ?? summaryOf(row.id));
}

/** Never asks TMDB: only stored lists are counted, in the default table. */
async function summarizeForHub(rows: OfficialListRow[]): Promise<Summary[]> {
  const stored = rows.filter((row) => !row.content_provider || row.content_provider === 'database');
  const summaryOf = await readSummaries(stored.map((row) => row.id));
  return rows.map((row) => (stored.includes(row) ? summaryOf(row.id) : {}));
}

function toRawList(row: OfficialListRow, { itemCount, coverPosterPaths }: Summary): RawList {
  return {
    ...curatedList(row),
    itemCount,
    coverPosterPaths,
    contentProvider: row.content_provider,
    category: row.category || null,
    slug: row.slug || null,
  };
}

async function readRow(id: string) {
  const request = supabase.from('official_lists').select().eq('id', id).maybeSingle();
  return (await request.throwOnError()).data;
}

export const officialLists: ListSource = {
  async getLists(filter) {
    let request = supabase.from('official_lists').select().eq('is_enabled', true).order('position');
    if (filter.category) request = request.eq('category', filter.category);
    const { data } = await searchAndPage(request, 'title', filter).throwOnError();
    const summaries = await (filter.lightweight ? summarizeForHub : summarizeAll)(data);
    return data.map((row, index) => toRawList(row, summaries[index] ?? {}));
  },
  async getList(id) {
    const row = await readRow(id);
    return row && toRawList(row, await summarize(row));
  },
  async getItems(id) {
    const row = await readRow(id);
    return row ? resolveContentProvider(row.content_provider).getItems(requestOf(row)) : [];
  },
};
