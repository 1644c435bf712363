import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { isLayoutRightToLeft } from './layoutDirection';

/** It fills its parent unless it is `inline`. */
type Props = { inline?: boolean; children: ReactNode };

/**
 * Lays its children out in the direction that the app started with. Android re-reads the setting
 * at every window layout, and would mirror the screens as soon as the direction for the next start is set.
 */
export function AppDirection({ inline, children }: Props) {
  return <View style={[styles.root, !inline && styles.fill]}>{children}</View>;
}

const styles = StyleSheet.create({
  root: { direction: isLayoutRightToLeft() ? 'rtl' : 'ltr' },
  fill: { flex: 1 },
});
