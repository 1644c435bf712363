import { useSyncExternalStore } from 'react';

/**
 * The present time in milliseconds, to the step; while the clock runs, each step draws the caller anew.
 * A time read in the middle of drawing would stand until something else changes.
 */
export function usePresentTime(stepMs: number, isRunning = true): number {
  return useSyncExternalStore(
    (onStep) => {
      if (!isRunning) return () => {};
      const timer = setInterval(onStep, stepMs);
      return () => clearInterval(timer);
    },
    () => Math.floor(Date.now() / stepMs) * stepMs,
  );
}
