import type { Address } from './address.ts';
import { conditionsSql } from './conditions.ts';
import { findReference, findRelation } from './relations.ts';
import type { Relation, Schema } from './schema.ts';
import type { Embed, Item, Level, Order } from './selection.ts';
import { columnOf, quote, whereSql, type Draft } from './sql.ts';

type Join = { sql: string; inner: boolean };
type Place = { relation: Relation; alias: string };

/** The rows that an address asks of a relation, and how many there are without its range. */
export function selectSql(
  draft: Draft,
  schema: Schema,
  address: Address,
  relation: Relation,
  source = `public.${quote(relation.name)}`,
): { rows: string; total: string } {
  const place = { relation, alias: draft.alias() };
  const { columns, joins } = itemsSql(draft, schema, address, place);
  const where = whereSql(conditionsSql(address.where, relation, place.alias, draft));
  const order = address.order.map((term) => orderSql(term, place)).join(', ');
  const from = (kept: Join[]) =>
    `from ${source} ${place.alias} ${kept.map((join) => join.sql).join(' ')}${where}`;
  return {
    rows: `select ${columns} ${from(joins)}${order && ` order by ${order}`}`,
    total: `select count(*) ${from(joins.filter((join) => join.inner))}`,
  };
}

function itemsSql(draft: Draft, schema: Schema, level: Level, place: Place) {
  const joins: Join[] = [];
  const toSql = (item: Item): string => {
    if (item.is === 'everything') return `${place.alias}.*`;
    if (item.is === 'column') {
      return `${place.alias}.${columnOf(place.relation, item.column)} as ${quote(item.name)}`;
    }
    const { inner, name } = item.embed;
    const row = draft.alias();
    const join = `join lateral (${embedSql(draft, schema, item.embed, place)}) ${row} on true`;
    joins.push({ sql: inner ? join : `left ${join}`, inner });
    return `${row}.object as ${quote(name)}`;
  };
  return { columns: level.select.map(toSql).join(', '), joins };
}

/** The one row that a foreign key of the parent names, as JSON. */
function embedSql(draft: Draft, schema: Schema, embed: Embed, parent: Place): string {
  const reference = findReference(schema, parent.relation, embed);
  const place = { relation: findRelation(schema, reference.target), alias: draft.alias() };
  const links = reference.columns.map((column, index) => {
    const target = quote(reference.targetColumns[index] ?? '');
    return `${place.alias}.${target} = ${parent.alias}.${quote(column)}`;
  });
  const { columns, joins } = itemsSql(draft, schema, embed, place);
  const where = conditionsSql(embed.where, place.relation, place.alias, draft);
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
