import { useWindowDimensions } from 'react-native';

import { useAppWidth } from '@/platform/useAppWidth';

const SMALL_PHONE_WIDTH = 360;

/**
 * The width that texts need which take `width` at the normal size: a phone's settings can enlarge all texts.
 * Cards of a rail can simply grow by it, as a rail scrolls.
 */
export function useTextWidth(width: number): number {
  return width * Math.max(1, useWindowDimensions().fontScale);
}

/** True where a line holds less than on a small phone at the normal text size. */
export function useShortLines(): boolean {
  return useAppWidth() < useTextWidth(SMALL_PHONE_WIDTH);
}

/** The most lines of a text that elsewhere is kept to one. */
export function useLineLimit(): 1 | 2 {
  return useShortLines() ? 2 : 1;
}
