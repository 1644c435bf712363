import Ionicons from '@expo/vector-icons/Ionicons';
import { StyleSheet, Text, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { SCALE } from '@/ui/motion';
import { PressableScale } from '@/ui/PressableScale';
import { Skeleton } from '@/ui/skeleton/Skeleton';
import { radius, type ThemePalette } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

export type SeasonsLayout = 'cards' | 'compact';

type Props = {
  count: number;
  loading: boolean;
  layout: SeasonsLayout;
  onChangeLayout: () => void;
  onOpenMenu: () => void;
};

/** The heading over the seasons, with the switch between their two layouts. */
export function SeasonsHeader({ count, loading, layout, onChangeLayout, onOpenMenu }: Props) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  return (
    <View style={styles.header}>
      <Text style={styles.title} accessibilityRole="header">
        {t('showDetail.seasons.title')}
      </Text>
      <View style={styles.badge}>
        {loading ? (
          <Skeleton width={12} height={11} borderRadius={3} />
        ) : (
          <Text style={styles.count}>{count}</Text>
        )}
      </View>
      <View style={styles.space} />
      <PressableScale
        accessibilityRole="button"
        scaleTo={SCALE.pressIcon}
        onPress={onChangeLayout}
        style={styles.layout}
      >
        <Ionicons
          name={layout === 'cards' ? 'grid-outline' : 'reorder-three-outline'}
          size={14}
          color={colors.ink}
        />
        <Text style={styles.layoutLabel}>{t('showDetail.seasons.layout')}</Text>
      </PressableScale>
      <PressableScale
        accessibilityRole="button"
        accessibilityLabel={`${t('showDetail.seasons.title')}: ${t('showDetail.hero.more')}`}
        scaleTo={SCALE.pressIcon}
        onPress={onOpenMenu}
        style={styles.menu}
      >
        <Ionicons name="ellipsis-horizontal" size={15} color={colors.ink} />
      </PressableScale>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    header: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: 8,
      paddingHorizontal: 16,
      marginBottom: 12,
    },
    title: { fontSize: 17, fontWeight: '800', color: colors.ink },
    badge: {
      minWidth: 22,
      height: 22,
      alignItems: 'center',
      justifyContent: 'center',
      paddingHorizontal: 5,
      borderRadius: 11,
      backgroundColor: colors.cardAlt,
    },
    count: { fontSize: 11, fontWeight: '800', color: colors.gray },
    space: { flex: 1 },
    layout: {
      height: 30,
      flexDirection: 'row',
      alignItems: 'center',
      gap: 6,
      paddingHorizontal: 12,
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: colors.border,
      borderRadius: radius.pill,
    },
    layoutLabel: { fontSize: 12, fontWeight: '700', color: colors.ink },
    menu: {
      width: 30,
      height: 30,
      alignItems: 'center',
      justifyContent: 'center',
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: colors.border,
      borderRadius: 15,
    },
  });
