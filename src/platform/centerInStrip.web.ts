import type { LayoutChangeEvent, ScrollView } from 'react-native';

/** Scrolls by a distance, because a right-to-left page counts scroll offsets from the right. */
export function centerInStrip(strip: ScrollView | null, { nativeEvent }: LayoutChangeEvent): void {
  const node = strip?.getScrollableNode() as HTMLElement | undefined;
  const { target: tab } = nativeEvent as { target?: HTMLElement };
  if (node && tab) node.scrollLeft += middleOf(tab) - middleOf(node);
}

function middleOf(element: HTMLElement): number {
  const { left, width } = element.getBoundingClientRect();
  return left + width / 2;
}
