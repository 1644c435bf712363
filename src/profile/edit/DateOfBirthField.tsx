import { useState } from 'react';
import { StyleSheet, View } from 'react-native';

import { CHEVRON_FORWARD } from '@/i18n/directionIcons';
import { useTranslation } from '@/i18n/useTranslation';
import { pickDate } from '@/platform/datePicker';
import {
  canChangeDateOfBirth,
  daysUntilDobUnlock,
  DOB_MIN_AGE,
  formatBirthDateLabel,
  maxAllowedBirthDate,
} from '@/profile/fieldRules';
import { Button } from '@/ui/controls/Button';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import { IconTile } from '@/ui/pictures/IconTile';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { editCard } from './editCard';

type Props = {
  value: Date | null;
  /** When a change was last saved; it locks the field for a while. */
  updatedAt: string | null;
  onChange?: (date: Date | null) => void;
};

export function DateOfBirthField({ value, updatedAt, onChange }: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const [latest] = useState(() => maxAllowedBirthDate());
  const daysLeft = daysUntilDobUnlock(updatedAt);
  const isLocked = !canChangeDateOfBirth(updatedAt);

  async function pick() {
    const date = await pickDate({ start: value ?? latest, latest });
    if (date) onChange?.(date);
  }

  return (
    <View>
      <PressableScale
        accessibilityRole="button"
        accessibilityState={{ disabled: isLocked }}
        disabled={isLocked}
        hitSlop={0}
        onPress={() => void pick()}
        style={[styles.card, isLocked && styles.locked]}
      >
        <IconTile round size={36} icon="calendar-outline" />
        <View style={styles.texts}>
          <Text variant="caption" color="gray">
            {t('editProfile.dob.label')}
          </Text>
          <Text size={15} weight="600" color={value ? 'ink' : 'gray'} numberOfLines={1}>
            {formatBirthDateLabel(value) ?? t('editProfile.dob.placeholder')}
          </Text>
        </View>
        <Icon name={isLocked ? 'lock-closed-outline' : CHEVRON_FORWARD} size={18} color="gray" />
      </PressableScale>
      <View style={styles.note}>
        <Text variant="caption" weight="500" color="gray" style={styles.texts}>
          {isLocked
            ? t('editProfile.dob.locked', { count: daysLeft })
            : t('editProfile.dob.hint', { age: DOB_MIN_AGE })}
        </Text>
        {!isLocked && value && (
          <Button
            variant="link"
            size="small"
            color="danger"
            label={t('editProfile.dob.clear')}
            accessibilityHint={t('editProfile.dob.label')}
            onPress={() => onChange?.(null)}
          />
        )}
      </View>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: {
      ...editCard(colors),
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      padding: spacing.lg,
    },
    locked: { opacity: 0.72 },
    texts: { flex: 1, gap: 2 },
    note: { flexDirection: 'row', gap: spacing.md, marginTop: 6, paddingHorizontal: spacing.lg },
  });
