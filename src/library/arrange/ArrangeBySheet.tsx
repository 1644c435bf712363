/*
 * Shows a sheet of arrange options and marks the active one. It keeps no choice of its own: the
 * active key and direction arrive as props and a press goes back through one of two callbacks, so
 * the mark moves only when the parent passes new values. Every row gets the same direction, but
 * just the active one turns it into words and an icon.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { ScrollView, StyleSheet, Text, View } from 'react-native';

import type { Translate } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/PressableScale';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { radius, spacing, type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

import {
  ARRANGE_OPTIONS,
  arrangeDirLabel,
  type ArrangeDirection,
  type ArrangeOption,
  arrangeOptionLabel,
  isDirectional,
} from './arrangeOptions';

type Direction = ArrangeDirection | null | undefined;

type Props = {
  visible: boolean;
  activeKey: string;
  activeDir?: Direction;
  /**
   * Gets the key of the pressed row. That can be the key already active, when its option has no
   * direction to flip.
   */
  onSelect: (key: string) => void;
  onToggleDirection: () => void;
  onClose: () => void;
  /** The library's own options by default. */
  options?: ArrangeOption[];
  title?: string;
};

/** Where the member picks how a list is arranged. It stays open until the screen closes it. */
export function ArrangeBySheet({
  visible,
  activeKey,
  activeDir,
  onSelect,
  onToggleDirection,
  onClose,
  options = ARRANGE_OPTIONS,
  title,
}: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  // Only a missing title falls back to the translated one; an empty string would be kept. The same
  // text labels the sheet and fills its header.
  const heading = title ?? t('watchlist.arrange.title');

  return (
    <BottomSheet visible={visible} label={heading} onClose={onClose}>
      <SheetHeader title={heading} onClose={onClose} />
      <ScrollView contentContainerStyle={styles.options}>
        {options.map((option) => {
          const active = option.key === activeKey;
          // A press on the active row reverses it instead of selecting it again. With "name"
          // active, pressing "name" calls onToggleDirection, while pressing "recent" calls
          // onSelect with "recent".
          const flips = active && isDirectional(option);
          return (
            <OptionRow
              key={option.key}
              option={option}
              active={active}
              dir={activeDir}
              onPress={() => (flips ? onToggleDirection() : onSelect(option.key))}
            />
          );
        })}
        <Text style={styles.hint}>{t('watchlist.arrange.hint')}</Text>
      </ScrollView>
    </BottomSheet>
  );
}

/**
 * Tries the option's own label first, then its translated text key, then the general label for the
 * option's key. The library's "name" option has no own labels, so "desc" gives the text key "za".
 * An empty own label also falls through to the next source.
 */
function directionLabel(t: Translate, option: ArrangeOption, dir: Direction): string | null {
  if (!dir) return null;
  const textKey = option.dirKeys?.[dir];
  return (
    option.dirLabels?.[dir] ||
    (textKey ? t(`watchlist.arrange.dir.${textKey}`) : arrangeDirLabel(t, option.key, dir))
  );
}

type RowProps = { option: ArrangeOption; active: boolean; dir: Direction; onPress: () => void };

/**
 * An active row ends in an arrow if its option has a direction and in a checkmark if not. Only
 * "asc" points up, so a missing direction draws the down arrow and leaves out the line of text.
 */
function OptionRow({ option, active, dir, onPress }: RowProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  // The direction belongs to the active option, so an inactive row must not describe itself with
  // it.
  const direction = active ? directionLabel(t, option, dir) : null;

  return (
    <PressableScale
      onPress={onPress}
      hitSlop={0}
      accessibilityRole="button"
      accessibilityState={{ selected: active }}
      style={[styles.option, active && styles.activeOption]}
    >
      <View style={[styles.badge, active && styles.activeBadge]}>
        <Ionicons name={option.icon} size={17} color={active ? colors.primary : colors.gray} />
      </View>
      <View style={styles.texts}>
        <Text style={[styles.label, active && styles.activeLabel]}>
          {arrangeOptionLabel(t, option)}
        </Text>
        {direction && <Text style={styles.direction}>{direction}</Text>}
      </View>
      {active &&
        (isDirectional(option) ? (
          <View style={styles.arrow}>
            <Ionicons
              name={dir === 'asc' ? 'arrow-up' : 'arrow-down'}
              size={14}
              color={colors.onPrimary}
            />
          </View>
        ) : (
          <Ionicons name="checkmark" size={20} color={colors.primary} />
        ))}
    </PressableScale>
  );
}

/**
 * The transparent border gives inactive rows the same box as the active one, so the content does
 * not shift when the mark moves. The active badge appends the alpha digits 26 (38 of 255, about
 * 15%) to the primary colour, which works only while that is a six-digit hex value.
 */
const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    options: { paddingHorizontal: spacing.md, gap: 2 },
    option: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      minHeight: 56,
      paddingHorizontal: spacing.md,
      paddingVertical: spacing.xs,
      borderWidth: 1,
      borderColor: 'transparent',
      borderRadius: radius.md,
    },
    activeOption: { borderColor: colors.border, backgroundColor: colors.card },
    badge: {
      width: 32,
      height: 32,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 16,
      backgroundColor: colors.cardAlt,
    },
    activeBadge: { backgroundColor: `${colors.primary}26` },
    texts: { flex: 1, gap: 2 },
    label: { ...typography.body, fontSize: 15, color: colors.ink },
    activeLabel: { fontWeight: '700', color: colors.primary },
    direction: { ...typography.caption, color: colors.gray },
    arrow: {
      paddingHorizontal: 10,
      paddingVertical: 4,
      borderRadius: radius.pill,
      backgroundColor: colors.primary,
    },
    hint: {
      ...typography.caption,
      marginTop: spacing.md,
      textAlign: 'center',
      color: colors.gray,
    },
  });
