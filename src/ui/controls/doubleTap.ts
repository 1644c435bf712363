import type { GestureResponderEvent } from 'react-native';

import { DOUBLE_TAP_MS } from '@/platform/doubleTapTime';

/** How far apart the two halves of a double tap may be, in points. */
const DOUBLE_TAP_DISTANCE = 24;

/** What a browser adds to a click. */
type Click = { detail?: number; pointerType?: string };
type Position = { pageX: number; pageY: number };

let last = { time: -Infinity, x: 0, y: 0 };

/** False for keyboards and screen readers: they press without a position, or report a click of no pointer. */
export function isPointerPress(event?: GestureResponderEvent): event is GestureResponderEvent {
  const { pageX, pageY, detail } = (event?.nativeEvent ?? {}) as Click &
    Partial<GestureResponderEvent['nativeEvent']>;
  return pageX !== undefined && pageY !== undefined && detail !== 0;
}

/**
 * Whether a press counts. The second half of a double tap doesn't, on any control: the first half may have
 * changed what lies under the finger.
 */
export function acceptPress(event?: GestureResponderEvent): boolean {
  if (!isPointerPress(event)) return true;
  const { pageX: x, pageY: y, detail, pointerType } = event.nativeEvent as Click & Position;
  // The event's own time: a busy thread delays its handling.
  const time = event.timeStamp;
  const isFirstClick = pointerType === 'mouse' && detail === 1;
  const isSecondHalf =
    time - last.time < DOUBLE_TAP_MS && Math.hypot(x - last.x, y - last.y) <= DOUBLE_TAP_DISTANCE;
  if (isSecondHalf && !isFirstClick) return false;
  last = { time, x, y };
  return true;
}
