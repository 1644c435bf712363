import { useFocusLoad } from '@/core/useFocusLoad';
import { fetchPlaybackMap } from '@/tracking/playback/playback';
import type { PlaybackSession } from '@/tracking/playback/session';

const NONE: ReadonlyMap<string, PlaybackSession> = new Map();

/** The live playback sessions by library row id, read at each focus. */
export function usePlaybackMap(): ReadonlyMap<string, PlaybackSession> {
  const { data } = useFocusLoad<typeof NONE | null>(fetchPlaybackMap, {
    // A failed read keeps the sessions on screen.
    merge: (shown, loaded) => loaded ?? shown,
  });
  return data ?? NONE;
}
