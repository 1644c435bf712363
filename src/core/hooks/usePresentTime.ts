import { useSyncExternalStore } from 'react';

import { MINUTE_MS } from '@/core/values/calendarDay';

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

/** The current minute, for the age of an instant. It is never earlier than the instant itself. */
export function useMinuteSince(instant: string | null | undefined): Date {
  return new Date(Math.max(usePresentTime(MINUTE_MS), Date.parse(instant ?? '')));
}
