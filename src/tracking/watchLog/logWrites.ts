import { createSignal } from '@/core/async/signal';
import { bumpEpoch } from '@/core/loading/epochs';
import type { LibraryPatch } from '@/tracking/libraryRow';

const written = createSignal();

/** Calls the listener once watches were stored or removed. */
export const onWatchLogWritten = written.subscribe;

export function reportWatchLogWritten(): void {
  bumpEpoch('watchLog');
  written.emit();
}

/** Call it after any write to the library, also when it seems to have failed: it may have arrived, or arrive yet. */
export function reportTicksWritten({ watch_log_changes: changes }: LibraryPatch): void {
  if (!changes) return;
  // The database has passed them on to the member's groups.
  bumpEpoch('groups');
  const isLogged = typeof changes === 'object' && !('unlogged' in changes);
  if (isLogged) reportWatchLogWritten();
}
