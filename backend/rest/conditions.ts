import type { Comparison, Condition, Filter } from './filters.ts';
import type { Relation } from './schema.ts';
import { columnOf, type SqlBuilder } from './sql.ts';

const SYMBOLS: Record<Comparison, string> = {
  eq: '=',
  neq: '<>',
  gt: '>',
  gte: '>=',
  lt: '<',
  lte: '<=',
  like: 'like',
  ilike: 'ilike',
  imatch: '~*',
  cs: '@>',
};

/** The conditions on one relation, referred to by its alias. */
export function conditionsSql(
  conditions: Condition[],
  relation: Relation,
  alias: string,
  builder: SqlBuilder,
): string[] {
  const toSql = (condition: Condition): string => {
    const sql =
      'parts' in condition
        ? `(${condition.parts.map(toSql).join(` ${condition.joined} `)})`
        : testSql(condition, `${alias}.${columnOf(relation, condition.column)}`, builder);
    return condition.negated ? `not ${sql}` : sql;
  };
  return conditions.map(toSql);
}

// Values are bound without a type, so that each takes the type of its column.
function testSql({ test }: Filter, column: string, builder: SqlBuilder): string {
  if (test.is === 'state') return `(${column} is ${test.state})`;
  if (test.is === 'list') return `(${column} = any (${builder.bind(arrayLiteral(test.values))}))`;
  const pattern = test.operator === 'like' || test.operator === 'ilike';
  const value = pattern ? test.value.replaceAll('*', '%') : test.value;
  return `(${column} ${SYMBOLS[test.operator]} ${builder.bind(value)})`;
}

function arrayLiteral(values: string[]): string {
  return `{${values.map((value) => `"${value.replace(/["\\]/g, '\\$&')}"`).join(',')}}`;
}
