import { useWindowDimensions } from 'react-native';

/** The layout is a phone's, so a wider window shows it in a column of this width. */
export const COLUMN_WIDTH = 480;

export function useAppWidth(): number {
  return Math.min(useWindowDimensions().width, COLUMN_WIDTH);
}
