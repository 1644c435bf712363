import { type Insets, type StyleProp, StyleSheet, type ViewStyle } from 'react-native';

/** The smallest touch area of a control, in points. */
export const MIN_TOUCH_SIZE = 44;

/** The hit slop that gives a control of this size a full touch area. */
export function touchSlop(height: number, width = MIN_TOUCH_SIZE): Insets {
  const vertical = Math.max(0, (MIN_TOUCH_SIZE - height) / 2);
  const horizontal = Math.max(0, (MIN_TOUCH_SIZE - width) / 2);
  return { top: vertical, bottom: vertical, left: horizontal, right: horizontal };
}

const PLACEMENT =
  /^(margin.*|flex|flexGrow|flexShrink|flexBasis|alignSelf|position|top|right|bottom|left|start|end|zIndex|elevation)$/;

/** Splits a control's style into what places it in its parent and what it looks like. */
export function splitPlacement(
  style: StyleProp<ViewStyle>,
): [placement: ViewStyle, appearance: ViewStyle] {
  const entries = Object.entries(StyleSheet.flatten(style) ?? {});
  return [
    Object.fromEntries(entries.filter(([name]) => PLACEMENT.test(name))),
    Object.fromEntries(entries.filter(([name]) => !PLACEMENT.test(name))),
  ];
}
