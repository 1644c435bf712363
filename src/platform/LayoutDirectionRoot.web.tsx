import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { isLayoutRightToLeft } from './layoutDirection';

/** Styles such as `marginStart` take their side from the nearest view with a direction, not the page. */
export function LayoutDirectionRoot({ children }: { children: ReactNode }) {
  const direction = { dir: isLayoutRightToLeft() ? 'rtl' : 'ltr' };
  return (
    <View {...direction} style={styles.fill}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
