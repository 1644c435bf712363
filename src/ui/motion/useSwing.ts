import { useLayoutEffect } from 'react';
import {
  cancelAnimation,
  useAnimatedStyle,
  useSharedValue,
  withDelay,
  withRepeat,
  withSequence,
  withTiming,
} from 'react-native-reanimated';

import { EASING, TIMING } from './motion';

type Swing = {
  /** Where it starts, and returns to when it stops. */
  rest: number;
  to: number;
  /** The other turning point; `rest` by default. */
  back?: number;
  /** Of one direction. */
  duration: number;
  delay?: number;
};

/** An animated value that swings to and fro for as long as it is active. */
export function useSwing(active: boolean, swing: Swing) {
  const { rest, to, back, duration, delay } = swing;
  const value = useSharedValue(rest);
  useLayoutEffect(() => {
    if (!active) return value.set(withTiming(rest, TIMING.standard));
    const timing = { duration, easing: EASING.standard };
    const round = withSequence(withTiming(to, timing), withTiming(back ?? rest, timing));
    value.set(withDelay(delay ?? 0, withRepeat(round, -1)));
    return () => cancelAnimation(value);
  }, [active, rest, to, back, duration, delay, value]);
  return value;
}

/** A style that grows to the scale and shrinks back for as long as it is active. */
export function usePulse(active: boolean, to: number, duration: number) {
  const scale = useSwing(active, { rest: 1, to, duration });
  return useAnimatedStyle(() => ({ transform: [{ scale: scale.get() }] }));
}
