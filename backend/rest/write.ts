import type { Values } from './body.ts';
import { conditionsSql } from './conditions.ts';
import { RestError, unsupported } from './errors.ts';
import type { Preferences } from './preferences.ts';
import type { Query } from './query.ts';
import { findReference } from './relations.ts';
import type { Relation, Schema } from './schema.ts';
import { columnOf, quote, whereSql, type SqlBuilder } from './sql.ts';

/** Inserts the rows; duplicates are merged or ignored if the caller asks for that. */
export function insertSql(
  builder: SqlBuilder,
  relation: Relation,
  rows: Values[],
  { columns: named, conflict }: Query,
  { duplicates, fillDefaults }: Preferences,
): string {
  const columns = writtenColumns(relation, named ?? Object.keys(rows[0] ?? {}));
  const shapes = new Set(rows.map((row) => Object.keys(row).sort().join()));
  if (!named && shapes.size > 1) {
    throw new RestError(400, 'PGRST102', 'All object keys must match');
  }
  const target = `insert into public.${quote(relation.name)} as target`;
  if (columns.length === 0) {
    if (rows.length > 1) throw unsupported('Several rows without any value are');
    return `${target} default values`;
  }
  const source = fillDefaults ? rowsWithDefaults : plainRows;
  const list = columns.map(quote).join(', ');
  const sql = `${target} (${list}) ${source(builder, relation, columns, JSON.stringify(rows))}`;
  const key = conflict ?? relation.primaryKey;
  if (!duplicates || key.length === 0) return sql;
  const action =
    duplicates === 'ignore'
      ? 'nothing'
      : `update set ${columns.map((column) => `${quote(column)} = excluded.${quote(column)}`).join(', ')}`;
  const keyList = key.map((column) => columnOf(relation, column)).join(', ');
  return `${sql} on conflict (${keyList}) do ${action}`;
}

export function updateSql(
  builder: SqlBuilder,
  relation: Relation,
  row: Values,
  query: Query,
): string {
  const columns = writtenColumns(relation, Object.keys(row));
  const sets = columns.map((column) => `${quote(column)} = sent.${quote(column)}`).join(', ');
  const sent = `json_to_record(${builder.bind(JSON.stringify(row))}) as sent`;
  return `update public.${quote(relation.name)} as target set ${sets}
    from ${sent} (${typedColumns(relation, columns)}) ${filterSql(builder, relation, query, 'UPDATE')}`;
}

export function deleteSql(builder: SqlBuilder, relation: Relation, query: Query): string {
  const filter = filterSql(builder, relation, query, 'DELETE');
  return `delete from public.${quote(relation.name)} as target ${filter}`;
}

/**
 * Only the columns that the following select needs: the caller may not be allowed to read others.
 */
export function returnedColumns(schema: Schema, relation: Relation, query: Query): string {
  const columns = query.select.flatMap((item) => {
    if (item.is === 'everything') return [...relation.columns.keys()];
    if (item.is === 'column') return [item.column];
    if (item.embed.inner) throw unsupported('An inner join on written rows is');
    return findReference(schema, relation, item.embed).columns;
  });
  const all = new Set([...columns, ...query.order.map((term) => term.column)]);
  return [...all].map((column) => `target.${columnOf(relation, column)}`).join(', ');
}

function filterSql(builder: SqlBuilder, relation: Relation, query: Query, verb: string): string {
  if (query.where.length === 0) {
    throw new RestError(400, '21000', `${verb} requires a WHERE clause`);
  }
  return whereSql(conditionsSql(query.where, relation, 'target', builder));
}

function writtenColumns(relation: Relation, names: string[]): string[] {
  const unknown = names.find((name) => !relation.columns.has(name));
  if (unknown === undefined) return names;
  const message = `Could not find the '${unknown}' column of '${relation.name}' in the schema cache`;
  throw new RestError(400, 'PGRST204', message);
}

function typedColumns(relation: Relation, columns: string[]): string {
  return columns.map((name) => `${quote(name)} ${relation.columns.get(name)?.type}`).join(', ');
}

function plainRows(
  builder: SqlBuilder,
  relation: Relation,
  columns: string[],
  json: string,
): string {
  return `select ${columns.map(quote).join(', ')}
    from json_to_recordset(${builder.bind(json)}) as sent (${typedColumns(relation, columns)})`;
}

function rowsWithDefaults(
  builder: SqlBuilder,
  relation: Relation,
  columns: string[],
  json: string,
): string {
  const values = columns.map((name) => {
    const fallback = relation.columns.get(name)?.fallback;
    const value = `sent.${quote(name)}`;
    if (!fallback) return value;
    return `case when element.value ? '${name.replaceAll("'", "''")}' then ${value} else ${fallback} end`;
  });
  return `select ${values.join(', ')} from jsonb_array_elements(${builder.bind(json)}) element,
    lateral jsonb_to_record(element.value) as sent (${typedColumns(relation, columns)})`;
}
