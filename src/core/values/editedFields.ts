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
 * The same for a list: the stored one with the entries that the form has added or changed, and without
 * those that it has removed. Each entry that a form leaves alone has to stay the same object.
 */
export function withEditedEntries<Entry>(
  stored: Entry[],
  before: Entry[],
  after: Entry[],
  keyOf: (entry: Entry) => unknown = (entry) => entry,
): Entry[] {
  const edited = after.filter((entry) => !before.includes(entry));
  const removed = before.filter((entry) => !after.includes(entry));
  const replaced = [...edited, ...removed].map(keyOf);
  return [...stored.filter((entry) => !replaced.includes(keyOf(entry))), ...edited];
}
