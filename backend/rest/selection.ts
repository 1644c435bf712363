import { unsupported } from './errors.ts';
import type { Condition } from './filters.ts';
import { Scanner } from './scanner.ts';

export type Order = { column: string; descending: boolean; nulls?: 'first' | 'last' };

/** What is read from one table: the request's own or an embedded one. */
export type Level = { select: Item[]; where: Condition[]; order: Order[] };

/** A row referenced by a foreign key, nested in the result as an object. */
export type Embed = Level & { table: string; name: string; key?: string; inner: boolean };

export type Item =
  | { is: 'everything' }
  /** With a field, one value of a JSON column as text. */
  | { is: 'column'; column: string; field?: string; name: string }
  | { is: 'embed'; embed: Embed };

/** id,title,author:profiles!some_key(username,avatar_url),movies!inner(*) */
export function parseSelection(text: string): Item[] {
  if (text.trim() === '') return [{ is: 'everything' }];
  // Drops white space outside quoted names.
  const scanner = new Scanner(text.replace(/("[^"]*")|\s+/g, '$1'), 'select');
  const items = readItems(scanner);
  scanner.end();
  return items;
}

function readItems(scanner: Scanner): Item[] {
  return scanner.list(() => readItem(scanner));
}

function readItem(scanner: Scanner): Item {
  if (scanner.skip('*')) return { is: 'everything' };
  const first = scanner.name();
  const aliased = scanner.take(/:(?!:)/y) !== undefined;
  const column = aliased ? scanner.name() : first;
  if (scanner.skip('->>')) {
    const field = scanner.take(/\w+/y) ?? scanner.fail('a field');
    return { is: 'column', column, field, name: aliased ? first : field };
  }

  let inner = false;
  let key: string | undefined;
  while (scanner.skip('!')) {
    const hint = scanner.name();
    if (hint === 'inner') inner = true;
    else if (hint !== 'left') key = hint;
  }
  if (scanner.skip('()')) throw unsupported(`${column}() in select is`);
  if (!scanner.skip('(')) {
    if (inner || key) scanner.fail('"("');
    return { is: 'column', column, name: first };
  }
  const select = readItems(scanner);
  scanner.expect(')');
  const embed = { table: column, name: first, key, inner, select, where: [], order: [] };
  return { is: 'embed', embed };
}

/** created_at.desc.nullslast,id */
export function parseOrder(text: string): Order[] {
  const scanner = new Scanner(text, 'order');
  const order = scanner.list((): Order => {
    const column = scanner.name();
    const descending = scanner.take(/\.(asc|desc)\b/y) === '.desc';
    const nulls = scanner.take(/\.nulls(first|last)\b/y);
    if (!nulls) return { column, descending };
    return { column, descending, nulls: nulls === '.nullsfirst' ? 'first' : 'last' };
  });
  scanner.end();
  return order;
}

/** "a","b" or a,b */
export function parseNames(text: string, part: string): string[] {
  const scanner = new Scanner(text, part);
  const names = scanner.list(() => scanner.name());
  scanner.end();
  return names;
}
