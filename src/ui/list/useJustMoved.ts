import { startTransition, useEffect, useState } from 'react';

/** Seeing a change and tapping on its result takes longer; an earlier tap was meant for what lay there before. */
const REACTION_MS = 500;

/** Tells whether the item at an index has taken the place of another a moment ago. A `TapCover` belongs over it. */
export function useJustMoved(keys: string[]): (index: number) => boolean {
  const order = JSON.stringify(keys);
  const [knownOrder, setKnownOrder] = useState(order);
  useEffect(() => {
    const timer = setTimeout(() => startTransition(() => setKnownOrder(order)), REACTION_MS);
    return () => clearTimeout(timer);
  }, [order]);

  const known: string[] = knownOrder === order ? keys : JSON.parse(knownOrder);
  return (index) => index < known.length && known[index] !== keys[index];
}
