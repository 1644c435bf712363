import type { Context } from './context.ts';
import type { Preferences } from './preferences.ts';
import type { Query } from './query.ts';
import { rowsResponse } from './responses.ts';
import type { Relation } from './schema.ts';
import { selectSql } from './select.ts';
import { SqlBuilder } from './sql.ts';
import { runAsCaller } from '../database/statement.ts';

/** Matches max_rows in supabase/config.toml. */
const MAX_ROWS = 10_000;

/** Handles GET and HEAD. */
export async function read(
  { database, schema, caller }: Context,
  { method }: Request,
  relation: Relation,
  query: Query,
  { range, count, single }: Preferences,
): Promise<Response> {
  const builder = new SqlBuilder();
  const { rows, total } = selectSql(builder, schema, query, relation);
  const offset = query.offset + (range?.offset ?? 0);
  const limit = Math.min(query.limit ?? MAX_ROWS, range?.limit ?? MAX_ROWS, MAX_ROWS);
  if (method === 'HEAD') {
    const [all] = await runAsCaller(database, caller, { text: total, values: builder.values });
    const left = Math.max(0, Number(all) - offset);
    const found = { json: '', rows: Math.min(limit, left), total: count ? Number(all) : null };
    return rowsResponse(found, offset, false);
  }
  const page = `${rows} limit ${builder.bind(String(limit))} offset ${builder.bind(String(offset))}`;
  const text = `select coalesce(json_agg(result.*), '[]')::text, count(*), ${count ? `(${total})` : null}
    from (${page}) result`;
  const [json, shown, all] = await runAsCaller(database, caller, { text, values: builder.values });
  const found = { json: json ?? '[]', rows: Number(shown), total: count ? Number(all) : null };
  return rowsResponse(found, offset, single);
}
