import { useSyncExternalStore } from 'react';

import { MINUTE_MS } from '@/core/values/calendarDay';

/** Reads the clock at each step while running, and re-renders the caller when the result differs. */
function useClock(stepMs: number, isRunning: boolean, read: () => number): number {
  return useSyncExternalStore((onStep) => {
    if (!isRunning) return () => {};
    const timer = setInterval(onStep, stepMs);
    return () => clearInterval(timer);
  }, read);
}

/**
 * The current time in milliseconds, rounded down to the step; re-renders the caller at each step
 * while running. A time read during render would be frozen by the React Compiler.
 */
export function usePresentTime(stepMs: number, isRunning = true): number {
  return useClock(stepMs, isRunning, () => Math.floor(Date.now() / stepMs) * stepMs);
}

/** The start of the local day, for labels such as "Yesterday"; re-renders the caller at midnight. */
export function useToday(): Date {
  return new Date(useClock(MINUTE_MS, true, () => new Date().setHours(0, 0, 0, 0)));
}

/** The current minute, for the age of an instant. It is never earlier than the instant itself. */
export function useMinuteSince(instant: string | null | undefined): Date {
  return new Date(Math.max(usePresentTime(MINUTE_MS), Date.parse(instant ?? '')));
}
