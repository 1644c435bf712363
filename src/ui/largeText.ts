import { useWindowDimensions } from 'react-native';

/** The width that texts need which take `width` at the normal size: a phone's settings can enlarge all texts. */
export function useTextWidth(width: number): number {
  return width * useWindowDimensions().fontScale;
}
