import { StyleSheet, View } from 'react-native';

import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { Text } from '@/ui/Text';
import { type Color, resolveColor } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

type Props = {
  label: string;
  /** Before the label, in the primary colour. */
  icon?: IconName;
  /** The corner of the picture that it lies in; without one it takes its place in the layout. */
  corner?: `${'top' | 'bottom'}-${'start' | 'end'}`;
  inset?: number;
  color?: Color;
  background?: Color;
};

/** A short text over a picture, white on translucent black by default. */
export function ImageBadge(props: Props) {
  const { label, icon, corner, inset = 8, color = '#FFFFFF', background = SHADE } = props;
  const { colors } = useTheme();
  const edges = corner && Object.fromEntries(corner.split('-').map((edge) => [edge, inset]));
  return (
    <View
      style={[
        styles.badge,
        { backgroundColor: resolveColor(colors, background) },
        edges && [styles.placed, edges],
      ]}
    >
      {icon && <Icon name={icon} size={10} color="primary" />}
      <Text size={10.5} weight="800" color={color} numberOfLines={1}>
        {label}
      </Text>
    </View>
  );
}

const SHADE = 'rgba(0,0,0,0.65)';

const styles = StyleSheet.create({
  badge: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: 3,
    paddingHorizontal: 7,
    paddingVertical: 3,
    borderRadius: 7,
    pointerEvents: 'none',
  },
  placed: { position: 'absolute' },
});
