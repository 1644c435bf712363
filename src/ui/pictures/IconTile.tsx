import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { type Color, radius as radii, resolveColor, withAlpha } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

type Props = {
  icon?: IconName;
  /** A palette name or a six-digit hex colour. */
  tint?: Color;
  size?: number;
  iconSize?: number;
  round?: boolean;
  /** Shown in place of a glyph. */
  children?: ReactNode;
};

/** A glyph on a faint square of its own colour. */
export function IconTile({
  icon,
  tint = 'primary',
  size = 30,
  iconSize = 17,
  round,
  children,
}: Props) {
  const color = resolveColor(useTheme().colors, tint);
  const borderRadius = round ? size / 2 : radii.sm;
  return (
    <View
      style={[
        styles.tile,
        { width: size, height: size, borderRadius, backgroundColor: withAlpha(color, 0.133) },
      ]}
    >
      {icon ? <Icon name={icon} size={iconSize} color={color} /> : children}
    </View>
  );
}

const styles = StyleSheet.create({ tile: { alignItems: 'center', justifyContent: 'center' } });
