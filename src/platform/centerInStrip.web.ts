import type { LayoutChangeEvent, ScrollView } from 'react-native';

/** A browser counts scroll offsets from the right in pages from right to left, so only distances serve. */
export function centerInStrip(strip: ScrollView | null, { nativeEvent }: LayoutChangeEvent): void {
  const node = strip?.getScrollableNode() as HTMLElement | undefined;
  const { target: tab } = nativeEvent as { target?: HTMLElement };
  if (node && tab) node.scrollLeft += middleOf(tab) - middleOf(node);
}

function middleOf(element: HTMLElement): number {
  const { left, width } = element.getBoundingClientRect();
  return left + width / 2;
}
