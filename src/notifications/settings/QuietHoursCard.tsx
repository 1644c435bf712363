import { useState } from 'react';
import { FlatList, StyleSheet, View } from 'react-native';

import { twoDigits } from '@/core/values/twoDigits';
import { useTranslation } from '@/i18n/useTranslation';
import { OptionRow } from '@/ui/controls/OptionRow';
import { PressableScale } from '@/ui/controls/PressableScale';
import { ThemedSwitch } from '@/ui/controls/ThemedSwitch';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { SCALE } from '@/ui/motion/motion';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette, withAlpha } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { localizedQuietTimeLabel } from './deliveryTypes';
import { SettingRow } from './SettingRow';
import type { SettingsProps } from './useNotificationSettings';

const SLOT_HEIGHT = 46;

/** Every half hour of the day, in the form that the backend stores. */
const QUIET_TIME_SLOTS = Array.from(
  { length: 48 },
  (_, slot) => `${twoDigits(Math.floor(slot / 2))}:${slot % 2 ? '30' : '00'}:00`,
);

export function QuietHoursCard({ settings, onChange }: SettingsProps) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const [picking, setPicking] = useState<'from' | 'to' | null>(null);
  const field = `quiet_hours_${picking ?? 'from'}` as const;
  const title = t('settings.notifications.quietHours.enable');
  return (
    <>
      <Card divided>
        <SettingRow
          icon="moon"
          tint="accent"
          title={title}
          subtitle={t('settings.notifications.quietHours.enableHint')}
          control={
            <ThemedSwitch
              accessibilityLabel={title}
              value={settings.quiet_hours_enabled}
              onValueChange={(quiet_hours_enabled) => onChange({ quiet_hours_enabled })}
              disabled={!settings.notifications_enabled}
            />
          }
        />
        <View style={[styles.times, !settings.quiet_hours_enabled && styles.off]}>
          {(['from', 'to'] as const).map((end) => (
            <TimeCell
              key={end}
              label={t(`settings.notifications.quietHours.${end}`)}
              value={settings[`quiet_hours_${end}`]}
              divided={end === 'to'}
              disabled={!settings.notifications_enabled || !settings.quiet_hours_enabled}
              onPress={() => setPicking(end)}
            />
          ))}
        </View>
      </Card>
      <TimePickerSheet
        visible={!!picking}
        title={t(`settings.notifications.quietHours.${picking === 'to' ? 'sheetTo' : 'sheetFrom'}`)}
        selected={settings[field]}
        onSelect={(slot) => {
          setPicking(null);
          onChange({ [field]: slot });
        }}
        onClose={() => setPicking(null)}
      />
    </>
  );
}

type CellProps = {
  label: string;
  value: string;
  divided: boolean;
  disabled: boolean;
  onPress: () => void;
};

function TimeCell({ label, value, divided, ...press }: CellProps) {
  const { language } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <PressableScale
      {...press}
      accessibilityRole="button"
      scaleTo={SCALE.pressIcon}
      hitSlop={0}
      outerStyle={[styles.half, divided && styles.divided]}
      style={styles.cell}
    >
      <Text variant="caption" color="gray">
        {label}
      </Text>
      <View style={styles.time}>
        <Text size={15} weight="800">
          {localizedQuietTimeLabel(value, language)}
        </Text>
        <Icon name="chevron-down" size={14} color="primary" />
      </View>
    </PressableScale>
  );
}

type SheetProps = {
  visible: boolean;
  title: string;
  selected: string;
  onSelect: (slot: string) => void;
  onClose: () => void;
};

function TimePickerSheet({ visible, title, selected, onSelect, onClose }: SheetProps) {
  const { language } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <BottomSheet visible={visible} label={title} onClose={onClose} dim={0.5} share={0.62}>
      <Text variant="section" heading={2} align="center" style={styles.sheetTitle}>
        {title}
      </Text>
      <FlatList
        accessibilityRole="radiogroup"
        accessibilityLabel={title}
        data={QUIET_TIME_SLOTS}
        keyExtractor={(slot) => slot}
        getItemLayout={(_, index) => ({ length: SLOT_HEIGHT, offset: SLOT_HEIGHT * index, index })}
        initialNumToRender={16}
        initialScrollIndex={Math.max(0, QUIET_TIME_SLOTS.indexOf(selected))}
        contentContainerStyle={styles.slots}
        renderItem={({ item: slot }) => (
          <OptionRow
            accessibilityRole="radio"
            label={localizedQuietTimeLabel(slot, language)}
            selected={slot === selected}
            trailing={slot === selected && <Icon name="checkmark" size={18} color="primary" />}
            onPress={() => onSelect(slot)}
            style={[styles.slot, slot === selected && styles.selectedSlot]}
          />
        )}
      />
    </BottomSheet>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    times: {
      flexDirection: 'row',
      backgroundColor: colors.cardAlt,
    },
    off: { opacity: 0.4 },
    half: { flex: 1 },
    divided: { borderStartWidth: 1, borderColor: colors.border },
    cell: { alignItems: 'center', gap: 2, paddingVertical: spacing.md },
    time: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
    sheetTitle: { marginBottom: spacing.md },
    slots: { paddingHorizontal: spacing.lg },
    slot: { height: SLOT_HEIGHT, minHeight: SLOT_HEIGHT },
    selectedSlot: { borderColor: 'transparent', backgroundColor: withAlpha(colors.primary, 0.094) },
  });
