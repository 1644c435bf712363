import type { Database as Api, NewRow } from '@/core/backend/database';

import type { Sql } from '../database/database.ts';

type Table = keyof Api['public']['Tables'];

/** New rows by table. Tables that others refer to must come first. */
export type Rows = { [Name in Table]?: NewRow<Name>[] };

export function mergeRows(parts: Rows[]): Rows {
  const merged: Record<string, object[]> = {};
  for (const part of parts) {
    for (const [table, rows] of Object.entries(part)) (merged[table] ??= []).push(...rows);
  }
  return merged as Rows;
}

export async function insertRows(sql: Sql, rows: Rows): Promise<void> {
  for (const [table, list] of Object.entries(rows)) {
    for (const alike of byColumns(list)) await insertAlike(sql, `public.${table}`, alike);
  }
}

/**
 * Omitted columns must get their defaults, so rows are inserted in groups with the same columns.
 */
function byColumns(rows: object[]): object[][] {
  const groups = new Map<string, object[]>();
  for (const row of rows) {
    const columns = Object.keys(row).sort().join();
    const group = groups.get(columns);
    if (group) group.push(row);
    else groups.set(columns, [row]);
  }
  return [...groups.values()];
}

async function insertAlike(sql: Sql, table: string, rows: object[]): Promise<void> {
  const columns = Object.keys(rows[0] ?? {}).join(', ');
  await sql.query(
    `insert into ${table} (${columns})
     select ${columns} from jsonb_populate_recordset(null::${table}, $1)`,
    [JSON.stringify(rows)],
  );
}
