import { useFocusEffect } from '@react-navigation/native';
import { useCallback } from 'react';
import { AppState } from 'react-native';

import { localToday, MINUTE_MS } from '@/core/values/calendarDay';
import { isSavingShownChange } from '@/core/writing/useAction';
import { isKnownOffline } from '@/platform/connectivity';

import { onEpochBump } from './epochs';
import type { GateOptions } from './freshness';
import type { Loader, LoadFunction } from './loader';
import { type DelayOption, type Load, type LoadOptions, useLoader } from './useLoad';

export type FocusOptions = {
  /** Skips the load while the last one is fresh. Without a gate every focus loads. */
  gate?: GateOptions;
  /**
   * False for a screen that must not reload when the app returns to the foreground, nor at midnight. A function is
   * asked each time, and must be the same one in each render.
   */
  onForeground?: boolean | (() => boolean);
  /**
   * Also reloads after writes to the gate's domains that end while the screen is focused: those of a sheet
   * over it, or of the screen that the user came from. Not for a load that writes itself, nor for one that
   * fills a form.
   */
  followsWrites?: boolean;
  /** False while another segment shows: nothing loads, but unlike with `enabled` the data stays. */
  isActive?: boolean;
};

/** One action is often several writes: a load that follows them waits for the last. */
const BURST_PAUSE_MS = 300;

/**
 * Calls back when the app returns to the foreground, and at midnight while it is there: a phone keeps the app alive for
 * days with the same screen focused, and a browser window can stay in sight as long.
 */
function onReturnOrNewDay(callBack: () => void): () => void {
  let day = localToday();
  function onActive() {
    day = localToday();
    callBack();
  }
  const subscription = AppState.addEventListener('change', (state) => {
    if (state === 'active') onActive();
  });
  const clock = setInterval(() => {
    const isInSight = AppState.currentState === 'active';
    // A laptop that wakes up after midnight has no network for some seconds.
    if (day !== localToday() && isInSight && !isKnownOffline()) onActive();
  }, MINUTE_MS);
  return () => {
    subscription.remove();
    clearInterval(clock);
  };
}

/** Starts a loader at each focus and drops its response after a blur. */
export function useLoadOnFocus(
  {
    loadIfStale,
    getLatestRequest,
    blur,
  }: Pick<Loader<unknown>, 'loadIfStale' | 'getLatestRequest' | 'blur'>,
  isEnabled: boolean,
  {
    gate,
    followsWrites,
    isActive = true,
    onForeground = true,
    delayMs,
  }: FocusOptions & DelayOption,
): void {
  const enabled = isEnabled && isActive;
  const followedDomains = (followsWrites && gate?.domains?.join()) || '';
  useFocusEffect(
    useCallback(() => {
      if (!enabled) return;
      let timer: ReturnType<typeof setTimeout> | undefined;
      if (delayMs) timer = setTimeout(loadIfStale, delayMs);
      else loadIfStale();
      const stopWaiting = onReturnOrNewDay(() => {
        const mayLoad = typeof onForeground === 'function' ? onForeground() : onForeground;
        if (mayLoad) loadIfStale();
      });
      function loadAfterBurst(requestAtWrite: number) {
        clearTimeout(timer);
        timer = setTimeout(() => {
          // A load that began since shows the write too, and an action may be waiting for it.
          if (getLatestRequest() !== requestAtWrite) return;
          if (isSavingShownChange()) loadAfterBurst(requestAtWrite);
          else loadIfStale();
        }, BURST_PAUSE_MS);
      }
      const unsubscribe = onEpochBump((domain) => {
        if (followedDomains.split(',').includes(domain)) loadAfterBurst(getLatestRequest());
      });
      return () => {
        unsubscribe();
        clearTimeout(timer);
        stopWaiting();
        blur();
      };
    }, [loadIfStale, getLatestRequest, blur, enabled, onForeground, delayMs, followedDomains]),
  );
}

/** Loads when the screen gains focus, when the app returns to it, and at midnight. The function fails by throwing. */
export function useFocusLoad<Data, Initial = undefined>(
  load: LoadFunction<Data>,
  options: LoadOptions<Data, Initial> & FocusOptions = {},
): Load<Data, Initial> {
  const { loader, result, enabled } = useLoader(load, options);
  useLoadOnFocus(loader, enabled, options);
  return result;
}
