import { useEffect, useSyncExternalStore } from 'react';

import { createStore } from '@/core/async/store';

const covers = createStore({ count: 0 });

/** For a modal that opens without the user asking for it: marks the screen as covered. */
export function useCoverScreen(): void {
  useEffect(() => {
    covers.set({ count: covers.get().count + 1 });
    return () => covers.set({ count: covers.get().count - 1 });
  }, []);
}

export function useIsScreenCovered(): boolean {
  return useSyncExternalStore(covers.subscribe, () => covers.get().count > 0);
}
