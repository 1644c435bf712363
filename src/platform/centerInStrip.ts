import type { LayoutChangeEvent, ScrollView } from 'react-native';

/** Scrolls a horizontal strip, without motion, so that the tab just laid out in it shows. */
export function centerInStrip(strip: ScrollView | null, { nativeEvent }: LayoutChangeEvent): void {
  const { x, width } = nativeEvent.layout;
  strip?.getNativeScrollRef()?.measure((_x, _y, stripWidth) => {
    strip.scrollTo({ x: Math.max(0, x + width / 2 - stripWidth / 2), animated: false });
  });
}
