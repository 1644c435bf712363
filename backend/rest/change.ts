import { readBody } from './body.ts';
import type { Context } from './context.ts';
import { RestError, unsupported } from './errors.ts';
import type { Preferences } from './preferences.ts';
import type { Query } from './query.ts';
import { checkSingle, changeResponse } from './responses.ts';
import type { Relation } from './schema.ts';
import { selectSql } from './select.ts';
import { SqlBuilder } from './sql.ts';
import { deleteSql, insertSql, returnedColumns, updateSql } from './write.ts';
import { runAsCaller } from '../database/statement.ts';

/** Handles POST, PATCH and DELETE. */
export async function change(
  { database, schema, caller }: Context,
  request: Request,
  relation: Relation,
  query: Query,
  preferences: Preferences,
): Promise<Response> {
  if (query.limit !== undefined || query.offset > 0 || preferences.range) {
    throw unsupported('A range on a write is');
  }
  const builder = new SqlBuilder();
  const written = await writtenSql(builder, relation, request, query, preferences);
  let json = '[]';
  let count = 0;
  if (written !== null) {
    const columns = preferences.returning ? returnedColumns(schema, relation, query) : '1';
    // The conditions selected the rows to write; return them even if they no longer match.
    const shown = { ...query, where: [] };
    const list = preferences.returning
      ? `(select coalesce(json_agg(result.*), '[]')::text
          from (${selectSql(builder, schema, shown, relation, 'written').rows}) result)`
      : `'[]'`;
    const text = `with written as (${written} returning ${columns})
      select count(*), ${list} from written`;
    const statement = { text, values: builder.values };
    const accept = preferences.single ? ([rows]: unknown[]) => rows === '1' : undefined;
    const row = await runAsCaller(database, caller, statement, accept);
    count = Number(row[0]);
    json = row[1] ?? json;
  }
  if (preferences.single) checkSingle(count);
  return changeResponse(request.method, json, count, preferences);
}

/** The request's insert, update or delete, or null when there is nothing to write. */
async function writtenSql(
  builder: SqlBuilder,
  relation: Relation,
  request: Request,
  query: Query,
  preferences: Preferences,
): Promise<string | null> {
  if (request.method === 'DELETE') return deleteSql(builder, relation, query);
  if (request.method === 'PATCH') {
    const row = await readBody(request);
    if (Array.isArray(row)) throw unsupported('An update with a list is');
    return Object.keys(row).length > 0 ? updateSql(builder, relation, row, query) : null;
  }
  if (request.method !== 'POST') {
    throw new RestError(405, 'PGRST117', `Unsupported HTTP method: ${request.method}`);
  }
  if (query.where.length > 0) throw unsupported('A filter on an insert is');
  const rows = [await readBody(request)].flat();
  return rows.length > 0 ? insertSql(builder, relation, rows, query, preferences) : null;
}
