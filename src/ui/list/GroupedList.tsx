import { Fragment } from 'react';
import { type StyleProp, StyleSheet, View, type ViewStyle } from 'react-native';

import { CHEVRON_FORWARD } from '@/i18n/directionIcons';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { AppDirection } from '@/platform/AppDirection';
import { LeftToRight } from '@/platform/LeftToRight';
import { PressableScale } from '@/ui/controls/PressableScale';
import { ThemedSwitch } from '@/ui/controls/ThemedSwitch';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { IconTile } from '@/ui/pictures/IconTile';
import { Text } from '@/ui/Text';
import { type Color, radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

const ICON_SIZE = 30;

export type GroupedListItem = {
  key: string;
  label: string;
  icon?: IconName;
  /** Of the icon: a palette name or a six-digit hex colour. */
  tint?: Color;
  destructive?: boolean;
  /** "chevron" by default. In a switch row only the switch reacts to touch. */
  control?: 'chevron' | 'switch' | 'none';
  /** Shown at the row's end, except beside a switch. */
  value?: string | number | null;
  switchValue?: boolean;
  /** Names the switch for screen readers where the label doesn't say what is on. */
  switchLabel?: string;
  onSwitchChange?: (value: boolean) => void;
  onPress?: () => void;
};

type Props = { title?: string; items: GroupedListItem[]; style?: StyleProp<ViewStyle> };

/** A settings card of rows under an optional title. It has no margins of its own. */
export function GroupedList({ title, items, style }: Props) {
  const styles = useStyles(getStyles);
  return (
    <View style={style}>
      {!!title && (
        <Text variant="section" size={15} heading={2} style={styles.title}>
          {title}
        </Text>
      )}
      <View style={styles.card}>
        {items.map((item, index) => (
          <Fragment key={item.key}>
            {index > 0 && (
              <LeftToRight>
                <View style={styles.divider} />
              </LeftToRight>
            )}
            <Row item={item} />
          </Fragment>
        ))}
      </View>
    </View>
  );
}

/** The icon stands at the left and the control at the right in every language. */
function Row({ item }: { item: GroupedListItem }) {
  const { label, icon, tint, destructive, control = 'chevron', value, onPress } = item;
  const styles = useStyles(getStyles);
  const { fieldAlign, writingDirection } = useI18nLayout();
  const row = (
    <LeftToRight style={styles.row}>
      {icon && <IconTile icon={icon} tint={tint} size={ICON_SIZE} />}
      <Text
        size={14}
        color={destructive ? 'danger' : 'ink'}
        numberOfLines={2}
        style={[styles.label, { textAlign: fieldAlign, writingDirection }]}
      >
        {label}
      </Text>
      {control === 'switch' ? (
        // Its thumb slides the same way as on every other screen.
        <AppDirection inline>
          <ThemedSwitch
            value={!!item.switchValue}
            onValueChange={item.onSwitchChange}
            accessibilityLabel={item.switchLabel ?? label}
          />
        </AppDirection>
      ) : (
        value !== undefined &&
        value !== null && (
          <Text size={13} weight="600" color="gray" style={styles.value}>
            {value}
          </Text>
        )
      )}
      {control === 'chevron' && <Icon name={CHEVRON_FORWARD} size={16} color="gray" />}
    </LeftToRight>
  );
  if (control === 'switch' || !onPress) return row;
  return (
    <PressableScale accessibilityRole="button" hitSlop={0} onPress={() => onPress()}>
      {row}
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    title: { marginBottom: spacing.sm },
    card: {
      overflow: 'hidden',
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.md,
      backgroundColor: colors.card,
    },
    divider: {
      height: 1,
      marginStart: spacing.md + ICON_SIZE + spacing.sm,
      backgroundColor: colors.border,
    },
    row: {
      minHeight: 52,
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.sm,
      paddingHorizontal: spacing.md,
      paddingVertical: spacing.sm,
    },
    label: { flex: 1, marginRight: spacing.xs },
    value: { marginRight: spacing.xs },
  });
