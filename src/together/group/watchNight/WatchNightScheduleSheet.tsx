import { useState } from 'react';
import { ScrollView, View, StyleSheet } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { usePresentTime } from '@/core/hooks/usePresentTime';
import { useTranslation } from '@/i18n/useTranslation';
import { pickDate, pickTime } from '@/platform/datePicker';
import { layout } from '@/together/layout';
import type { GroupItem } from '@/together/service/groupRecords';
import { formatWatchNightWhen } from '@/together/service/watchNightRules';
import { Button } from '@/ui/controls/Button';
import { Chip } from '@/ui/controls/Chip';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { Poster } from '@/ui/pictures/Poster';
import { BottomSheet } from '@/ui/sheet/BottomSheet';
import { SheetHeader } from '@/ui/sheet/SheetHeader';
import { Text } from '@/ui/Text';
import { type ThemePalette, spacing, radius, withAlpha } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import {
  defaultDraft,
  ensureFutureSelection,
  combineLocal,
  toDateKey,
  isPastLocal,
  toTimeKey,
  buildDayOptions,
  WATCH_NIGHT_TIME_SLOTS,
  formatTimeLabel,
} from './schedule';

type FormProps = {
  item: GroupItem;
  busy: boolean;
  onClose: () => void;
  onConfirm: (moment: Date) => void;
};

/** Picks when a watch night starts. It never lets a moment in the past stand. */
export function WatchNightScheduleSheet({ visible, ...form }: FormProps & { visible: boolean }) {
  const { t } = useTranslation();
  return (
    <BottomSheet
      visible={visible}
      label={t('together.group.watchNight.scheduleSheet.label')}
      onClose={() => !form.busy && form.onClose()}
      share={0.92}
      gap={4}
    >
      <ScheduleForm key={form.item.id} {...form} />
    </BottomSheet>
  );
}

const TEXTS = 'together.group.watchNight.scheduleSheet';

function ScheduleForm({ item, busy, onClose, onConfirm }: FormProps) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const now = usePresentTime(30_000);
  const [chosen, choose] = useState(() => defaultDraft(now));
  const selection = ensureFutureSelection(chosen, now);
  const { dateKey, timeKey, customTime } = selection;
  const moment = combineLocal(dateKey, timeKey);

  async function pickCustomDate() {
    const day = await pickDate({ start: moment, earliest: new Date(now) });
    if (day) choose({ ...selection, dateKey: toDateKey(day) });
  }
  async function pickCustomTime() {
    choose({ ...selection, customTime: true });
    const time = await pickTime(moment);
    if (time && !isPastLocal(dateKey, toTimeKey(time)))
      choose({ dateKey, timeKey: toTimeKey(time), customTime: true });
  }

  return (
    <>
      <Button
        variant="link"
        label={t('lists.cancel')}
        disabled={busy}
        onPress={onClose}
        style={styles.cancel}
      />
      <SheetHeader title={t(`${TEXTS}.title`)} />
      <ScrollView showsVerticalScrollIndicator={false} contentContainerStyle={layout.sheetBody}>
        <View style={layout.row}>
          <Poster uri={posterUrl(item.poster_path, 'w92')} width={40} radius={6} />
          <View style={layout.texts}>
            <Text size={15} weight="800" numberOfLines={2}>
              {item.title || t(`${TEXTS}.untitled`)}
            </Text>
            <Text weight="700" color="primary">
              {formatWatchNightWhen(moment.toISOString())}
            </Text>
          </View>
        </View>

        <PartLabel icon="calendar-outline" text={t(`${TEXTS}.date`)} />
        <View style={styles.grid}>
          {buildDayOptions(t, now).map(({ key, label, sub }) => (
            <PressableScale
              key={key}
              accessibilityRole="button"
              accessibilityState={{ selected: key === dateKey }}
              hitSlop={0}
              onPress={() => choose({ ...selection, dateKey: key })}
              outerStyle={styles.cell}
              style={[styles.box, styles.day, key === dateKey && styles.selected]}
            >
              <Text
                size={12.5}
                weight="800"
                color={key === dateKey ? 'primary' : 'ink'}
                numberOfLines={1}
              >
                {label}
              </Text>
              <Text size={10.5} color="gray">
                {sub}
              </Text>
            </PressableScale>
          ))}
        </View>
        <PickerField label={t(`${TEXTS}.customDate`)} value={dateKey} onPress={pickCustomDate} />

        <PartLabel icon="time-outline" text={t(`${TEXTS}.time`)} />
        <View style={styles.grid}>
          {WATCH_NIGHT_TIME_SLOTS.map((slot) => (
            <Chip
              key={slot}
              height={38}
              label={formatTimeLabel(dateKey, slot)}
              selected={!customTime && slot === timeKey}
              disabled={isPastLocal(dateKey, slot, now)}
              onPress={() => choose({ dateKey, timeKey: slot, customTime: false })}
              style={styles.cell}
            />
          ))}
          <Chip
            height={38}
            label={t(`${TEXTS}.custom`)}
            selected={customTime}
            onPress={pickCustomTime}
            style={styles.cell}
          />
        </View>
        {customTime && (
          <PickerField
            label={t(`${TEXTS}.customTime`)}
            value={formatTimeLabel(dateKey, timeKey)}
            onPress={pickCustomTime}
          />
        )}
      </ScrollView>
      <Button
        label={t(`${TEXTS}.${busy ? 'scheduling' : 'label'}`)}
        disabled={busy}
        onPress={() => !isPastLocal(dateKey, timeKey) && onConfirm(moment)}
        style={styles.confirm}
      />
    </>
  );
}

function PartLabel({ icon, text }: { icon: IconName; text: string }) {
  return (
    <View style={layout.tightRow}>
      <Icon name={icon} size={15} color="gray" />
      <Text variant="caption" color="gray" heading={3}>
        {text.toUpperCase()}
      </Text>
    </View>
  );
}

function PickerField({
  label,
  value,
  onPress,
}: {
  label: string;
  value: string;
  onPress: () => void;
}) {
  const styles = useStyles(getStyles);
  return (
    <PressableScale accessibilityRole="button" hitSlop={0} onPress={onPress} style={styles.box}>
      <Text size={10.5} color="gray">
        {label}
      </Text>
      <Text weight="700">{value}</Text>
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    cancel: { alignSelf: 'flex-start', marginHorizontal: 20, marginBottom: spacing.md },
    grid: { flexDirection: 'row', flexWrap: 'wrap', columnGap: '2%', rowGap: spacing.sm },
    cell: { flexBasis: '31.9%' },
    box: {
      paddingHorizontal: spacing.md,
      paddingVertical: spacing.sm,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.md,
      backgroundColor: colors.card,
    },
    day: { alignItems: 'center', paddingHorizontal: spacing.xs },
    selected: { borderColor: colors.primary, backgroundColor: withAlpha(colors.primary, 0.12) },
    confirm: { marginHorizontal: 20, marginTop: spacing.md },
  });
