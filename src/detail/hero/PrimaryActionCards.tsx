import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { SCALE } from '@/ui/motion/motion';
import { Text } from '@/ui/Text';
import { radius, type ThemePalette } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useStyles } from '@/ui/theme/useStyles';

const PRIMARY_ACTIONS = [
  { key: 'journey', icon: 'book-outline', selectedIcon: 'book', text: 'track' },
  { key: 'love', icon: 'heart-outline', selectedIcon: 'heart', text: 'like' },
  { key: 'lists', icon: 'list-outline', selectedIcon: 'list', text: 'lists' },
  { key: 'thoughts', icon: 'create-outline', selectedIcon: 'create', text: 'thoughts' },
  { key: 'more', icon: 'ellipsis-horizontal', selectedIcon: 'ellipsis-horizontal', text: 'more' },
] as const satisfies { key: string; icon: IconName; selectedIcon: IconName; text: string }[];

export type PrimaryAction = (typeof PRIMARY_ACTIONS)[number]['key'];

type Props = {
  selected?: Partial<Record<PrimaryAction, boolean>>;
  /** Shows while the card is selected. */
  tones?: Partial<Record<PrimaryAction, 'danger'>>;
  disabled?: boolean;
  onPress: (action: PrimaryAction) => void;
};

/** A title's main actions, as a row of equal cards. */
export function PrimaryActionCards(props: Props) {
  const { selected = {}, tones = {}, disabled = false, onPress } = props;
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <View style={styles.row}>
      {PRIMARY_ACTIONS.map((action) => (
        <ActionCard
          key={action.key}
          icon={selected[action.key] ? action.selectedIcon : action.icon}
          label={t(`showDetail.actions.${action.text}`)}
          selected={Boolean(selected[action.key])}
          tone={tones[action.key]}
          disabled={disabled}
          onPress={() => onPress(action.key)}
        />
      ))}
    </View>
  );
}

type CardProps = {
  icon: IconName;
  label: string;
  selected: boolean;
  tone?: 'danger';
  disabled: boolean;
  onPress: () => void;
};

function ActionCard({ icon, label, selected, tone, disabled, onPress }: CardProps) {
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const color = colors[tone ?? 'primary'];
  return (
    <PressableScale
      accessibilityRole="button"
      accessibilityLabel={label}
      accessibilityState={{ selected, disabled }}
      scaleTo={SCALE.pressIcon}
      hitSlop={3}
      outerStyle={styles.place}
      disabled={disabled}
      onPress={onPress}
      style={[styles.card, selected && [styles.selected, { borderColor: color }]]}
    >
      <Icon name={icon} size={19} color={selected ? color : 'ink'} />
      <Text
        numberOfLines={1}
        adjustsFontSizeToFit
        size={11.5}
        weight="700"
        color={selected ? color : 'gray'}
      >
        {label}
      </Text>
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    row: { flexDirection: 'row', gap: 6 },
    place: { flex: 1 },
    card: {
      minHeight: 64,
      alignItems: 'center',
      justifyContent: 'center',
      gap: 5,
      paddingHorizontal: 1,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.md,
      backgroundColor: colors.card,
    },
    selected: { backgroundColor: colors.cardAlt },
  });
