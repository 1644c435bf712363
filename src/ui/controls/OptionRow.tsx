import type { ReactNode } from 'react';
import { type StyleProp, StyleSheet, type TextStyle, View, type ViewStyle } from 'react-native';

import { CHEVRON_FORWARD } from '@/i18n/directionIcons';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { Text } from '@/ui/Text';
import { type Color, radius, spacing, type ThemePalette, withAlpha } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useStyles } from '@/ui/theme/useStyles';

import { choiceState, type ControlProps, PressableScale } from './PressableScale';

type Props = ControlProps & {
  label: string;
  caption?: string | null;
  captionColor?: Color;
  /** Shown in a small circle; `leading` takes any element instead. */
  icon?: IconName;
  leading?: ReactNode;
  /** Highlights the row and ends it in a check mark. Leave it out for a row that is an action. */
  selected?: boolean;
  /** Ends the row in an arrow: it opens something. */
  chevron?: boolean;
  /** Replaces the check mark. */
  trailing?: ReactNode;
  /** Of label and icon, such as "danger". */
  color?: Color;
  /** Tints only the icon and its circle. */
  iconColor?: keyof ThemePalette;
  style?: StyleProp<ViewStyle>;
  labelStyle?: StyleProp<TextStyle>;
  /** The most lines of the label; all by default. */
  labelLines?: number;
};

/** A row of a menu, a settings page or a list of choices. */
export function OptionRow({
  label,
  caption,
  captionColor = 'gray',
  icon,
  leading,
  selected,
  chevron,
  trailing,
  color,
  iconColor,
  style,
  labelStyle,
  labelLines,
  accessibilityRole = 'button',
  ...others
}: Props) {
  const styles = useStyles(getStyles);
  const { colors } = useTheme();
  const tint = color ?? (selected ? 'primary' : undefined);
  return (
    <PressableScale
      accessibilityRole={accessibilityRole}
      accessibilityState={choiceState(accessibilityRole, selected)}
      hitSlop={0}
      {...others}
      style={[styles.row, selected && styles.selected, others.disabled && styles.disabled, style]}
    >
      {leading}
      {icon && (
        <View
          style={[
            styles.badge,
            selected && styles.selectedBadge,
            iconColor && { backgroundColor: withAlpha(colors[iconColor], 0.15) },
          ]}
        >
          <Icon name={icon} size={17} color={iconColor ?? tint ?? 'gray'} />
        </View>
      )}
      <View style={styles.texts}>
        <Text
          size={15}
          weight={selected ? '700' : '500'}
          color={tint}
          numberOfLines={labelLines}
          style={labelStyle}
        >
          {label}
        </Text>
        {!!caption && (
          <Text variant="caption" color={captionColor}>
            {caption}
          </Text>
        )}
      </View>
      {trailing ?? (selected && <Icon name="checkmark" color="primary" />)}
      {chevron && <Icon name={CHEVRON_FORWARD} size={18} color="gray" />}
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      minHeight: 50,
      paddingHorizontal: spacing.md,
      paddingVertical: spacing.xs,
      borderWidth: 1,
      borderColor: 'transparent',
      borderRadius: radius.md,
    },
    selected: { borderColor: colors.border, backgroundColor: colors.card },
    disabled: { opacity: 0.5 },
    badge: {
      width: 32,
      height: 32,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 16,
      backgroundColor: colors.cardAlt,
    },
    selectedBadge: { backgroundColor: withAlpha(colors.primary, 0.15) },
    texts: { flex: 1, gap: 2 },
  });
