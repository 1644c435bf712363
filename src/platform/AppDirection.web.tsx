import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { isLayoutRightToLeft } from './layoutDirection';

type Props = { inline?: boolean; children: ReactNode };

/** Styles such as `marginStart` take their side from the nearest view with a direction, not the page. */
export function AppDirection({ inline, children }: Props) {
  const direction = { dir: isLayoutRightToLeft() ? 'rtl' : 'ltr' };
  return (
    <View {...direction} style={!inline && styles.fill}>
      {children}
    </View>
  );
}

const styles = StyleSheet.create({ fill: { flex: 1 } });
