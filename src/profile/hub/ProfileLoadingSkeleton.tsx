import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { Skeleton } from '@/ui/skeleton/Skeleton';
import { radius, spacing } from '@/ui/theme/theme';

import { COVER_HEIGHT, COVER_OVERLAP } from './hubLayout';

export function ProfileLoadingSkeleton({ topInset }: { topInset: number }) {
  const { t } = useTranslation();
  return (
    <View
      role="progressbar"
      aria-label={t('common.loading')}
      tabIndex={0}
      style={{ paddingTop: topInset }}
    >
      <Skeleton height={COVER_HEIGHT} borderRadius={0} />
      <View style={styles.page}>
        <View style={styles.identity}>
          <Skeleton width={72} height={72} borderRadius={36} />
          <View style={styles.names}>
            <Skeleton width={150} height={19} />
            <Skeleton width={100} height={12} />
            <Skeleton width={120} height={11} />
          </View>
        </View>
        <Skeleton height={230} borderRadius={radius.lg} />
        <View style={styles.cells}>
          {[0, 1, 2].map((cell) => (
            <View key={cell} style={styles.cell}>
              <Skeleton width={34} height={16} />
              <Skeleton width={52} height={10} />
            </View>
          ))}
        </View>
        <Skeleton height={44} borderRadius={radius.md} />
        {[0, 1].map((card) => (
          <View key={card} style={styles.section}>
            <Skeleton width={110} height={15} />
            <View style={styles.grid}>
              {[0, 1, 2, 3].map((box) => (
                <Skeleton key={box} width="48%" height={56} borderRadius={radius.md} />
              ))}
            </View>
          </View>
        ))}
      </View>
    </View>
  );
}

const styles = StyleSheet.create({
  page: { gap: 20, marginTop: -COVER_OVERLAP, paddingHorizontal: spacing.lg },
  identity: { flexDirection: 'row', gap: spacing.lg },
  names: { gap: spacing.sm, paddingTop: COVER_OVERLAP + spacing.sm },
  cells: { flexDirection: 'row' },
  cell: { flex: 1, alignItems: 'center', gap: 6 },
  section: { gap: spacing.md },
  grid: { flexDirection: 'row', flexWrap: 'wrap', justifyContent: 'space-between', rowGap: 12 },
});
