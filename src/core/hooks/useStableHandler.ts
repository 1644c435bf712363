import { useLayoutEffect, useState } from 'react';

function createHandler<Parameters extends unknown[]>(first: (...args: Parameters) => void) {
  let latest = first;
  return {
    call: (...args: Parameters) => latest(...args),
    update(next: typeof first) {
      latest = next;
    },
  };
}

/** An event handler that stays the same between renders, for rows and cards that are memoised. */
export function useStableHandler<Parameters extends unknown[]>(
  handler: (...args: Parameters) => void,
): (...args: Parameters) => void {
  const [stable] = useState(() => createHandler(handler));
  useLayoutEffect(() => stable.update(handler));
  return stable.call;
}
