import type { LayoutChangeEvent, ScrollView } from 'react-native';

/** The native event of a tab's latest `onLayout`. */
export type TabLayout = LayoutChangeEvent['nativeEvent'];

/** Scrolls a horizontal strip so that one of its tabs is as near the middle as it can get. */
export function centerInStrip(strip: ScrollView | null, tab: TabLayout, animated = false): void {
  const { x, width } = tab.layout;
  strip?.getNativeScrollRef()?.measure((_x, _y, stripWidth) => {
    strip.scrollTo({ x: Math.max(0, x + width / 2 - stripWidth / 2), animated });
  });
}
