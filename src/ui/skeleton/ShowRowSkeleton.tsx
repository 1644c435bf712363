import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import type { ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { Skeleton } from './Skeleton';

/** The outline of one series row. */
export const ShowRowSkeleton = memo(function ShowRowSkeleton() {
  const styles = useStyles(getStyles);
  return (
    <View style={styles.card}>
      <Skeleton width={56} height={78} borderRadius={10} />
      <View style={styles.lines}>
        <Skeleton width="70%" height={14} borderRadius={4} />
        <Skeleton width="45%" height={12} borderRadius={4} style={styles.second} />
      </View>
      <Skeleton width={34} height={34} borderRadius={17} />
    </View>
  );
});

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 10,
      padding: 10,
      marginBottom: 10,
      borderRadius: 16,
      borderWidth: 1,
      borderColor: colors.border,
      backgroundColor: colors.card,
    },
    lines: { flex: 1, minWidth: 0 },
    second: { marginTop: 8 },
  });
