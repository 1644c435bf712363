import { useIsFocused } from '@react-navigation/native';
import { useState } from 'react';
import type { GestureResponderEvent } from 'react-native';

import { usePresentTime } from '@/core/hooks/usePresentTime';
import { clamp } from '@/core/values/clamp';
import { selectionTick } from '@/platform/haptics';

import { seekPlayback } from './playback';
import { buildPlaybackView, type PlaybackSession } from './session';

/** A finger must travel this far sideways before it drags the bar and not the list. */
const CLAIM_PX = 3;

type Drag = { anchor: number; startX: number; fraction: number };

/** The position of a seek bar and the gesture that moves it. */
export function useSeek(
  session: PlaybackSession,
  width: number,
  onSeeked: (session: PlaybackSession) => void,
) {
  const now = usePresentTime(1000, useIsFocused() && session.state === 'playing');
  const view = buildPlaybackView(session, now);
  const [drag, setDrag] = useState<Drag | null>(null);
  const [touch, setTouch] = useState<{ x: number; y: number } | null>(null);
  const total = Math.max(1, session.runtimeSeconds);
  const fraction = drag?.fraction ?? view.progress;

  async function seekTo(position: number) {
    const result = await seekPlayback(session.id, Math.round(position));
    if (result.ok) onSeeked(result.session);
  }

  const dragged = (start: Drag, { nativeEvent }: GestureResponderEvent) =>
    clamp(start.anchor + (nativeEvent.pageX - start.startX) / Math.max(1, width), 0, 1);

  return {
    fraction,
    total,
    position: drag ? Math.round(fraction * total) : view.elapsedSeconds,
    dragging: drag !== null,
    seekTo,
    handlers: {
      // Claims nothing yet: a touch may still turn out to scroll the list.
      onStartShouldSetResponderCapture: ({ nativeEvent }: GestureResponderEvent) => {
        setTouch({ x: nativeEvent.pageX, y: nativeEvent.pageY });
        return false;
      },
      onMoveShouldSetResponder: ({ nativeEvent }: GestureResponderEvent) => {
        if (!touch) return false;
        const sideways = Math.abs(nativeEvent.pageX - touch.x);
        return sideways > CLAIM_PX && sideways > Math.abs(nativeEvent.pageY - touch.y);
      },
      onResponderGrant: ({ nativeEvent }: GestureResponderEvent) => {
        selectionTick();
        const anchor = clamp(nativeEvent.locationX / Math.max(1, width), 0, 1);
        setDrag({ anchor, startX: nativeEvent.pageX, fraction: anchor });
        // Keeps a phone from scrolling the row around the bar.
        return true;
      },
      onResponderMove: (event: GestureResponderEvent) => {
        if (drag) setDrag({ ...drag, fraction: dragged(drag, event) });
      },
      onResponderRelease: (event: GestureResponderEvent) => {
        if (!drag) return;
        setDrag(null);
        void seekTo(dragged(drag, event) * total);
      },
      onResponderTerminate: () => setDrag(null),
    },
  };
}
