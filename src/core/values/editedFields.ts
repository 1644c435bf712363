/**
 * The fields of a form that differ from what it was opened with. Saving the others too would undo what
 * another device or member has changed since.
 */
export function editedFields<Fields extends object>(
  before: Fields,
  after: Fields,
): Partial<Fields> {
  const names = Object.keys(after) as (keyof Fields)[];
  return Object.fromEntries(
    names.filter((name) => after[name] !== before[name]).map((name) => [name, after[name]]),
  ) as Partial<Fields>;
}

/**
 * The same for a list: the stored one, with the entries that the form has added or changed and without
 * those that it has removed. An entry that the form leaves alone has to stay the same object.
 */
export function withEditedEntries<Entry>(
  stored: Entry[],
  before: Entry[],
  after: Entry[],
  keyOf: (entry: Entry) => unknown = (entry) => entry,
): Entry[] {
  const find = (list: Entry[], entry: Entry) => list.find((other) => keyOf(other) === keyOf(entry));
  return [
    ...after.flatMap((entry) => (before.includes(entry) ? (find(stored, entry) ?? []) : [entry])),
    ...stored.filter((entry) => !find(before, entry) && !find(after, entry)),
  ];
}
