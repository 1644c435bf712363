import { bumpEpoch } from '@/core/epochs';
import { createSignal } from '@/core/signal';

const written = createSignal();

/** Calls the listener once watches were stored or removed, also when they were sent late. */
export const onWatchLogWritten = written.subscribe;

export function reportWatchLogWritten(): void {
  bumpEpoch('watchLog');
  written.emit();
}
