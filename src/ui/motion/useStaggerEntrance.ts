import { useEffect, useState } from 'react';
import { useSharedValue, withDelay, withTiming } from 'react-native-reanimated';

import { DURATION, EASING, FADE_FROM, STAGGER } from './motion';

export type ItemId = string | number | null | undefined;

const RISE = 8;

/** The ids of one screen that have already been rendered, and so don't animate again. */
export function useStaggerSeen(): Set<ItemId> {
  const [seen] = useState(() => new Set<ItemId>());
  return seen;
}

/**
 * How long an item waits before it enters, or null for no animation. Decided once, at its first
 * render, which marks the id as seen.
 */
export function useEntranceDelay(id: ItemId, index: number, seen?: Set<ItemId>): number | null {
  const [delay] = useState(() => {
    if (id == null || !seen || seen.has(id)) return null;
    seen.add(id);
    return index < STAGGER.max ? STAGGER.delay(index) : null;
  });
  return delay;
}

/** Fades in and rises after the delay; no animation without one. */
export function useEntranceMotion(delay: number | null, duration: number = DURATION.base) {
  const opacity = useSharedValue(delay === null ? 1 : FADE_FROM);
  const translateY = useSharedValue(delay === null ? 0 : RISE);

  useEffect(() => {
    if (delay === null) return;
    const timing = { duration, easing: EASING.enter };
    opacity.set(withDelay(delay, withTiming(1, timing)));
    translateY.set(withDelay(delay, withTiming(0, timing)));
  }, [delay, duration, opacity, translateY]);

  return { opacity, translateY };
}

/**
 * The entrance of `StaggerItem` as values, for components that render their own animated container.
 * No screen calls this. @public
 */
export function useStaggerEntrance(id: ItemId, index: number, seen?: Set<ItemId>) {
  return useEntranceMotion(useEntranceDelay(id, index, seen));
}
