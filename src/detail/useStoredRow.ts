import { type FocusOptions, useFocusLoad } from '@/core/loading/useFocusLoad';
import type { LogTag } from '@/core/log';
import { useLibraryChanges } from '@/tracking/useLibraryChanges';

import { type RowPage, setStoredRow } from './changeQueue';
import { readRow, withLibraryChange } from './rowWrites';

/**
 * Reads the title's library row at every focus and follows the writes of other screens. Returns a retry after
 * a read that failed.
 */
export function useStoredRow(page: RowPage, options: { tag: LogTag } & FocusOptions) {
  const read = useFocusLoad(() => readRow(page), options);
  // The page's own changes lie over the row until they are stored.
  useLibraryChanges((change) => {
    const { stored } = page.get().row;
    const row = withLibraryChange(page, stored, change);
    if (row !== stored) setStoredRow(page, row);
  });
  return read.error === null ? undefined : read.reload;
}
