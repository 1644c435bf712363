import type { ReactNode } from 'react';
import { type StyleProp, View, type ViewStyle } from 'react-native';

type Props = { style?: StyleProp<ViewStyle>; children: ReactNode };

const direction = { dir: 'ltr' };

/** In the browser the direction is an attribute, not a style. */
export function LeftToRight({ style, children }: Props) {
  return (
    <View {...direction} style={style}>
      {children}
    </View>
  );
}
