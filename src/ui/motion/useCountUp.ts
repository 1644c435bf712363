/*
 * Counts through React state, one render per changed number, with a timer before the first frame.
 * A new target starts again from 0.
 */
import { useEffect, useState } from 'react';

import { DURATION, EASING } from './motion';
import { useReduceMotion } from './useReduceMotion';

const COUNT_MS = DURATION.slow * 3;

/** A whole number that runs from 0 up to the target; the target at once when motion is reduced. */
export function useCountUp(target: number, { duration = COUNT_MS, delay = 0 } = {}) {
  const isStill = useReduceMotion();
  const [shown, setShown] = useState(0);
  useEffect(() => {
    if (isStill) return;
    let start: number | undefined;
    let frame = 0;
    function step(now: number) {
      // Time counts from the first frame, so the delay takes nothing from the run.
      if (start === undefined) start = now;
      const elapsed = Math.min(1, (now - start) / duration);
      // Halfway to 200, the cubic easing gives 0.875 and so 175.
      setShown(Math.round(EASING.enter(elapsed) * target));
      if (elapsed < 1) frame = requestAnimationFrame(step);
    }
    const timer = setTimeout(() => (frame = requestAnimationFrame(step)), delay);
    return () => {
      clearTimeout(timer);
      cancelAnimationFrame(frame);
    };
  }, [target, duration, delay, isStill]);
  return isStill ? Math.round(target) : shown;
}
