import { createSignal } from './signal';

/** State outside React: a screen subscribes to it, and async work always reads the latest value. */
export type Store<State> = {
  get(): State;
  set(patch: Partial<State>): void;
  subscribe(listener: () => void): () => void;
};

export function createStore<State extends object>(initial: State): Store<State> {
  const changes = createSignal();
  let state = initial;
  return {
    get: () => state,
    set(patch) {
      state = { ...state, ...patch };
      changes.emit();
    },
    subscribe: changes.subscribe,
  };
}
