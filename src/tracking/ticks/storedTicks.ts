import type { EpisodePosition } from '@/catalog/episodeKeys';
import { isOwnRecord } from '@/core/account/userChange';
import { createSignal } from '@/core/async/signal';
import type { LibraryRow } from '@/tracking/libraryRow';

/** The series row after the write; `ticked` is null when an episode was unticked. */
export type StoredTick = { row: LibraryRow; ticked: EpisodePosition | null };

const stored = createSignal<StoredTick>();

/** Hears of each tick on a card, a widget or an episode's page, and of those that end a playback session. */
export const onTickStored = stored.subscribe;

export function reportTickStored(tick: StoredTick): void {
  // A slow write can end after another member has signed in.
  if (isOwnRecord(tick.row)) stored.emit(tick);
}
