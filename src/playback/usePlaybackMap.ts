import { useFocusLoad } from '@/core/loading/useFocusLoad';

import { fetchPlaybackMap } from './playback';
import type { PlaybackSession } from './session';

const NONE: ReadonlyMap<string, PlaybackSession> = new Map();

/** The live playback sessions by library row id, read at each focus. */
export function usePlaybackMap(): ReadonlyMap<string, PlaybackSession> {
  const { data } = useFocusLoad<typeof NONE | null>(fetchPlaybackMap, {
    // A failed read keeps the sessions on screen.
    merge: (shown, loaded) => loaded ?? shown,
  });
  return data ?? NONE;
}
