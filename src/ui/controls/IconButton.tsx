import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type ViewStyle } from 'react-native';

import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { SCALE } from '@/ui/motion/motion';
import { Spinner } from '@/ui/states/Spinner';
import { type Color, resolveColor } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

import { splitPlacement, touchSlop } from './controlLayout';
import { type ControlProps, PressableScale } from './PressableScale';

type Props = ControlProps & {
  icon: IconName;
  /** What it does, for screen readers. */
  label: string;
  /** Diameter; the touch area is never smaller than 44. */
  size?: number;
  iconSize?: number;
  color?: Color;
  /** Of the circle; none by default. */
  background?: Color;
  /** Shows a spinner in place of the icon and ignores presses. */
  busy?: boolean;
  style?: StyleProp<ViewStyle>;
  /** Rendered over the icon, such as a count. */
  children?: ReactNode;
};

/** A round button that shows only a glyph. */
export function IconButton({
  icon,
  label,
  size = 36,
  iconSize = 20,
  color = 'ink',
  background = 'transparent',
  busy = false,
  disabled = false,
  style,
  accessibilityState,
  children,
  ...others
}: Props) {
  const { colors } = useTheme();
  const isInactive = disabled || busy;
  const [placement, appearance] = splitPlacement(style);
  const backgroundColor = resolveColor(colors, background);
  return (
    <PressableScale
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityState={{ ...accessibilityState, busy, disabled: isInactive }}
      scaleTo={SCALE.pressIcon}
      hitSlop={touchSlop(size, size)}
      {...others}
      disabled={isInactive}
      outerStyle={placement}
      style={[
        styles.circle,
        { width: size, height: size, borderRadius: size / 2, backgroundColor },
        isInactive && styles.inactive,
        appearance,
      ]}
    >
      {busy ? <Spinner color={color} /> : <Icon name={icon} size={iconSize} color={color} />}
      {children}
    </PressableScale>
  );
}

const styles = StyleSheet.create({
  circle: { alignItems: 'center', justifyContent: 'center' },
  inactive: { opacity: 0.5 },
});
