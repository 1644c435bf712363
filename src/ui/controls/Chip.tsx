import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, type ViewStyle } from 'react-native';

import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette, withAlpha } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { splitPlacement, touchSlop } from './controlLayout';
import { choiceState, type ControlProps, PressableScale } from './PressableScale';

const SELECTED_TEXT = { solid: 'onPrimary', tinted: 'primary', outlined: 'ink' } as const;

export type ChipProps = ControlProps & {
  label: string;
  /** Leave it out for a chip that is an action and no choice. */
  selected?: boolean;
  /** A selected chip is filled with the primary colour, tinted with it, or outlined in grey. */
  variant?: 'solid' | 'tinted' | 'outlined';
  height?: number;
  icon?: IconName;
  /** Before and after the label. */
  leading?: ReactNode;
  trailing?: ReactNode;
  style?: StyleProp<ViewStyle>;
  labelStyle?: StyleProp<TextStyle>;
};

/** A small pill: a filter, a choice or an action. */
export function Chip({
  label,
  selected,
  variant = 'solid',
  height = 30,
  icon,
  leading,
  trailing,
  style,
  labelStyle,
  accessibilityRole = 'button',
  ...others
}: ChipProps) {
  const styles = useStyles(getStyles);
  const [placement, appearance] = splitPlacement(style);
  const color = !selected ? 'gray' : SELECTED_TEXT[variant];
  return (
    <PressableScale
      accessibilityRole={accessibilityRole}
      accessibilityLabel={label}
      accessibilityState={choiceState(accessibilityRole, selected)}
      hitSlop={touchSlop(height, 38)}
      {...others}
      outerStyle={placement}
      style={[
        styles.chip,
        { minHeight: height },
        selected && styles[variant],
        others.disabled && styles.disabled,
        appearance,
      ]}
    >
      {leading}
      {icon && <Icon name={icon} size={14} color={color} />}
      <Text
        size={12}
        weight={selected ? '700' : '600'}
        color={color}
        numberOfLines={1}
        style={[styles.label, labelStyle]}
      >
        {label}
      </Text>
      {trailing}
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    chip: {
      flexDirection: 'row',
      alignItems: 'center',
      justifyContent: 'center',
      gap: 6,
      paddingHorizontal: spacing.md,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.pill,
      backgroundColor: colors.card,
    },
    solid: { borderColor: colors.primary, backgroundColor: colors.primary },
    tinted: { borderColor: colors.primary, backgroundColor: withAlpha(colors.primary, 0.12) },
    outlined: { borderColor: colors.gray, backgroundColor: colors.cardAlt },
    disabled: { opacity: 0.5 },
    label: { flexShrink: 1 },
  });
