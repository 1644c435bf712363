/** Keeps a number within its limits. Crashes on a phone when called from a worklet. */
export function clamp(value: number, min: number, max: number): number {
  return Math.min(max, Math.max(min, value));
}
