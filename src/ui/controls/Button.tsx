import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, type ViewStyle } from 'react-native';

import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { type Color, radius, resolveColor, spacing } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

import { splitPlacement, touchSlop } from './controlLayout';
import { type ControlProps, PressableScale } from './PressableScale';

const VARIANTS = {
  primary: { fill: 'primary', border: 'primary', text: 'onPrimary', weight: '800' },
  secondary: { fill: 'cardAlt', border: 'border', text: 'ink', weight: '700' },
  outline: { fill: 'transparent', border: 'border', text: 'ink', weight: '700' },
  danger: { fill: 'danger', border: 'danger', text: '#FFFFFF', weight: '800' },
  link: { fill: 'transparent', border: 'transparent', text: 'primary', weight: '800' },
} as const;

const SIZES = {
  small: { height: 36, font: 12.5, icon: 15 },
  medium: { height: 48, font: 13.5, icon: 18 },
  large: { height: 52, font: 16, icon: 20 },
} as const;

const LINK_SLOP = touchSlop(16, 24);

type Props = ControlProps & {
  label: string;
  /** A "link" is only its text, without a box. */
  variant?: keyof typeof VARIANTS;
  size?: keyof typeof SIZES;
  /** Before the label: a glyph's name or any element. */
  icon?: IconName | Exclude<ReactNode, string>;
  /** Of label and icon. */
  color?: Color;
  /** Shows a spinner in place of the label and ignores presses. */
  busy?: boolean;
  pill?: boolean;
  style?: StyleProp<ViewStyle>;
  labelStyle?: StyleProp<TextStyle>;
};

/** A button with a text. It is as wide as its parent lets it be. */
export function Button({
  label,
  variant = 'primary',
  size = 'medium',
  icon,
  color,
  busy = false,
  disabled = false,
  pill = false,
  style,
  labelStyle,
  accessibilityState,
  ...others
}: Props) {
  const { colors } = useTheme();
  const { fill, border, text, weight } = VARIANTS[variant];
  const { height, font, icon: iconSize } = SIZES[size];
  const tint = color ?? text;
  const isInactive = disabled || busy;
  const isLink = variant === 'link';
  const [placement, appearance] = splitPlacement(style);
  const box = {
    minHeight: height,
    paddingHorizontal: spacing.md,
    borderWidth: 1,
    borderRadius: pill ? radius.pill : radius.md,
    borderColor: resolveColor(colors, border),
    backgroundColor: resolveColor(colors, fill),
  };

  return (
    <PressableScale
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityState={{ ...accessibilityState, busy, disabled: isInactive }}
      hitSlop={isLink ? LINK_SLOP : touchSlop(height)}
      {...others}
      disabled={isInactive}
      outerStyle={placement}
      style={[styles.content, !isLink && box, isInactive && styles.inactive, appearance]}
    >
      {busy ? (
        <Spinner color={tint} />
      ) : (
        <>
          {typeof icon === 'string' ? (
            <Icon name={icon as IconName} size={iconSize} color={tint} />
          ) : (
            icon
          )}
          <Text
            size={font}
            weight={weight}
            color={tint}
            align="center"
            style={[styles.label, labelStyle]}
          >
            {label}
          </Text>
        </>
      )}
    </PressableScale>
  );
}

const styles = StyleSheet.create({
  content: { flexDirection: 'row', alignItems: 'center', justifyContent: 'center', gap: 6 },
  inactive: { opacity: 0.5 },
  label: { flexShrink: 1 },
});
