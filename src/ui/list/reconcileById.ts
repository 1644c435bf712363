/**
 * Keeps the identity of rows that a reload did not change, and of the whole list when nothing changed,
 * so that only changed rows re-render. Nested records count as equal only when they are the same object.
 */
export function reconcileById<Row extends object>(
  prev: Row[],
  next: Row[] | null | undefined,
  key?: keyof Row & string,
): Row[];
export function reconcileById<Row extends object>(
  prev: Row[] | null | undefined,
  next: Row[],
  key?: keyof Row & string,
): Row[];
export function reconcileById<Row extends object>(
  prev: Row[] | null | undefined,
  next: Row[] | null | undefined,
  key = 'id' as keyof Row & string,
): Row[] | null | undefined {
  if (!Array.isArray(next)) return prev;
  if (!Array.isArray(prev) || prev.length === 0) return next;

  const known = new Map(prev.map((row) => [row[key], row]));
  const merged = next.map((row) => {
    const before = known.get(row[key]);
    return before && (before === row || shallowEqual(before, row)) ? before : row;
  });
  const unchanged = merged.length === prev.length && merged.every((row, i) => row === prev[i]);
  return unchanged ? prev : merged;
}

function shallowEqual<Row extends object>(one: Row, other: Row): boolean {
  const fields = Object.keys(one) as (keyof Row)[];
  return (
    fields.length === Object.keys(other).length &&
    fields.every((field) => field in other && isSame(one[field], other[field]))
  );
}

/** Lists count as the same when their elements are, such as the ticked episodes of a row. */
function isSame(one: unknown, other: unknown): boolean {
  if (Object.is(one, other)) return true;
  if (!Array.isArray(one) || !Array.isArray(other)) return false;
  return one.length === other.length && one.every((element, i) => Object.is(element, other[i]));
}
