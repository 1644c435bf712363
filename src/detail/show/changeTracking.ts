import type { Failure } from '@/detail/alerts';
import type { LibraryPatch, LibraryRow } from '@/tracking/libraryRow';

import { alertWriteFailure, endGesture, showGesture, writeRow } from './rowWrites';
import type { ShownRow } from './shownRow';
import type { TitlePageStore } from './titleState';

export type TrackingChange = {
  /** What shows at once, and stays when it cannot be stored until the row is read again. */
  shows: Partial<ShownRow>;
  /** What is written, given the stored row if there is one; null writes nothing. */
  patch: (stored: LibraryRow | null) => LibraryPatch | null | Promise<LibraryPatch | null>;
  failure?: Failure;
};

/** Changes how the title is tracked; resolves with the row, or null when nothing was written. */
export function changeTracking(
  page: TitlePageStore,
  { shows, patch, failure = 'update' }: TrackingChange,
): Promise<LibraryRow | null> {
  const gesture = showGesture(page, { apply: (row) => ({ ...row, ...shows }) });
  return page.inTurn(async () => {
    try {
      return await writeRow(page, patch);
    } catch (error) {
      page.set({ row: gesture.apply(page.get().row) });
      alertWriteFailure(error, failure);
      return null;
    } finally {
      endGesture(page, gesture);
    }
  });
}
