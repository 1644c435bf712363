import type { Row } from '@/core/database';
import { supabase } from '@/core/supabase';

import { databaseProvider, type ProviderConfig, resolveContentProvider } from './contentProviders';
import type { ListSource, RawList } from './records';
import { curatedList, searchAndPage } from './sourceReads';

type OfficialListRow = Row<'official_lists'>;

type Summary = Pick<RawList, 'itemCount' | 'coverPosterPaths'>;

const requestOf = (list: OfficialListRow) => ({
  list,
  config: (list.provider_config ?? {}) as ProviderConfig,
});

const summarize = async (row: OfficialListRow): Promise<Summary> =>
  resolveContentProvider(row.content_provider).getSummary(requestOf(row));

/** Never asks TMDB and never fails: only stored lists are counted, in the default table. */
async function summarizeForHub(list: OfficialListRow): Promise<Summary> {
  if (list.content_provider && list.content_provider !== 'database') return {};
  return databaseProvider.getSummary({ list, config: {} }).catch(() => ({ itemCount: 0 }));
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
    const summaryOf = filter.lightweight ? summarizeForHub : summarize;
    // A list whose summary fails is still listed, without count and covers.
    return Promise.all(
      data.map(async (row) => toRawList(row, await summaryOf(row).catch(() => ({})))),
    );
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
