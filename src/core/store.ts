import { createSignal } from './signal';

/** State that lives outside React: a screen subscribes to it, work under way always reads the latest. */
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
