import { HOUR_MS } from './calendarDay';

const GOLDEN_RATIO = (1 + Math.sqrt(5)) / 2;

/**
 * What one run takes of values that are sorted by urgency: the first ones, and as many of the others. Each hour
 * different ones have their turn, which the golden ratio spreads evenly however regularly the runs come.
 */
export function takeTurns<Value>(values: Value[], limit: number, now = Date.now()): Value[] {
  const first = values.slice(0, Math.ceil(limit / 2));
  const others = values.slice(first.length);
  const turn = (Math.floor(now / HOUR_MS) * GOLDEN_RATIO) % 1;
  const start = Math.floor(turn * others.length);
  return [...first, ...others.slice(start), ...others.slice(0, start)].slice(0, limit);
}
