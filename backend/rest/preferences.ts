import { RestError, unsupported } from './errors.ts';

/** The request's Accept, Prefer and Range headers, parsed. */
export type Preferences = {
  /** Return one object instead of a list; any other number of rows is an error. */
  single: boolean;
  count: boolean;
  returning: boolean;
  duplicates?: 'merge' | 'ignore';
  /** Values that a written row lacks become the column's default, not null. */
  fillDefaults: boolean;
  range?: { offset: number; limit?: number };
};

const PREFERENCES: Record<string, Partial<Preferences>> = {
  'return=representation': { returning: true },
  'return=minimal': {},
  'count=exact': { count: true },
  'resolution=merge-duplicates': { duplicates: 'merge' },
  'resolution=ignore-duplicates': { duplicates: 'ignore' },
  'missing=default': { fillDefaults: true },
  'missing=null': {},
};

export function readPreferences(headers: Headers): Preferences {
  const preferences: Preferences = {
    single: wantsSingle(headers.get('accept') ?? '*/*'),
    count: false,
    returning: false,
    fillDefaults: false,
    range: readRange(headers.get('range')),
  };
  const requested = (headers.get('prefer') ?? '').split(',').map((preference) => preference.trim());
  for (const preference of requested.filter(Boolean)) {
    const known = PREFERENCES[preference];
    if (!known) throw unsupported(`The preference ${preference} is`);
    Object.assign(preferences, known);
  }
  return preferences;
}

function wantsSingle(accept: string): boolean {
  const types = accept.split(',').map((type) => type.trim().replace(/;\s*q=.*$/, ''));
  if (types.includes('application/vnd.pgrst.object+json')) return true;
  if (types.some((type) => type === 'application/json' || type === '*/*')) return false;
  const message = `None of these media types are available: ${accept}`;
  throw new RestError(406, 'PGRST107', message);
}

function readRange(header: string | null): Preferences['range'] {
  const [, from, to] = /^(?:items=)?(\d{1,9})-(\d{1,9})?$/.exec(header ?? '') ?? [];
  if (from === undefined) return undefined;
  const offset = Number(from);
  return { offset, limit: to === undefined ? undefined : Math.max(0, Number(to) - offset + 1) };
}
