import { useWindowDimensions } from 'react-native';

import { useAppWidth } from '@/platform/useAppWidth';

const SMALL_PHONE_WIDTH = 360;

/**
 * The width of texts that need `width` at the normal size: a phone's settings can enlarge all texts. A card of a
 * rail can simply be as wide, as rails scroll.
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
