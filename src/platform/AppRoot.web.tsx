import type { ReactNode } from 'react';
import { InteractionManager, StyleSheet, View } from 'react-native';

import { hideCoveredModals } from './coveredModals.web';
import { COLUMN_WIDTH } from './useAppWidth.web';
import './AppRoot.web.css';

document.body.style.maxWidth = `${COLUMN_WIDTH}px`;
hideCoveredModals();
// Lists render their next rows within this many ms, not once the mouse wheel has come to rest.
InteractionManager.setDeadline(50);

/** Shows the app in a centred column. */
export function AppRoot({ children }: { children: ReactNode }) {
  return <View style={styles.fill}>{children}</View>;
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
