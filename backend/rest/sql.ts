import { RestError } from './errors.ts';
import type { Relation } from './schema.ts';

/** What a statement under way holds beside its text: bound values, and names already given. */
export class Draft {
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

/** A column in quotes, once the relation is known to have it. */
export function columnOf(relation: Relation, name: string): string {
  if (relation.columns.has(name)) return quote(name);
  throw new RestError(400, '42703', `column ${relation.name}.${name} does not exist`);
}

export function whereSql(conditions: string[]): string {
  return conditions.length > 0 ? ` where ${conditions.join(' and ')}` : '';
}
