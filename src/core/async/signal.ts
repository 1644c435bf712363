import { logWarning } from '@/core/log';

export type Listener<Value> = (value: Value) => void;

/** Calls listeners in subscription order; a throwing listener does not stop the others. */
export function createSignal<Value = void>() {
  const listeners = new Set<Listener<Value>>();

  function call(listener: Listener<Value>, value: Value): void {
    try {
      listener(value);
    } catch (error) {
      logWarning('[signal] listener failed:', error);
    }
  }
  return {
    call,
    emit(value: Value): void {
      for (const listener of [...listeners]) call(listener, value);
    },
    /** Returns a function that ends the subscription. */
    subscribe(listener: Listener<Value>): () => void {
      listeners.add(listener);
      return () => {
        listeners.delete(listener);
      };
    },
  };
}

/** Reads data and merges the changes that end meanwhile, which the response may not hold yet. */
export async function readBeside<Change, Data>(
  subscribe: (listener: Listener<Change>) => () => void,
  read: () => PromiseLike<Data>,
  merge: (data: Data, change: Change) => Data,
): Promise<Data> {
  const changes: Change[] = [];
  const unsubscribe = subscribe((change) => changes.push(change));
  try {
    return changes.reduce(merge, await read());
  } finally {
    unsubscribe();
  }
}
