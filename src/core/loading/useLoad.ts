import { useEffect, useLayoutEffect, useState, useSyncExternalStore } from 'react';

import { onUserChange } from '@/core/account/userChange';

import type { GateOptions } from './freshness';
import { createLoader, type LoaderOptions, type LoadFunction, type LoadState } from './loader';

export type LoadOptions<Data, Initial = undefined> = LoaderOptions<Data> & {
  /** What the load depends on, compared as JSON. A new key drops the data and loads again. */
  key?: unknown;
  /** The data until the first response. */
  initial?: Initial;
  /** Nothing is loaded while this is false. */
  enabled?: boolean;
  /** Keeps the previous key's data on screen while the new key loads. */
  keepPrevious?: boolean;
};

export type Load<Data, Initial = undefined> = LoadState<Data | Initial> & {
  /** Pull to refresh: ignores the gate and sets `isRefreshing`. Never rejects. */
  refresh: () => Promise<void>;
  /** Loads again without the refresh indicator: a retry, or after a write. Never rejects. */
  reload: () => Promise<void>;
  /** Changes the data on screen. An updater is skipped while there is no data. */
  setData: (update: Data | ((shown: Data) => Data)) => void;
};

/** One loader per key, not started yet. For building hooks; screens use those. */
export function useLoader<Data, Initial>(
  load: LoadFunction<Data>,
  options: LoadOptions<Data, Initial> & { gate?: GateOptions },
) {
  const { enabled = true, keepPrevious, gate } = options;
  const initial = options.initial as Data | undefined;
  const key = JSON.stringify([options.key, enabled]);
  const [current, setCurrent] = useState(() => ({ key, loader: createLoader(initial, gate) }));
  let { loader } = current;
  if (current.key !== key) {
    loader = createLoader(
      initial,
      gate,
      keepPrevious && enabled ? loader.getState().data : initial,
    );
    setCurrent({ key, loader });
  }

  useLayoutEffect(() => loader.configure({ ...options, load }));
  useEffect(() => {
    const unsubscribe = onUserChange(loader.clear);
    return () => {
      unsubscribe();
      loader.cancel();
    };
  }, [loader]);

  const state = useSyncExternalStore(loader.subscribe, loader.getState);
  const result: Load<Data, Initial> = {
    ...state,
    data: state.data as Data | Initial,
    isLoading: enabled && state.isLoading,
    refresh: enabled ? loader.refresh : doNothing,
    reload: enabled ? loader.reload : doNothing,
    setData: loader.setData,
  };
  return { loader, result, enabled };
}

async function doNothing() {}

export type DelayOption = {
  /** Waits this long before loading; a new key restarts the wait. */
  delayMs?: number;
};

/** Starts a loader on mount and for each new key. */
export function useLoadOnMount(start: () => void, enabled: boolean, delayMs = 0): void {
  useEffect(() => {
    if (!enabled) return;
    if (!delayMs) return start();
    const timer = setTimeout(start, delayMs);
    return () => clearTimeout(timer);
  }, [start, enabled, delayMs]);
}

/** Loads on mount and whenever `key` changes. The function fails by throwing. */
export function useLoad<Data, Initial = undefined>(
  load: LoadFunction<Data>,
  options: LoadOptions<Data, Initial> & DelayOption = {},
): Load<Data, Initial> {
  const { loader, result, enabled } = useLoader(load, options);
  useLoadOnMount(loader.loadIfStale, enabled, options.delayMs);
  return result;
}
