import type { Row } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';

import type { ListSource, RawList } from './records';
import { curatedList, searchAndPage } from './sourceReads';
import { type TmdbConfig, tmdbProvider } from './tmdbProvider';

type CollectionRow = Row<'collections'>;

function configFor(row: CollectionRow): TmdbConfig {
  return { source: 'collection', collectionId: row.tmdb_collection_id };
}

async function toRawList(row: CollectionRow): Promise<RawList> {
  return {
    ...curatedList(row),
    ...(await tmdbProvider.getSummary({ config: configFor(row) })),
    contentProvider: 'tmdb',
    category: row.category || null,
  };
}

async function readRow(id: string) {
  const request = supabase.from('collections').select().eq('id', id).maybeSingle();
  return (await request.throwOnError()).data;
}

/** TMDB's film collections. One failing summary fails the whole listing. */
export const collections: ListSource = {
  async getLists(filter) {
    let request = supabase.from('collections').select().eq('is_enabled', true).order('position');
    if (filter.category) request = request.eq('category', filter.category);
    const { data } = await searchAndPage(request, 'title', filter).throwOnError();
    return Promise.all(data.map(toRawList));
  },
  async getList(id) {
    const row = await readRow(id);
    return row && toRawList(row);
  },
  async getItems(id) {
    const row = await readRow(id);
    return row ? tmdbProvider.getItems({ list: row, config: configFor(row) }) : [];
  },
};
