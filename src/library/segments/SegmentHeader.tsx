import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import type { ShowRow } from '@/library/showRow';
import type { LibraryArrangement } from '@/library/useLibraryArrangement';
import { Spinner } from '@/ui/states/Spinner';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { ArrangeRow, CategoryRow } from './ArrangeRow';
import type { ListedSegmentKey } from './segmentRows';
import { SegmentSummary } from './SegmentSummary';
import { isSearchableSegment, type SegmentControls } from './useSegmentControls';

type Props = {
  segment: ListedSegmentKey;
  rows: ShowRow[];
  now: Date;
  controls: SegmentControls;
  arrangement: LibraryArrangement;
  isChecking: boolean;
};

/** The list header of a segment: its summary, category and arrange controls. */
export function SegmentHeader({ segment, rows, now, controls, arrangement, isChecking }: Props) {
  // Where nothing shows there is nothing to arrange, unless search and filters may be the reason.
  const canArrange = rows.length > 0 || isSearchableSegment(segment);
  const isNarrowed = segment === 'continue' || arrangement.filter.category !== 'all';
  return (
    <View style={styles.header}>
      {isChecking && <CheckingLine />}
      <SegmentSummary segment={segment} rows={rows} now={now} />
      {canArrange ? (
        <ArrangeRow
          arrangement={arrangement}
          layout={controls.layout}
          onLayout={segment === 'continue' ? undefined : controls.setLayout}
        />
      ) : (
        isNarrowed && <CategoryRow arrangement={arrangement} />
      )}
    </View>
  );
}

function CheckingLine() {
  const { t } = useTranslation();
  return (
    <View style={styles.checking}>
      <Spinner color="gray" />
      <Text variant="caption" size={12} color="gray">
        {t('watchlist.checkingAirDates')}
      </Text>
    </View>
  );
}

const styles = StyleSheet.create({
  header: { gap: spacing.md, paddingBottom: spacing.md },
  checking: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
});
