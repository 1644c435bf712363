import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { type Dealbreaker, DEALBREAKERS, localizedDealbreaker } from '@/taste/vocabulary';
import { Chip } from '@/ui/controls/Chip';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette, withAlpha } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { type SelectionProps, toggle } from './selection';
import { useTileGrid } from './useTileGrid';

const MIN_WIDE_CHIP = 150;
const GAP = 8;

type PickerProps = {
  options: { id: string; label: string }[];
  selected: string[];
  onToggle: (id: string) => void;
};

export function ChipPicker({ options, selected, onToggle }: PickerProps) {
  const styles = useStyles(getStyles);
  return (
    <View style={styles.grid}>
      {options.map(({ id, label }) => (
        <Chip
          key={id}
          accessibilityRole="checkbox"
          label={label}
          height={40}
          selected={selected.includes(id)}
          onPress={() => onToggle(id)}
          style={styles.chip}
          labelStyle={styles.chipLabel}
        />
      ))}
    </View>
  );
}

export function DealbreakerStep(props: SelectionProps) {
  return (
    <>
      <DealbreakerGroup kind="filter" {...props} />
      <DealbreakerGroup kind="hint" {...props} />
    </>
  );
}

function DealbreakerGroup({
  kind,
  selection,
  setSelection,
}: SelectionProps & Pick<Dealbreaker, 'kind'>) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const { tile, onLayout } = useTileGrid(MIN_WIDE_CHIP, GAP);
  const entries = DEALBREAKERS.filter((entry) => entry.kind === kind).map((entry) =>
    localizedDealbreaker(t, entry),
  );
  return (
    <>
      <Text variant="caption" color="gray" heading={3}>
        {t(`taste.dealbreakerGroups.${kind}`)}
      </Text>
      <View style={[styles.grid, styles.centred]} onLayout={onLayout}>
        {entries.map(({ id, label, detail }) => {
          const checked = selection.dealbreakers.includes(id);
          return (
            <PressableScale
              key={id}
              accessibilityRole="checkbox"
              accessibilityState={{ checked }}
              hitSlop={0}
              onPress={() =>
                setSelection((current) => ({
                  ...current,
                  dealbreakers: toggle(current.dealbreakers, id),
                }))
              }
              outerStyle={{ width: tile ?? '48%' }}
              style={[styles.wideChip, checked && styles.wideChipActive]}
            >
              <Text weight="700" color={checked ? 'primary' : 'ink'}>
                {label}
              </Text>
              <Text size={11} color="gray">
                {detail}
              </Text>
            </PressableScale>
          );
        })}
      </View>
    </>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    grid: { flexDirection: 'row', flexWrap: 'wrap', gap: GAP },
    centred: { justifyContent: 'center' },
    chip: { paddingHorizontal: spacing.lg },
    chipLabel: { fontSize: 13.5, fontWeight: '700' },
    wideChip: {
      flexGrow: 1,
      minHeight: 44,
      gap: 2,
      padding: spacing.md,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.md,
      backgroundColor: colors.card,
    },
    wideChipActive: {
      borderColor: colors.primary,
      backgroundColor: withAlpha(colors.primary, 0.08),
    },
  });
