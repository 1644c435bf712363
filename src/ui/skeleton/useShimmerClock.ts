import { useEffect } from 'react';
import {
  cancelAnimation,
  makeMutable,
  type SharedValue,
  withRepeat,
  withTiming,
} from 'react-native-reanimated';

import { EASING, SHIMMER } from '@/ui/motion';

let clock: SharedValue<number> | undefined;
let users = 0;

function sharedClock(): SharedValue<number> {
  return (clock ??= makeMutable(0));
}

function join(): void {
  users += 1;
  if (users > 1) return;
  const sweep = withTiming(1, { duration: SHIMMER.duration, easing: EASING.standard });
  sharedClock().set(0);
  sharedClock().set(withRepeat(sweep, -1));
}

function leave(): void {
  users -= 1;
  if (users === 0) cancelAnimation(sharedClock());
}

/**
 * The one clock that all shimmering blocks follow, running from 0 to 1 again and again. It runs only
 * while someone uses it.
 */
export function useShimmerClock(active = true): SharedValue<number> {
  useEffect(() => {
    if (!active) return;
    join();
    return leave;
  }, [active]);
  return sharedClock();
}
