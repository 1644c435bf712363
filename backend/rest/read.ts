import type { Address } from './address.ts';
import { rowsAnswer } from './answer.ts';
import type { Context } from './context.ts';
import type { Wishes } from './preferHeader.ts';
import type { Relation } from './schema.ts';
import { selectSql } from './select.ts';
import { Draft } from './sql.ts';
import { runAsCaller } from '../database/statement.ts';

/** As max_rows of a hosted project. */
const MOST_ROWS = 10_000;

/** Answers GET and HEAD. */
export async function read(
  { database, schema, caller }: Context,
  { method }: Request,
  relation: Relation,
  address: Address,
  { range, count, single }: Wishes,
): Promise<Response> {
  const draft = new Draft();
  const { rows, total } = selectSql(draft, schema, address, relation);
  const offset = address.offset + (range?.offset ?? 0);
  const limit = Math.min(address.limit ?? MOST_ROWS, range?.limit ?? MOST_ROWS, MOST_ROWS);
  if (method === 'HEAD') {
    const [all] = await runAsCaller(database, caller, { text: total, values: draft.values });
    const left = Math.max(0, Number(all) - offset);
    const found = { json: '', rows: Math.min(limit, left), total: count ? Number(all) : null };
    return rowsAnswer(found, offset, false);
  }
  const page = `${rows} limit ${draft.bind(String(limit))} offset ${draft.bind(String(offset))}`;
  const text = `select coalesce(json_agg(answer.*), '[]')::text, count(*), ${count ? `(${total})` : null}
    from (${page}) answer`;
  const [json, shown, all] = await runAsCaller(database, caller, { text, values: draft.values });
  const found = { json: json ?? '[]', rows: Number(shown), total: count ? Number(all) : null };
  return rowsAnswer(found, offset, single);
}
