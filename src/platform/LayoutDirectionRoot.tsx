import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { isLayoutRightToLeft } from './layoutDirection';

/**
 * Pins the direction that the app started with. Android re-reads the setting at every window layout,
 * and would mirror the screens as soon as the direction for the next start is set.
 */
export function LayoutDirectionRoot({ children }: { children: ReactNode }) {
  return <View style={styles.root}>{children}</View>;
}

const styles = StyleSheet.create({
  root: { flex: 1, direction: isLayoutRightToLeft() ? 'rtl' : 'ltr' },
});
