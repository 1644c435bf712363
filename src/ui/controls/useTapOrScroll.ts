import { useRef } from 'react';
import type { GestureResponderEvent } from 'react-native';

/** How far a touch may travel along either axis and still count as a tap. */
const MOVE_CANCEL_PX = 8;

type Touch = { x: number; y: number; cancelled: boolean };

/**
 * Tells taps from scrolls. The record of a touch lives until the next press-in: the platform may
 * report release before the tap.
 */
export function useTapOrScroll(threshold = MOVE_CANCEL_PX) {
  const touch = useRef<Touch | null>(null);

  return {
    trackPressIn({ nativeEvent }: GestureResponderEvent) {
      touch.current = { x: nativeEvent.pageX, y: nativeEvent.pageY, cancelled: false };
    },
    /** True once per touch: at the move that turns it into a scroll. */
    onTouchMove({ nativeEvent }: GestureResponderEvent): boolean {
      const start = touch.current;
      const now = nativeEvent.touches[0];
      if (!start || start.cancelled || !now) return false;
      start.cancelled =
        Math.abs(now.pageX - start.x) > threshold || Math.abs(now.pageY - start.y) > threshold;
      return start.cancelled;
    },
    shouldCommit: () => !touch.current?.cancelled,
    reset() {
      touch.current = null;
    },
  };
}
