import { createSignal } from '@/core/async/signal';

import { onUserChange } from './userChange';

/** Remembers one value about the signed-in user; another user begins with the initial one again. */
export function createUserValue<Value>(initial: Value) {
  const changed = createSignal<Value>();
  let value = initial;

  function set(next: Value): void {
    if (next === value) return;
    value = next;
    changed.emit(next);
  }
  onUserChange(() => set(initial));
  return { get: () => value, set, subscribe: changed.subscribe };
}
