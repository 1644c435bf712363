import { RestError } from './errors.ts';
import type { Reference, Relation, Schema } from './schema.ts';
import type { Embed } from './selection.ts';

export function findRelation(schema: Schema, name: string): Relation {
  const relation = schema.relations.get(name);
  if (relation) return relation;
  const message = `Could not find the table 'public.${name}' in the schema cache`;
  throw new RestError(404, 'PGRST205', message);
}

/** The foreign key that an embed follows: the only one, or the one that it names. */
export function findReference(schema: Schema, relation: Relation, embed: Embed): Reference {
  const found = relation.references.filter(
    ({ target, key, columns }) =>
      target === embed.table && (!embed.key || embed.key === key || embed.key === columns.join()),
  );
  const names = `'${relation.name}' and '${embed.table}'`;
  if (found.length > 1) {
    const message = `Could not embed because more than one relationship was found for ${names}`;
    const keys = found.map(({ key }) => `${embed.table}!${key}`).join(', ');
    throw new RestError(300, 'PGRST201', message, null, `Name one of them: ${keys}`);
  }
  if (found[0]) return found[0];
  const back = schema.relations.get(embed.table)?.references ?? [];
  const details = back.some(({ target }) => target === relation.name)
    ? 'The key leads the other way: lists of embedded rows are not supported by this server'
    : null;
  const message = `Could not find a relationship between ${names} in the schema cache`;
  throw new RestError(400, 'PGRST200', message, details);
}
