import type { Address } from './address.ts';
import { checkSingle, changeAnswer } from './answer.ts';
import { readBody } from './body.ts';
import type { Context } from './context.ts';
import { RestError, unsupported } from './errors.ts';
import type { Wishes } from './preferHeader.ts';
import type { Relation } from './schema.ts';
import { selectSql } from './select.ts';
import { Draft } from './sql.ts';
import { deleteSql, insertSql, returnedColumns, updateSql } from './write.ts';
import { runAsCaller } from '../database/statement.ts';

/** Answers POST, PATCH and DELETE. */
export async function change(
  { database, schema, caller }: Context,
  request: Request,
  relation: Relation,
  address: Address,
  wishes: Wishes,
): Promise<Response> {
  if (address.limit !== undefined || address.offset > 0 || wishes.range) {
    throw unsupported('A range on a write is');
  }
  const draft = new Draft();
  const written = await writtenSql(draft, relation, request, address, wishes);
  let json = '[]';
  let count = 0;
  if (written !== null) {
    const columns = wishes.returning ? returnedColumns(schema, relation, address) : '1';
    // The conditions chose the rows to write; what became of those is shown whatever it is.
    const shown = { ...address, where: [] };
    const list = wishes.returning
      ? `(select coalesce(json_agg(answer.*), '[]')::text
          from (${selectSql(draft, schema, shown, relation, 'written').rows}) answer)`
      : `'[]'`;
    const text = `with written as (${written} returning ${columns})
      select count(*), ${list} from written`;
    const statement = { text, values: draft.values };
    const accept = wishes.single ? ([rows]: unknown[]) => rows === '1' : undefined;
    const row = await runAsCaller(database, caller, statement, accept);
    count = Number(row[0]);
    json = row[1] ?? json;
  }
  if (wishes.single) checkSingle(count);
  return changeAnswer(request.method, json, count, wishes);
}

/** The insert, update or delete that a request asks for, or null when it holds nothing to write. */
async function writtenSql(
  draft: Draft,
  relation: Relation,
  request: Request,
  address: Address,
  wishes: Wishes,
): Promise<string | null> {
  if (request.method === 'DELETE') return deleteSql(draft, relation, address);
  if (request.method === 'PATCH') {
    const row = await readBody(request);
    if (Array.isArray(row)) throw unsupported('An update with a list is');
    return Object.keys(row).length > 0 ? updateSql(draft, relation, row, address) : null;
  }
  if (request.method !== 'POST') {
    throw new RestError(405, 'PGRST117', `Unsupported HTTP method: ${request.method}`);
  }
  if (address.where.length > 0) throw unsupported('A filter on an insert is');
  const rows = [await readBody(request)].flat();
  return rows.length > 0 ? insertSql(draft, relation, rows, address, wishes) : null;
}
