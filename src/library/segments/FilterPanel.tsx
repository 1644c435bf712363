import { ScrollView, StyleSheet, Text, View } from 'react-native';

import { PressableScale } from '@/ui/PressableScale';
import { radius, spacing, type ThemePalette, typography } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';

import type { FilterChip, FilterChipRow } from './filterChips';
import type { SegmentFilters } from './segmentRows';

type Props = {
  rows: FilterChipRow[];
  filters: SegmentFilters;
  onChoose: (chosen: SegmentFilters) => void;
};

/** Rows of chips above a list; the chosen chip of each row narrows it. */
export function FilterPanel({ rows, filters, onChoose }: Props) {
  const styles = useStyles(getStyles);
  return (
    <View style={styles.panel}>
      {rows.map(({ filter, chips }) => (
        <ScrollView
          key={filter}
          horizontal
          showsHorizontalScrollIndicator={false}
          keyboardShouldPersistTaps="handled"
          contentContainerStyle={styles.chips}
        >
          {chips.map((chip) => (
            <Chip
              key={String(chip.value)}
              chip={chip}
              isChosen={(filters[filter] ?? null) === chip.value}
              onPress={() => onChoose({ [filter]: chip.value })}
            />
          ))}
        </ScrollView>
      ))}
    </View>
  );
}

type ChipProps = { chip: FilterChip; isChosen: boolean; onPress: () => void };

function Chip({ chip, isChosen, onPress }: ChipProps) {
  const styles = useStyles(getStyles);
  return (
    <PressableScale
      onPress={onPress}
      hitSlop={4}
      accessibilityRole="button"
      accessibilityState={{ selected: isChosen }}
      style={[styles.chip, isChosen && styles.chosen]}
    >
      <Text style={[styles.label, isChosen && styles.chosenLabel]}>{chip.label}</Text>
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    panel: { gap: spacing.sm, paddingBottom: spacing.sm },
    chips: { gap: 6, paddingHorizontal: spacing.lg },
    chip: {
      justifyContent: 'center',
      height: 30,
      paddingHorizontal: 12,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.pill,
      backgroundColor: colors.card,
    },
    chosen: { borderColor: colors.primary, backgroundColor: colors.primary },
    label: { ...typography.caption, fontSize: 12, color: colors.gray },
    chosenLabel: { fontWeight: '700', color: colors.onPrimary },
  });
