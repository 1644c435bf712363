import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { useAppWidth } from './useAppWidth';

/** Shows the app in a centred column where the window is wider than the app. */
export function AppRoot({ children }: { children: ReactNode }) {
  return <View style={[styles.column, { maxWidth: useAppWidth() }]}>{children}</View>;
}

const styles = StyleSheet.create({
  // Screens slide in from beside it.
  column: { flex: 1, width: '100%', alignSelf: 'center', overflow: 'hidden' },
});
