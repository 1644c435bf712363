import { unsupported } from './errors.ts';
import { Scanner, unquote } from './scanner.ts';

const COMPARISONS = [
  'eq',
  'neq',
  'gt',
  'gte',
  'lt',
  'lte',
  'like',
  'ilike',
  'imatch',
  'cs',
] as const;
const STATES = ['null', 'true', 'false'] as const;

export type Comparison = (typeof COMPARISONS)[number];
type Test =
  | { is: 'comparison'; operator: Comparison; value: string }
  | { is: 'list'; values: string[] }
  | { is: 'state'; state: (typeof STATES)[number] };

export type Filter = { column: string; negated: boolean; test: Test };
type Group = { joined: 'and' | 'or'; negated: boolean; parts: Condition[] };
export type Condition = Filter | Group;

/** One query parameter, column=operator.value; the value is taken literally. */
export function parseFilter(column: string, text: string): Filter {
  const scanner = new Scanner(text, `filter on ${column}`);
  const filter = readFilter(scanner, column, () => scanner.rest());
  scanner.end();
  return filter;
}

/** The value of or= and and=: a list in brackets, which may be nested. */
export function parseGroup(joined: 'and' | 'or', negated: boolean, text: string): Group {
  const scanner = new Scanner(text, 'logic tree');
  const group = { joined, negated, parts: readParts(scanner) };
  scanner.end();
  return group;
}

function readParts(scanner: Scanner): Condition[] {
  scanner.expect('(');
  const parts = scanner.list(() => readCondition(scanner));
  scanner.expect(')');
  return parts;
}

function readCondition(scanner: Scanner): Condition {
  const start = scanner.take(/(not\.)?(and|or)(?=\()/y);
  if (start) {
    const joined = start.endsWith('and') ? 'and' : 'or';
    return { joined, negated: start.startsWith('not.'), parts: readParts(scanner) };
  }
  const column = scanner.name();
  scanner.expect('.');
  return readFilter(scanner, column, () => readItem(scanner));
}

function readFilter(scanner: Scanner, column: string, readValue: () => string): Filter {
  const negated = scanner.skip('not.');
  const operator = scanner.take(/[a-z]+(?=\.)/y);
  const comparison = COMPARISONS.find((known) => known === operator);
  if (comparison) {
    scanner.expect('.');
    const value = readValue();
    // PostgreSQL may search for hours, and PGlite cannot be interrupted.
    if (comparison === 'imatch' && /\\[1-9]/.test(value.replaceAll('\\\\', ''))) {
      throw unsupported('A back reference is');
    }
    return { column, negated, test: { is: 'comparison', operator: comparison, value } };
  }
  if (operator === 'in') {
    scanner.expect('.(');
    const values = scanner.skip(')') ? [] : scanner.list(() => readItem(scanner));
    if (values.length > 0) scanner.expect(')');
    return { column, negated, test: { is: 'list', values } };
  }
  if (operator === 'is') {
    scanner.expect('.');
    const word = scanner.take(/\w+/y)?.toLowerCase();
    const state = STATES.find((known) => known === word) ?? scanner.fail(STATES.join(', '));
    return { column, negated, test: { is: 'state', state } };
  }
  if (operator) throw unsupported(`The operator ${operator} is`);
  return scanner.fail(`an operator such as ${COMPARISONS.join(', ')}, in or is`);
}

/** A value inside brackets: quoted, an array in braces, or all up to the next comma or bracket. */
function readItem(scanner: Scanner): string {
  const quoted = scanner.take(/"(?:[^"\\]|\\.)*"(?=[,)])/sy);
  if (quoted !== undefined) return unquote(quoted);
  return (
    scanner.take(/\{(?:"(?:[^"\\]|\\.)*"|[^{}"])*\}(?=[,)])/sy) ?? scanner.take(/[^,)]*/y) ?? ''
  );
}
