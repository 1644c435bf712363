import { StyleSheet, View } from 'react-native';

import { Chip } from '@/ui/controls/Chip';
import { MIN_TOUCH_SIZE } from '@/ui/controls/controlLayout';
import { Rail } from '@/ui/list/Rail';
import { spacing } from '@/ui/theme/theme';

import type { FilterChipRow } from './filterChips';
import type { SegmentFilters } from './segmentRows';

type Props = {
  rows: FilterChipRow[];
  filters: SegmentFilters;
  onChoose: (chosen: SegmentFilters) => void;
};

/** Rows of chips above a list; the chosen chip of each row narrows it. */
export function FilterPanel({ rows, filters, onChoose }: Props) {
  return (
    <View style={styles.panel}>
      {rows.map(({ filter, chips }) => (
        <Rail key={filter} gap={6} contentContainerStyle={styles.row}>
          {chips.map(({ value, label }) => (
            <Chip
              key={String(value)}
              label={label}
              selected={(filters[filter] ?? null) === value}
              onPress={() => onChoose({ [filter]: value })}
            />
          ))}
        </Rail>
      ))}
    </View>
  );
}

const styles = StyleSheet.create({
  panel: { marginTop: -spacing.xs },
  // A rail clips the touch area of its chips to its own height.
  row: { minHeight: MIN_TOUCH_SIZE, alignItems: 'center' },
});
