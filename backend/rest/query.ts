import { RestError, unsupported } from './errors.ts';
import { parseFilter, parseGroup } from './filters.ts';
import { parseNames, parseOrder, parseSelection, type Level } from './selection.ts';

/** A request's query string, parsed but not yet checked against the schema. */
export type Query = Level & {
  limit?: number;
  offset: number;
  /** The columns to write for every row of a bulk insert. */
  columns?: string[];
  /** The unique key on which an upsert detects duplicates. */
  conflict?: string[];
};

export function parseQuery(parameters: URLSearchParams): Query {
  const query: Query = {
    select: parseSelection(parameters.get('select') ?? ''),
    where: [],
    order: [],
    offset: 0,
  };
  for (const [name, value] of parameters) {
    if (name === 'select') continue;
    else if (name === 'limit') query.limit = parseNumber(name, value);
    else if (name === 'offset') query.offset = parseNumber(name, value);
    else if (name === 'columns') query.columns = parseNames(value, name);
    else if (name === 'on_conflict') query.conflict = parseNames(value, name);
    else readForLevel(query, name.split('.'), value);
  }
  return query;
}

/** An order or a condition; movies.order and lists.user_id belong to the embed of that name. */
function readForLevel(level: Level, path: string[], value: string): void {
  const [name = '', ...below] = path;
  if (below.length === 0 || name === 'not') {
    const word = below[0] ?? name;
    if (word === 'or' || word === 'and') {
      level.where.push(parseGroup(word, name === 'not', value));
    } else if (name === 'order') {
      level.order.push(...parseOrder(value));
    } else {
      level.where.push(parseFilter(name, value));
    }
    return;
  }
  if (below.at(-1) === 'limit' || below.at(-1) === 'offset') {
    throw unsupported(`${path.join('.')} (a range inside an embedded row) is`);
  }
  const embed = level.select
    .flatMap((item) => (item.is === 'embed' ? [item.embed] : []))
    .find((candidate) => candidate.name === name);
  if (!embed) {
    const message = `'${name}' is not an embedded resource in this request`;
    const hint = `Verify that '${name}' is included in the 'select' query parameter.`;
    throw new RestError(400, 'PGRST108', message, null, hint);
  }
  readForLevel(embed, below, value);
}

function parseNumber(name: string, value: string): number {
  if (/^\d{1,9}$/.test(value)) return Number(value);
  throw new RestError(400, 'PGRST100', `${name} must be a whole number from 0, not "${value}"`);
}
