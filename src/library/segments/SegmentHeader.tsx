import { ActivityIndicator, StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import type { ShowRow } from '@/library/showRow';
import type { LibraryArrangement } from '@/library/useLibraryArrangement';
import { spacing, type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

import { ArrangeRow, CategoryRow } from './ArrangeRow';
import type { ListedSegmentKey } from './segmentRows';
import { SummaryCard } from './SummaryCard';
import { isSearchable, type SegmentControls } from './useSegmentControls';

type Props = {
  segment: ListedSegmentKey;
  rows: ShowRow[];
  now: Date;
  controls: SegmentControls;
  arrangement: LibraryArrangement;
  isChecking: boolean;
};

/** What scrolls away above a segment's rows: the summary and the choice of what is shown. */
export function SegmentHeader({ segment, rows, now, controls, arrangement, isChecking }: Props) {
  const styles = useStyles(getStyles);
  // Where nothing shows there is nothing to arrange, unless search and filters may be the reason.
  const canArrange = rows.length > 0 || isSearchable(segment);
  const isNarrowed = segment === 'continue' || arrangement.filter.category !== 'all';
  return (
    <View style={styles.header}>
      {segment === 'waiting' && isChecking && <CheckingLine />}
      <SummaryCard segment={segment} rows={rows} now={now} />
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
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  return (
    <View style={styles.checking}>
      <ActivityIndicator size="small" color={colors.gray} />
      <Text style={styles.checkingText}>{t('watchlist.checkingAirDates')}</Text>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    header: { gap: spacing.md, paddingBottom: spacing.md },
    checking: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
    checkingText: { ...typography.caption, fontSize: 12, color: colors.gray },
  });
