import { useSyncExternalStore } from 'react';

/**
 * The current time in milliseconds, rounded down to the step; re-renders the caller at each step
 * while running. A time read during render would be frozen by the React Compiler.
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
