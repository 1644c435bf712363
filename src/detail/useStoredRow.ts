import { useFocusLoad } from '@/core/loading/useFocusLoad';
import type { LogTag } from '@/core/log';
import { useLibraryChanges } from '@/tracking/useLibraryChanges';

import { type RowPage, setStoredRow } from './changeQueue';
import { readRow, withLibraryChange } from './rowWrites';

/**
 * Reads the title's library row at every focus and follows the writes of other screens. Returns a retry after
 * a read that failed.
 */
export function useStoredRow(page: RowPage, tag: LogTag) {
  // A read on return to the app would drop ticks that wait for the connection to come back.
  const read = useFocusLoad(() => readRow(page), { tag, onForeground: page.isSettled });
  // The page's own changes lie over the row until they are stored.
  useLibraryChanges((change) => {
    const { stored } = page.get().row;
    const row = withLibraryChange(page, stored, change);
    if (row !== stored) setStoredRow(page, row);
  });
  return read.error === null ? undefined : read.reload;
}
