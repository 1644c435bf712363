import { queryInChunks } from '@/core/backend/bulkReads';
import { supabase } from '@/core/backend/supabase';
import { searchRegex } from '@/core/backend/textSearch';

import type { ListFilter, RawList } from './records';

/** The most posters on a list's cover. */
export const COVER_SIZE = 4;

type Query<Self> = {
  filter(column: string, operator: 'imatch', regex: string): Self;
  range(from: number, to: number): Self;
};

/** Applies a filter's search, on the given column, and its paging. "%" and "_" act as wildcards. */
export function searchAndPage<Self extends Query<Self>>(
  request: Self,
  column: string,
  { query, limit, offset = 0 }: ListFilter,
): Self {
  const regex = searchRegex(query ?? '')
    .replaceAll('%', '.*')
    .replaceAll('_', '.');
  const found = regex ? request.filter(column, 'imatch', regex) : request;
  return limit === undefined ? found : found.range(offset, offset + limit - 1);
}

/** The posters that exist among these, as many as fit on a cover. */
export function coversOf(paths: (string | null | undefined)[]): string[] {
  return paths.filter((path): path is string => !!path).slice(0, COVER_SIZE);
}

/** Counts and covers of stored lists, read together. Returns a lookup by list id. */
export async function readSummaries(listIds: string[]) {
  const rows = await queryInChunks(listIds, (part) =>
    supabase.rpc('get_list_summaries', { p_list_ids: part }),
  );
  const byList = new Map(rows.map((row) => [row.list_id, row]));
  return (listId: string) => ({
    itemCount: byList.get(listId)?.item_count ?? 0,
    coverPosterPaths: coversOf(byList.get(listId)?.poster_paths ?? []),
  });
}

type CuratedRow = {
  id: string;
  title: string;
  description: string | null;
  created_at: string;
  updated_at: string;
};

/** What official lists, collections and entities have in common: public, without an owner. */
export function curatedList(row: CuratedRow): RawList {
  return {
    id: row.id,
    title: row.title,
    description: row.description ?? '',
    visibility: 'public',
    updatedAt: row.updated_at,
    createdAt: row.created_at,
  };
}
