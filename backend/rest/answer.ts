import { RestError } from './errors.ts';
import type { Wishes } from './preferHeader.ts';

const JSON_TYPE = 'application/json; charset=utf-8';

/** What a read found: the rows as a JSON list, how many, and how many there are in all. */
type Found = { json: string; rows: number; total: number | null };

/** The answer to a read, with the place of its rows among all. */
export function rowsAnswer(found: Found, offset: number, single: boolean): Response {
  const { json, rows, total } = found;
  if (total !== null && offset > total) {
    const details = `An offset of ${offset} was requested, but there are only ${total} rows.`;
    throw new RestError(416, 'PGRST103', 'Requested range not satisfiable', details);
  }
  if (single) checkSingle(rows);
  const range = rows > 0 ? `${offset}-${offset + rows - 1}` : '*';
  return new Response(single ? onlyItem(json) : json, {
    status: total !== null && rows < total ? 206 : 200,
    headers: { 'content-type': JSON_TYPE, 'content-range': `${range}/${total ?? '*'}` },
  });
}

/** The answer to a write; its body is empty unless the caller wants the rows back. */
export function changeAnswer(
  method: string,
  json: string,
  changed: number,
  { returning, single, count }: Wishes,
): Response {
  return new Response(returning ? (single ? onlyItem(json) : json) : null, {
    status: method === 'POST' ? 201 : returning ? 200 : 204,
    headers: { 'content-type': JSON_TYPE, 'content-range': `*/${count ? changed : '*'}` },
  });
}

/** The answer of a function; without a value its body is empty. */
export function valueAnswer(json: string | null): Response {
  if (json === null) return new Response(null, { status: 204 });
  return new Response(json, { headers: { 'content-type': JSON_TYPE } });
}

export function checkSingle(rows: number): void {
  if (rows === 1) return;
  const message = 'Cannot coerce the result to a single JSON object';
  throw new RestError(406, 'PGRST116', message, `The result contains ${rows} rows`);
}

/** What stands in a JSON list of one. */
export function onlyItem(json: string): string {
  return json.slice(1, -1);
}
