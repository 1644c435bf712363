import { asCaller, type Caller, type Database } from '../database/database.ts';

/** What a client asked to hear of: new rows of a table, with a filter such as user_id=eq.1. */
export type Wish = { event: string; schema: string; table: string; filter?: string };
export type Column = { name: string; type: string };
export type Insert = { table: string; id: string };

const FILTER = /^(\w+)=eq\.(.*)$/s;

/** The published tables with their columns; each gets the trigger that reports its new rows. */
export async function publishedTables(database: Database): Promise<Map<string, Column[]>> {
  const { rows } = await database.query<{ table: string; columns: Column[] }>(
    `select tablename as table, jsonb_agg(jsonb_build_object('name', column_name, 'type', udt_name)
              order by ordinal_position) as columns
     from pg_publication_tables
     join information_schema.columns on table_schema = schemaname and table_name = tablename
     where pubname = 'supabase_realtime' and schemaname = 'public'
     group by tablename`,
  );
  for (const { table } of rows) {
    await database.exec(
      `create or replace trigger realtime_insert after insert on public."${table}"
       for each row execute function realtime.announce_insert()`,
    );
  }
  return new Map(rows.map(({ table, columns }) => [table, columns]));
}

/** Why the wish cannot be met, if so. */
export function fault(wish: Wish, tables: Map<string, Column[]>): string | undefined {
  const columns = tables.get(wish.table);
  if (wish.event !== 'INSERT') return `Only inserts are reported, not ${wish.event}`;
  if (wish.schema !== 'public' || !columns) {
    return `The table ${wish.schema}.${wish.table} is not published`;
  }
  const column = wish.filter && FILTER.exec(wish.filter)?.[1];
  if (wish.filter && !columns.some(({ name }) => name === column)) {
    return `The filter ${wish.filter} is not supported`;
  }
  return undefined;
}

/** The new row, if it fits the wish and the row rules let the caller read it. Wishes must be faultless. */
export async function readInsert(
  database: Database,
  caller: Caller,
  insert: Insert,
  wish: Wish,
): Promise<Record<string, unknown> | undefined> {
  const [, column = 'id', value = insert.id] = FILTER.exec(wish.filter ?? '') ?? [];
  const { rows } = await asCaller(database, caller, (sql) =>
    sql.query<{ record: Record<string, unknown> }>(
      `select to_jsonb(row) as record from public."${insert.table}" as row
       where id = $1 and "${column}"::text = $2`,
      [insert.id, value],
    ),
  ).catch((error) => {
    // A caller without a session has no right to the table at all.
    if (error.code === '42501') return { rows: [] };
    throw error;
  });
  return rows[0]?.record;
}
