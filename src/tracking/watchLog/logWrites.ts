import { createSignal } from '@/core/async/signal';
import { bumpEpoch } from '@/core/loading/epochs';

const written = createSignal();

/** Calls the listener once watches were stored or removed. */
export const onWatchLogWritten = written.subscribe;

export function reportWatchLogWritten(): void {
  bumpEpoch('watchLog');
  written.emit();
}
