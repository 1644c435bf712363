import { RestError } from './errors.ts';
import type { Preferences } from './preferences.ts';

const JSON_TYPE = 'application/json; charset=utf-8';

/** A read's result: the rows as a JSON list, their number, and the total count. */
type Found = { json: string; rows: number; total: number | null };

/** The response to a read, with its Content-Range. */
export function rowsResponse(found: Found, offset: number, single: boolean): Response {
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

/** The response to a write; its body is empty unless the caller asked for the rows. */
export function changeResponse(
  method: string,
  json: string,
  changed: number,
  { returning, single, count }: Preferences,
): Response {
  return new Response(returning ? (single ? onlyItem(json) : json) : null, {
    status: method === 'POST' ? 201 : returning ? 200 : 204,
    headers: { 'content-type': JSON_TYPE, 'content-range': `*/${count ? changed : '*'}` },
  });
}

/** The response to a function call; empty for a void function. */
export function valueResponse(json: string | null): Response {
  if (json === null) return new Response(null, { status: 204 });
  return new Response(json, { headers: { 'content-type': JSON_TYPE } });
}

export function checkSingle(rows: number): void {
  if (rows === 1) return;
  const message = 'Cannot coerce the result to a single JSON object';
  throw new RestError(406, 'PGRST116', message, `The result contains ${rows} rows`);
}

/** The only item of a JSON list. */
export function onlyItem(json: string): string {
  return json.slice(1, -1);
}
