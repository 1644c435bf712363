import type { GestureResponderEvent } from 'react-native';

import { DOUBLE_TAP_MS } from '@/platform/doubleTapTime';

/** How far apart the two halves of a double tap may be, in points. */
const DOUBLE_TAP_DISTANCE = 24;

type PointerPress = {
  pageX: number;
  pageY: number;
  /** What a browser adds to a click. */
  detail?: number;
  pointerType?: string;
};

let last = { time: -Infinity, x: 0, y: 0 };
let isTouchless = false;

/** Whether the last press came from a keyboard or TalkBack: these take a while to reach the next control. */
export const wasLastPressTouchless = () => isTouchless;

/** Undefined for keyboards and TalkBack: they press without a position, or report a click of no pointer. */
export function pointerPress(event?: GestureResponderEvent): PointerPress | undefined {
  const press = event?.nativeEvent as PointerPress | undefined;
  return press?.pageX === undefined || press.detail === 0 ? undefined : press;
}

/**
 * Whether a press counts. The second half of a double tap doesn't, on any control: the first half may have
 * changed what lies under the finger.
 */
export function acceptPress(event?: GestureResponderEvent): boolean {
  const press = pointerPress(event);
  isTouchless = !press;
  if (!event || !press) return true;
  const { pageX: x, pageY: y, detail, pointerType } = press;
  // The event's own time: a busy thread delays its handling.
  const time = event.timeStamp;
  const isFirstClick = pointerType === 'mouse' && detail === 1;
  const isSecondHalf =
    time - last.time < DOUBLE_TAP_MS && Math.hypot(x - last.x, y - last.y) <= DOUBLE_TAP_DISTANCE;
  if (isSecondHalf && !isFirstClick) return false;
  last = { time, x, y };
  return true;
}
