import { StyleSheet, View } from 'react-native';

import { Skeleton } from '@/ui/skeleton/Skeleton';
import { SkeletonStack } from '@/ui/skeleton/SkeletonStack';
import { radius, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { CARD_WIDTH } from './SeasonCard';
import type { SeasonsLayout } from './SeasonsHeader';

/** Three placeholder seasons in the current layout. */
export function SeasonsSkeleton({ layout }: { layout: SeasonsLayout }) {
  const styles = useStyles(getStyles);
  return layout === 'cards' ? (
    <SkeletonStack
      horizontal
      count={3}
      gap={12}
      style={styles.strip}
      renderItem={() => <SeasonCardSkeleton />}
    />
  ) : (
    <SkeletonStack
      count={3}
      gap={0}
      style={styles.list}
      renderItem={(index) => <SeasonRowSkeleton isLast={index === 2} />}
    />
  );
}

function SeasonCardSkeleton() {
  return (
    <View style={{ width: CARD_WIDTH }}>
      <Skeleton width={CARD_WIDTH} height={CARD_WIDTH * 1.5} borderRadius={radius.md} />
      <Skeleton width="65%" height={13} borderRadius={4} style={{ marginTop: 8 }} />
      <Skeleton width="30%" height={10} borderRadius={4} style={{ marginTop: 6 }} />
      <Skeleton width="85%" height={22} borderRadius={8} style={{ marginTop: 8 }} />
    </View>
  );
}

function SeasonRowSkeleton({ isLast = false }: { isLast?: boolean }) {
  const styles = useStyles(getStyles);
  return (
    <View style={[styles.row, !isLast && styles.gap]}>
      <Skeleton width={28} height={28} borderRadius={8} />
      <View style={styles.names}>
        <Skeleton width="75%" height={13} borderRadius={4} />
        <Skeleton width="45%" height={11} borderRadius={4} style={{ marginTop: 6 }} />
      </View>
      <Skeleton width={64} height={11} borderRadius={4} />
      <Skeleton height={4} borderRadius={radius.pill} style={styles.bar} />
      <Skeleton width={22} height={22} borderRadius={11} />
      <View style={styles.chevron} />
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    // The third card runs over the edge, as the strip does.
    strip: { paddingHorizontal: 16, overflow: 'hidden' },
    list: { paddingHorizontal: 16 },
    row: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 10,
      padding: 10,
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: colors.border,
      borderRadius: radius.md,
    },
    gap: { marginBottom: 8 },
    names: { width: 92 },
    bar: { flex: 1 },
    chevron: { width: 18 },
  });
