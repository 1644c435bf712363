import { useSyncExternalStore } from 'react';

import { createUserValue } from '@/core/account/userValue';
import { createSignal, readBeside } from '@/core/async/signal';
import { useFocusLoad } from '@/core/loading/useFocusLoad';

import { fetchPlaybackMap } from './playback';
import { type PlaybackSession, shouldAdoptSession } from './session';

type Sessions = ReadonlyMap<string, PlaybackSession>;
type Change = { rowId: string; session: PlaybackSession | null };

/** By library row id. Rows come and go as lists scroll and filter, so they keep no session themselves. */
const sessions = createUserValue<Sessions>(new Map());
const changes = createSignal<Change>();
changes.subscribe((change) => sessions.set(withChange(sessions.get(), change)));

function withChange(shown: Sessions, { rowId, session }: Change): Sessions {
  if (!shouldAdoptSession(shown.get(rowId), session)) return shown;
  const changed = new Map(shown);
  if (session) changed.set(rowId, session);
  else changed.delete(rowId);
  return changed;
}

/** Shows on all screens what a row's controls have produced; null once the viewing has ended. */
export function showSession(rowId: string, session: PlaybackSession | null): void {
  changes.emit({ rowId, session });
}

export const useLiveSession = (rowId: string) =>
  useSyncExternalStore(sessions.subscribe, () => sessions.get().get(rowId));

/** For a screen whose rows play: reads the live viewings at each focus. */
export function useSessionsOnFocus(): void {
  useFocusLoad(
    () => readBeside<Change, Sessions>(changes.subscribe, fetchPlaybackMap, withChange),
    {
      tag: '[playback] map:',
      onLoad: sessions.set,
    },
  );
}
