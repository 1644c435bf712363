import { useLayoutEffect } from 'react';
import {
  cancelAnimation,
  makeMutable,
  type SharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';

import { EASING, SHIMMER } from '@/ui/motion/motion';

let clock: SharedValue<number> | undefined;
let users = 0;

function sharedClock(): SharedValue<number> {
  return (clock ??= makeMutable(0));
}

function retainClock(): void {
  users += 1;
  if (users > 1) return;
  const sweep = withTiming(1, { duration: SHIMMER.duration, easing: EASING.standard });
  sharedClock().set(0);
  sharedClock().set(withRepeat(sweep, -1));
}

function releaseClock(): void {
  users -= 1;
  if (users === 0) cancelAnimation(sharedClock());
}

/**
 * The one clock that all shimmering blocks follow, looping from 0 to 1. It runs only while a block is mounted.
 * When a screen gets covered, React ends its layout effects, but no others.
 */
export function useShimmerClock(active = true): SharedValue<number> {
  useLayoutEffect(() => {
    if (!active) return;
    retainClock();
    return releaseClock;
  }, [active]);
  return sharedClock();
}
