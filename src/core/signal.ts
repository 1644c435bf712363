export type Listener<Value> = (value: Value) => void;

/** Calls listeners in the order in which they came; one that throws keeps the news from nobody. */
export function createSignal<Value = void>() {
  const listeners = new Set<Listener<Value>>();

  function call(listener: Listener<Value>, value: Value): void {
    try {
      listener(value);
    } catch {
      // The listener's own fault.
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
