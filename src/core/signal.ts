import { logWarning } from './log';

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
