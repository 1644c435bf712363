import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

/** The outermost view. */
export function AppRoot({ children }: { children: ReactNode }) {
  return <View style={styles.fill}>{children}</View>;
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
