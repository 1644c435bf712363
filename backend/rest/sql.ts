import { RestError } from './errors.ts';
import type { Relation } from './schema.ts';

/** Collects the bound values and table aliases of a statement while it is built. */
export class SqlBuilder {
  readonly values: string[] = [];
  private aliases = 0;

  bind(value: string): string {
    this.values.push(value);
    return `$${this.values.length}`;
  }

  alias(): string {
    this.aliases += 1;
    return `t${this.aliases}`;
  }
}

export function quote(name: string): string {
  return `"${name.replaceAll('"', '""')}"`;
}

/** The quoted column name; throws if the relation has no such column. */
export function columnOf(relation: Relation, name: string): string {
  if (relation.columns.has(name)) return quote(name);
  throw new RestError(400, '42703', `column ${relation.name}.${name} does not exist`);
}

export function whereSql(conditions: string[]): string {
  return conditions.length > 0 ? ` where ${conditions.join(' and ')}` : '';
}
