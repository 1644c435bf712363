import { createSignal } from '@/core/async/signal';

import { onUserChange } from './userChange';

let shown = true;
const changed = createSignal<boolean>();

/** Whether the user has the Together tab enabled, as last read or changed. */
export function getShowTogetherTabCache(): boolean {
  return shown;
}

export function setShowTogetherTabCache(value: boolean): void {
  if (value === shown) return;
  shown = value;
  changed.emit(value);
}

onUserChange(() => setShowTogetherTabCache(true));

export const subscribeShowTogetherTab = changed.subscribe;
