import type { Database } from '../database/database.ts';

type Column = { name: string; type: string; fallback: string | null };

/** A foreign key seen from one relation: its columns reference a row of the target. */
export type Reference = {
  key: string;
  columns: string[];
  target: string;
  targetColumns: string[];
};

/** A table or view that the API exposes. */
export type Relation = {
  name: string;
  columns: Map<string, Column>;
  primaryKey: string[];
  references: Reference[];
};

type Parameter = { name: string; type: string; optional: boolean };
export type Procedure = {
  name: string;
  parameters: Parameter[];
  returns: 'nothing' | 'value' | 'rows';
};

/** What requests may name. Every identifier in a statement comes from here. */
export type Schema = { relations: Map<string, Relation>; procedures: Map<string, Procedure> };

type Row<T> = { rows: T[] };
/** A column and the table that stores it, which for a view is another one. */
type StoredColumn = Column & { table: number | null; position: number | null };
type StoredRelation = { name: string; columns: StoredColumn[]; primary_key: string[] };
type ForeignKey = {
  name: string;
  table: number;
  positions: number[];
  target: number;
  target_positions: number[];
};

// A view's rewrite rule records the source table and column of each plain column.
const RELATIONS = `
  with origins as (
    select rule.ev_class as view, entry[1]::int as position, entry[2] as name,
           entry[3]::int as source, entry[4]::int as source_position
    from pg_rewrite rule, regexp_matches(rule.ev_action::text,
      ':resno (\\d+) :resname (\\S+) :ressortgroupref \\d+ :resorigtbl ([1-9]\\d*) :resorigcol (\\d+)', 'g') entry
  )
  select relation.relname as name,
    json_agg(json_build_object(
      'name', attribute.attname,
      'type', format_type(attribute.atttypid, attribute.atttypmod),
      'fallback', pg_get_expr(fallback.adbin, fallback.adrelid),
      'table', case relation.relkind when 'v' then origin.source else relation.oid::int end,
      'position', case relation.relkind when 'v' then origin.source_position else attribute.attnum end
    ) order by attribute.attnum) as columns,
    coalesce(json_agg(attribute.attname) filter (where attribute.attnum = any (primary_key.conkey)), '[]') as primary_key
  from pg_class relation
  join pg_attribute attribute
    on attribute.attrelid = relation.oid and attribute.attnum > 0 and not attribute.attisdropped
  left join pg_attrdef fallback
    on fallback.adrelid = relation.oid and fallback.adnum = attribute.attnum and attribute.attgenerated = ''
  left join origins origin
    on origin.view = relation.oid and origin.position = attribute.attnum and origin.name = attribute.attname
  left join pg_constraint primary_key on primary_key.conrelid = relation.oid and primary_key.contype = 'p'
  where relation.relnamespace = 'public'::regnamespace and relation.relkind in ('r', 'v', 'm', 'p')
  group by relation.oid`;

const FOREIGN_KEYS = `
  select conname as name, conrelid::int as table, conkey as positions,
         confrelid::int as target, confkey as target_positions
  from pg_constraint where contype = 'f'`;

// The argument names include output arguments, so the input ones are picked out.
const PROCEDURES = `
  select routine.proname as name,
    case when routine.proretset then 'rows' when routine.prorettype = 'void'::regtype then 'nothing'
      else 'value' end as "returns",
    coalesce((
      select json_agg(json_build_object(
        'name', given.name,
        'type', format_type(routine.proargtypes[given.number - 1], null),
        'optional', given.number > routine.pronargs - routine.pronargdefaults
      ) order by given.number)
      from (
        select argument.name, row_number() over (order by argument.place) as number
        from unnest(routine.proargnames, routine.proargmodes) with ordinality argument (name, mode, place)
        where coalesce(argument.mode, 'i') in ('i', 'b')
      ) given
    ), '[]') as parameters
  from pg_proc routine
  where routine.pronamespace = 'public'::regnamespace and routine.prokind = 'f'
    and routine.prorettype not in ('trigger'::regtype, 'event_trigger'::regtype)`;

export async function readSchema(database: Database): Promise<Schema> {
  const relations: Row<StoredRelation> = await database.query(RELATIONS);
  const foreignKeys: Row<ForeignKey> = await database.query(FOREIGN_KEYS);
  const procedures: Row<Procedure> = await database.query(PROCEDURES);
  return {
    relations: new Map(
      relations.rows.map((relation) => [
        relation.name,
        {
          name: relation.name,
          columns: new Map(relation.columns.map((column) => [column.name, column])),
          primaryKey: relation.primary_key,
          references: referencesOf(relation, relations.rows, foreignKeys.rows),
        },
      ]),
    ),
    procedures: new Map(procedures.rows.map((procedure) => [procedure.name, procedure])),
  };
}

/** A relation's references. A foreign key also applies to views that expose its columns. */
function referencesOf(
  relation: StoredRelation,
  all: StoredRelation[],
  foreignKeys: ForeignKey[],
): Reference[] {
  return foreignKeys.flatMap((key) => {
    const columns = namesOf(relation, key.table, key.positions);
    if (!columns) return [];
    return all.flatMap((target) => {
      const targetColumns = namesOf(target, key.target, key.target_positions);
      return targetColumns ? [{ key: key.name, columns, target: target.name, targetColumns }] : [];
    });
  });
}

function namesOf(relation: StoredRelation, table: number, positions: number[]): string[] | null {
  const names = positions.map(
    (position) =>
      relation.columns.find((column) => column.table === table && column.position === position)
        ?.name,
  );
  return names.every((name) => name !== undefined) ? names : null;
}
