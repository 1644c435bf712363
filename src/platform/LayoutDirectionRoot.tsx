import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { isLayoutRightToLeft } from './layoutDirection';

/**
 * Holds the direction in which the run began. The phone asks for the setting again whenever it lays
 * out its window, and would turn the screens as soon as the next start's direction is set.
 */
export function LayoutDirectionRoot({ children }: { children: ReactNode }) {
  return <View style={styles.run}>{children}</View>;
}

const styles = StyleSheet.create({
  run: { flex: 1, direction: isLayoutRightToLeft() ? 'rtl' : 'ltr' },
});
