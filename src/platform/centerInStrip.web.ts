import type { ScrollView } from 'react-native';

import type { TabLayout } from './centerInStrip';

/** Scrolls by a distance, because a right-to-left page counts scroll offsets from the right. */
export function centerInStrip(strip: ScrollView | null, tab: TabLayout, animated = false): void {
  const node = strip?.getScrollableNode() as HTMLElement | undefined;
  const { target } = tab as { target?: HTMLElement };
  if (!node || !target) return;
  node.scrollBy({
    left: middleOf(target) - middleOf(node),
    behavior: animated ? 'smooth' : 'auto',
  });
}

function middleOf(element: HTMLElement): number {
  const { left, width } = element.getBoundingClientRect();
  return left + width / 2;
}
