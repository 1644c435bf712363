import { useLayoutEffect } from 'react';

import { createStore } from '@/core/async/store';

/** Longer than `closeSheetThen` takes to open the next sheet. */
const BETWEEN_SHEETS_MS = 300;

const open = createStore({ count: 0 });

/** Counts a modal while it is open. */
export function useOpenModal(isOpen: boolean): void {
  // Unlike other effects, this one also ends while its screen is frozen, and the modal with it.
  useLayoutEffect(() => {
    if (!isOpen) return;
    open.set({ count: open.get().count + 1 });
    const close = () => open.set({ count: open.get().count - 1 });
    return () => void setTimeout(close, BETWEEN_SHEETS_MS);
  }, [isOpen]);
}

/** Whether a sheet, menu or other modal is open, or was until just now. Celebrations don't count. */
export const isModalOpen = () => open.get().count > 0;
export const subscribeOpenModals = open.subscribe;
