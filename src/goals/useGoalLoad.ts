import { useState } from 'react';

import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useLoad } from '@/core/loading/useLoad';

import { readStore } from './goalStore';
import type { GoalState } from './goalTypes';

const SLOW_LOAD_MS = 1500;

/**
 * Loads at every focus, and is loading each time. Offline the sync takes many seconds to fail, so a
 * slow load is bridged by the device's copy.
 */
export function useGoalLoad<Data>(load: () => Promise<Data>, ofState: (state: GoalState) => Data) {
  const [isLoading, setLoading] = useState(true);
  const { data, reload } = useFocusLoad(
    () => {
      setLoading(true);
      return load();
    },
    {
      tag: '[goals] load failed:',
      onForeground: false,
      onLoad: () => setLoading(false),
      onError: () => setLoading(false),
    },
  );
  const { data: bridge } = useLoad(
    () => readStore().then((state) => (state.updatedAt ? ofState(state) : undefined)),
    { enabled: isLoading, delayMs: SLOW_LOAD_MS },
  );
  return { data: bridge ?? data, isLoading: isLoading && !bridge, reload };
}
