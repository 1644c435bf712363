import { StatusBar } from 'expo-status-bar';
import { useWindowDimensions } from 'react-native';

import { useAppWidth } from '@/platform/useAppWidth';

/**
 * The status bar's colours over what is dark in both themes. In a window wider than the app the bar lies
 * beside it, so there the theme's colours stay.
 */
export function LightStatusBar() {
  const isAbove = useAppWidth() >= useWindowDimensions().width;
  return isAbove && <StatusBar style="light" />;
}
