import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { AppState } from 'react-native';

import { onEpochBump } from './epochs';
import type { GateOptions } from './freshness';
import type { Loader, LoadFunction } from './loader';
import { type Load, type LoadOptions, useLoader } from './useLoad';

export type FocusOptions = {
  /** Skips the load while the last one is fresh. Without a gate every focus loads. */
  gate?: GateOptions;
  /** False for a screen that must not reload when the app returns to the foreground. */
  onForeground?: boolean;
  /**
   * Also reloads when a write to one of the gate's domains ends while the screen is focused. For a
   * screen without such writes of its own: it can only be one from the screen that the user came from.
   */
  followsWrites?: boolean;
  /** False while another segment shows: nothing loads, but unlike with `enabled` the data stays. */
  isActive?: boolean;
};

/** Starts a loader at each focus and drops its response after a blur. */
export function useLoadOnFocus(
  { loadIfStale, blur }: Pick<Loader<unknown>, 'loadIfStale' | 'blur'>,
  enabled: boolean,
  onForeground = true,
  followedDomains = '',
): void {
  useFocusEffect(
    useCallback(() => {
      if (!enabled) return;
      loadIfStale();
      // A phone keeps the app alive for days with the same screen focused.
      const subscription = AppState.addEventListener('change', (state) => {
        if (onForeground && state === 'active') loadIfStale();
      });
      const unsubscribe = onEpochBump(
        (domain) => followedDomains.split(',').includes(domain) && loadIfStale(),
      );
      return () => {
        unsubscribe();
        subscription.remove();
        blur();
      };
    }, [loadIfStale, blur, enabled, onForeground, followedDomains]),
  );
}

/** Loads when the screen gains focus or the app returns to it. The function fails by throwing. */
export function useFocusLoad<Data, Initial = undefined>(
  load: LoadFunction<Data>,
  options: LoadOptions<Data, Initial> & FocusOptions = {},
): Load<Data, Initial> {
  const { loader, result, enabled } = useLoader(load, options);
  const followed = options.followsWrites ? options.gate?.domains?.join() : undefined;
  useLoadOnFocus(loader, enabled && options.isActive !== false, options.onForeground, followed);
  return result;
}
