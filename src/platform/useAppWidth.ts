import { useWindowDimensions } from 'react-native';

/** The width that the app has: the window on a phone, the centred column in a browser. */
export function useAppWidth(): number {
  return useWindowDimensions().width;
}
