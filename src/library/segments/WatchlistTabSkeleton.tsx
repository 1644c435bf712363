import { StyleSheet, View } from 'react-native';

import type { ViewMode } from '@/ui/controls/ViewToggle';
import { rowCard } from '@/ui/list/rowCard';
import { ShowRowSkeleton } from '@/ui/skeleton/ShowRowSkeleton';
import { Skeleton } from '@/ui/skeleton/Skeleton';
import { SkeletonStack } from '@/ui/skeleton/SkeletonStack';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import type { ShowSegmentKey } from './segments';

type Props = { segment: ShowSegmentKey; layout: ViewMode };

/** The outline of a segment's list until the first rows are there. */
export function WatchlistTabSkeleton({ segment, layout }: Props) {
  const styles = useStyles(getStyles);
  if (segment === 'continue') {
    return <SkeletonStack gap={0} style={styles.list} renderItem={() => <ShowRowSkeleton />} />;
  }
  return layout === 'grid' ? (
    <SkeletonStack
      count={9}
      horizontal
      style={styles.grid}
      renderItem={() => <GridPosterSkeleton />}
    />
  ) : (
    <SkeletonStack gap={10} style={styles.list} renderItem={() => <CompletedRowSkeleton />} />
  );
}

function CompletedRowSkeleton() {
  const styles = useStyles(getStyles);
  return (
    <View style={styles.row}>
      <Skeleton width={56} height={84} borderRadius={10} />
      <View style={styles.lines}>
        <Skeleton width="70%" height={14} />
        <Skeleton width="45%" height={12} />
      </View>
    </View>
  );
}

function GridPosterSkeleton() {
  const styles = useStyles(getStyles);
  return (
    <View style={styles.cell}>
      <Skeleton height={undefined} borderRadius={10} style={styles.poster} />
      <Skeleton width="85%" height={11} />
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    list: { padding: spacing.lg },
    row: rowCard(colors),
    lines: { flex: 1, gap: 8 },
    grid: { flexWrap: 'wrap', justifyContent: 'space-between', padding: spacing.lg },
    cell: { width: '30.5%', alignItems: 'center', gap: 6 },
    poster: { aspectRatio: 2 / 3 },
  });
