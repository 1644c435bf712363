import { asCaller, type Caller, type Database } from '../database/database.ts';

/** A subscription to a table's new rows, with a filter such as user_id=eq.1. */
export type Subscription = { event: string; schema: string; table: string; filter?: string };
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

/** Why the subscription is not supported, if so. */
export function subscriptionError(
  subscription: Subscription,
  tables: Map<string, Column[]>,
): string | undefined {
  const columns = tables.get(subscription.table);
  if (subscription.event !== 'INSERT')
    return `Only inserts are reported, not ${subscription.event}`;
  if (subscription.schema !== 'public' || !columns) {
    return `The table ${subscription.schema}.${subscription.table} is not published`;
  }
  const column = subscription.filter && FILTER.exec(subscription.filter)?.[1];
  if (subscription.filter && !columns.some(({ name }) => name === column)) {
    return `The filter ${subscription.filter} is not supported`;
  }
  return undefined;
}

/** The new row, if it matches and the caller may read it. The subscription must be validated. */
export async function readInsert(
  database: Database,
  caller: Caller,
  insert: Insert,
  subscription: Subscription,
): Promise<Record<string, unknown> | undefined> {
  const [, column = 'id', value = insert.id] = FILTER.exec(subscription.filter ?? '') ?? [];
  const { rows } = await asCaller(database, caller, (sql) =>
    sql.query<{ record: Record<string, unknown> }>(
      `select to_jsonb(row) as record from public."${insert.table}" as row
       where id = $1 and "${column}"::text = $2`,
      [insert.id, value],
    ),
  );
  return rows[0]?.record;
}
