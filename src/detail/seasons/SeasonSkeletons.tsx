import { StyleSheet, View } from 'react-native';

import { Skeleton } from '@/ui/Skeleton';
import { radius, type ThemePalette } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';

import { CARD_WIDTH } from './SeasonCard';

/** Stands in for a season's card. */
export function SeasonCardSkeleton() {
  return (
    <View style={{ width: CARD_WIDTH }}>
      <Skeleton width={CARD_WIDTH} height={CARD_WIDTH * 1.5} borderRadius={radius.md} />
      <Skeleton width="65%" height={13} borderRadius={4} style={{ marginTop: 8 }} />
      <Skeleton width="30%" height={10} borderRadius={4} style={{ marginTop: 6 }} />
      <Skeleton width="85%" height={22} borderRadius={8} style={{ marginTop: 8 }} />
    </View>
  );
}

/** Stands in for a season's row. */
export function SeasonRowSkeleton({ isLast = false }: { isLast?: boolean }) {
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
