import { useState } from 'react';

import { useFocusLoad } from '@/core/useFocusLoad';

/** Loads at every focus. Unlike `useFocusLoad`, it is loading each time, not only the first. */
export function useGoalLoad<Data>(load: () => Promise<Data>) {
  const [isLoading, setLoading] = useState(true);
  const { data } = useFocusLoad(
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
  return { data, isLoading };
}
