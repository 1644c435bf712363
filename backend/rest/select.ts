import { conditionsSql } from './conditions.ts';
import type { Query } from './query.ts';
import { findReference, findRelation } from './relations.ts';
import type { Relation, Schema } from './schema.ts';
import type { Embed, Item, Level, Order } from './selection.ts';
import { columnOf, quote, whereSql, type SqlBuilder } from './sql.ts';

type Join = { sql: string; inner: boolean };
type Place = { relation: Relation; alias: string };

/** SQL for the rows that a query selects, and for their count without its range. */
export function selectSql(
  builder: SqlBuilder,
  schema: Schema,
  query: Query,
  relation: Relation,
  source = `public.${quote(relation.name)}`,
): { rows: string; total: string } {
  const place = { relation, alias: builder.alias() };
  const { columns, joins } = itemsSql(builder, schema, query, place);
  const where = whereSql(conditionsSql(query.where, relation, place.alias, builder));
  const order = query.order.map((term) => orderSql(term, place)).join(', ');
  const from = (kept: Join[]) =>
    `from ${source} ${place.alias} ${kept.map((join) => join.sql).join(' ')}${where}`;
  return {
    rows: `select ${columns} ${from(joins)}${order && ` order by ${order}`}`,
    total: `select count(*) ${from(joins.filter((join) => join.inner))}`,
  };
}

function itemsSql(builder: SqlBuilder, schema: Schema, level: Level, place: Place) {
  const joins: Join[] = [];
  const toSql = (item: Item): string => {
    if (item.is === 'everything') return `${place.alias}.*`;
    if (item.is === 'column') {
      const value = `${place.alias}.${columnOf(place.relation, item.column)}`;
      return `${value}${item.field ? ` ->> '${item.field}'` : ''} as ${quote(item.name)}`;
    }
    const { inner, name } = item.embed;
    const row = builder.alias();
    const join = `join lateral (${embedSql(builder, schema, item.embed, place)}) ${row} on true`;
    joins.push({ sql: inner ? join : `left ${join}`, inner });
    return `${row}.object as ${quote(name)}`;
  };
  return { columns: level.select.map(toSql).join(', '), joins };
}

/** The row that the parent's foreign key references, as JSON. */
function embedSql(builder: SqlBuilder, schema: Schema, embed: Embed, parent: Place): string {
  const reference = findReference(schema, parent.relation, embed);
  const place = { relation: findRelation(schema, reference.target), alias: builder.alias() };
  const links = reference.columns.map((column, index) => {
    const target = quote(reference.targetColumns[index] ?? '');
    return `${place.alias}.${target} = ${parent.alias}.${quote(column)}`;
  });
  const { columns, joins } = itemsSql(builder, schema, embed, place);
  const where = conditionsSql(embed.where, place.relation, place.alias, builder);
  // An order cannot change a single row, but its columns have to exist.
  embed.order.forEach((term) => orderSql(term, place));
  const from = `from public.${quote(place.relation.name)} ${place.alias}`;
  const row = `select ${columns} ${from} ${joins.map((join) => join.sql).join(' ')}`;
  return `select row_to_json(item.*) as object from (${row}${whereSql([...links, ...where])}) item`;
}

function orderSql({ column, descending, nulls }: Order, { relation, alias }: Place): string {
  const direction = descending ? ' desc' : '';
  return `${alias}.${columnOf(relation, column)}${direction}${nulls ? ` nulls ${nulls}` : ''}`;
}
