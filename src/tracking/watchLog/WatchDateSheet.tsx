import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { pickDate } from '@/platform/datePicker';
import { Button } from '@/ui/controls/Button';
import { OptionRow } from '@/ui/controls/OptionRow';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette, withAlpha } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';
import { useStyles } from '@/ui/theme/useStyles';

import { WATCH_DATE_MODE, type WatchDateMode } from './watchDates';

type Props = {
  visible: boolean;
  /** The name of what is being ticked. */
  title?: string | null;
  /** Whether the answer "Use Air Dates" is offered. */
  showAirDates?: boolean;
  onCancel: () => void;
  /** Only the mode "other" brings a date. */
  onSelect: (mode: WatchDateMode, extra?: { otherDate: Date }) => void;
};

const VIOLET = '#9B7BFF';

/**
 * Asks when something was watched. English in both languages. It stays open until the caller
 * clears `visible`.
 */
export function WatchDateSheet({ visible, title, showAirDates = true, onCancel, onSelect }: Props) {
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const [isPicking, setPicking] = useState(false);

  async function pickOtherDate() {
    const now = new Date();
    setPicking(true);
    const otherDate = await pickDate({ start: now, latest: now });
    setPicking(false);
    if (otherDate) onSelect(WATCH_DATE_MODE.OTHER, { otherDate });
  }

  const answer = (mode: WatchDateMode) => () => onSelect(mode);
  return (
    // The sheet hides while the date picker is open, and returns if that is dismissed.
    <BottomSheet
      visible={visible && !isPicking}
      label="When did you watch"
      onClose={onCancel}
      dim={0}
      gap={4}
    >
      <Button
        variant="link"
        label="Cancel"
        onPress={onCancel}
        style={styles.cancel}
        labelStyle={styles.cancelLabel}
      />
      <Text size={18} style={styles.heading} heading={2}>
        When did you watch <Text weight="900">{title || 'this'}</Text>
      </Text>
      <View style={styles.answers}>
        <AnswerRow
          label="Just Now"
          icon="time-outline"
          tint={colors.primary}
          onPress={answer(WATCH_DATE_MODE.JUST_NOW)}
        />
        {showAirDates && (
          <AnswerRow
            label="Use Air Dates"
            icon="calendar"
            tint={VIOLET}
            onPress={answer(WATCH_DATE_MODE.AIR_DATES)}
          />
        )}
        <AnswerRow
          label="Don't Remember"
          icon="ellipse-outline"
          tint={colors.gray}
          onPress={answer(WATCH_DATE_MODE.DONT_REMEMBER)}
        />
        <AnswerRow
          label="Other Date..."
          icon="calendar-outline"
          tint={colors.primary}
          isLast
          onPress={pickOtherDate}
        />
      </View>
    </BottomSheet>
  );
}

type RowProps = {
  label: string;
  icon: IconName;
  tint: string;
  isLast?: boolean;
  onPress: () => void;
};

function AnswerRow({ label, icon, tint, isLast, onPress }: RowProps) {
  const styles = useStyles(getStyles);
  return (
    <OptionRow
      label={label}
      leading={
        <View style={[styles.icon, { backgroundColor: withAlpha(tint, 0.133) }]}>
          <Icon name={icon} size={18} color={tint} />
        </View>
      }
      chevron
      onPress={onPress}
      style={[styles.answer, !isLast && styles.divided]}
      labelStyle={styles.label}
    />
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    cancel: {
      alignSelf: 'flex-start',
      marginHorizontal: spacing.lg + spacing.xs,
      marginVertical: spacing.xs,
    },
    cancelLabel: { fontSize: 15, fontWeight: '700' },
    heading: {
      paddingHorizontal: spacing.lg + spacing.xs,
      paddingTop: spacing.md,
      paddingBottom: spacing.sm,
      lineHeight: 25,
    },
    answers: { paddingHorizontal: spacing.lg + spacing.xs, paddingBottom: spacing.md },
    answer: { minHeight: 58, paddingHorizontal: 0, borderWidth: 0, borderRadius: 0 },
    divided: {
      borderBottomWidth: StyleSheet.hairlineWidth,
      borderBottomColor: colors.border,
    },
    icon: {
      width: 34,
      height: 34,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: radius.sm,
    },
    label: { fontWeight: '600' },
  });
