import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useState } from 'react';

import { fetchPlaybackMap } from '@/tracking/playback/playback';
import type { PlaybackSession } from '@/tracking/playback/session';

const NONE: ReadonlyMap<string, PlaybackSession> = new Map();

/** The live viewings by library row, read at each focus. */
export function usePlaybackMap(): ReadonlyMap<string, PlaybackSession> {
  const [sessions, setSessions] = useState(NONE);
  useFocusEffect(
    useCallback(() => {
      let isFocused = true;
      void fetchPlaybackMap().then((read) => {
        if (isFocused && read) setSessions(read);
      });
      return () => {
        isFocused = false;
      };
    }, []),
  );
  return sessions;
}
