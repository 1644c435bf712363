import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { Button } from '@/ui/controls/Button';
import { touchSlop } from '@/ui/controls/controlLayout';
import { IconButton } from '@/ui/controls/IconButton';
import { Icon } from '@/ui/Icon';
import { SCALE } from '@/ui/motion/motion';
import { Skeleton } from '@/ui/skeleton/Skeleton';
import { Text } from '@/ui/Text';
import type { ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

export type SeasonsLayout = 'cards' | 'compact';

type Props = {
  count: number;
  loading: boolean;
  layout: SeasonsLayout;
  isMenuDisabled?: boolean;
  onChangeLayout: () => void;
  onOpenMenu: () => void;
};

/** The heading over the seasons, with the switch between their two layouts. */
export function SeasonsHeader({ count, loading, layout, ...props }: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <View style={styles.header}>
      <Text size={17} weight="800" heading={2}>
        {t('showDetail.seasons.title')}
      </Text>
      <View style={styles.badge}>
        {loading ? (
          <Skeleton width={12} height={11} borderRadius={3} />
        ) : (
          <Text size={11} weight="800" color="gray">
            {count}
          </Text>
        )}
      </View>
      <View style={styles.space} />
      <Button
        variant="outline"
        size="small"
        pill
        label={t('showDetail.seasons.layout')}
        icon={
          <Icon name={layout === 'cards' ? 'grid-outline' : 'reorder-three-outline'} size={14} />
        }
        scaleTo={SCALE.pressIcon}
        hitSlop={touchSlop(30)}
        onPress={props.onChangeLayout}
        style={styles.layout}
        labelStyle={styles.layoutLabel}
      />
      <IconButton
        icon="ellipsis-horizontal"
        label={`${t('showDetail.seasons.title')}: ${t('showDetail.hero.more')}`}
        size={30}
        iconSize={15}
        disabled={props.isMenuDisabled}
        onPress={props.onOpenMenu}
        style={styles.menu}
      />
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
    badge: {
      minWidth: 22,
      height: 22,
      alignItems: 'center',
      justifyContent: 'center',
      paddingHorizontal: 5,
      borderRadius: 11,
      backgroundColor: colors.cardAlt,
    },
    space: { flex: 1 },
    layout: { minHeight: 30, borderWidth: StyleSheet.hairlineWidth },
    layoutLabel: { fontSize: 12 },
    // Not dimmed while disabled, which it is for a moment at each opening.
    menu: { opacity: 1, borderWidth: StyleSheet.hairlineWidth, borderColor: colors.border },
  });
