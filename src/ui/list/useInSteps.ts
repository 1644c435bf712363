import { useEffect, useState } from 'react';

/** Long enough for a frame to be painted and a touch to be handled between two steps. */
const PAUSE_MS = 32;

/**
 * The start of a list, growing by `step` items until it is complete. For long lists inside a page's
 * scroll view, which can't be virtualised and would block the UI if mounted at once.
 */
export function useInSteps<Item>(items: Item[], step = 20): Item[] {
  const [count, setCount] = useState(step);
  const isComplete = count >= items.length;
  useEffect(() => {
    if (isComplete) return;
    const timer = setTimeout(() => setCount(count + step), PAUSE_MS);
    return () => clearTimeout(timer);
  }, [count, isComplete, step]);
  return isComplete ? items : items.slice(0, count);
}
