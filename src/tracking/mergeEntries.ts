import { reconcileById } from '@/ui/list/reconcileById';

import type { LibraryChange } from './libraryChanges';
import type { LibraryRow } from './libraryRow';

type EntryRules<Entry> = {
  /** What the list shows of a written row; null when the row doesn't belong into it. */
  entryOf: (row: LibraryRow, held: Entry | undefined) => Entry | null;
  compare: (one: Entry, other: Entry) => number;
};

/**
 * Merges a write into a sorted list made from library rows, whose entries carry the row's id. The other
 * entries keep their order and identity.
 */
export function mergeEntries<Entry extends { id: string }>(
  entries: Entry[],
  { written = [], removedIds = [] }: LibraryChange,
  { entryOf, compare }: EntryRules<Entry>,
): Entry[] {
  const merged = entries.filter(({ id }) => !removedIds.includes(id));
  for (const row of written) {
    const index = merged.findIndex(({ id }) => id === row.id);
    const held = merged[index];
    const entry = entryOf(row, held);
    if (held && entry && compare(held, entry) === 0) {
      merged[index] = entry;
      continue;
    }
    if (held) merged.splice(index, 1);
    if (!entry) continue;
    const next = merged.findIndex((other) => compare(entry, other) < 0);
    merged.splice(next < 0 ? merged.length : next, 0, entry);
  }
  return reconcileById(entries, merged);
}
