import { useRef } from 'react';

import { randomId } from '@/core/values/randomId';

/**
 * Gives an insert its id. Until one succeeds, the same content gets the same id, so a retry after a
 * lost response cannot store it twice.
 */
export function useRetryId() {
  const unsent = useRef<{ id: string; content: string }>(null);
  return async <Data>(content: unknown, insert: (id: string) => Promise<Data>): Promise<Data> => {
    const text = JSON.stringify(content);
    if (unsent.current?.content !== text) unsent.current = { id: randomId(), content: text };
    const data = await insert(unsent.current.id);
    unsent.current = null;
    return data;
  };
}
