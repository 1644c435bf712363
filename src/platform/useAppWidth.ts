import { useWindowDimensions } from 'react-native';

/** About what the widest phones have. */
const PHONE_WIDTH = 480;

/**
 * The width that the app has: that of an upright window. Android's large screens ignore the lock to upright, and
 * pictures as wide as a tablet held sideways would outgrow its height, so there the app is a centred column.
 */
export function useAppWidth(): number {
  const { width, height } = useWindowDimensions();
  // Half of a phone's split screen can be wider than high.
  return Math.min(width, Math.max(height, PHONE_WIDTH));
}
