import Ionicons from '@expo/vector-icons/Ionicons';
import type { StyleProp, TextStyle } from 'react-native';

import type { IconName } from './iconName';
import { type Color, resolveColor } from './theme/theme';
import { useTheme } from './theme/ThemeProvider';

type Props = { name: IconName; size?: number; color?: Color; style?: StyleProp<TextStyle> };

/** A glyph. Screen readers skip it: the control around it carries the name. */
export function Icon({ name, size = 20, color = 'ink', style }: Props) {
  const { colors } = useTheme();
  return (
    <Ionicons
      // A new element for a new glyph: on a translated page the old one's text may have been replaced.
      key={name}
      aria-hidden
      name={name}
      size={size}
      color={resolveColor(colors, color)}
      style={style}
    />
  );
}
