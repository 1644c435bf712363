import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { Icon } from '@/ui/Icon';
import { IconTile } from '@/ui/pictures/IconTile';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette, withAlpha } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import type { BadgeState } from './badgeRules';

/** One badge in a row of three. Its texts are translated already. */
export function BadgeTile({ badge }: { badge: BadgeState }) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const { earned } = badge;
  return (
    <View
      accessible
      role="listitem"
      style={[styles.tile, earned ? styles.earnedTile : styles.lockedTile]}
    >
      <IconTile icon={badge.icon} tint={earned ? 'primary' : 'gray'} size={52} iconSize={28} />
      <View style={[styles.dot, earned && styles.filled]}>
        <Icon
          name={earned ? 'checkmark' : 'lock-closed'}
          size={10}
          color={earned ? 'onPrimary' : 'gray'}
        />
      </View>
      <View style={styles.texts}>
        <Text size={12} weight="800" align="center" numberOfLines={2}>
          {badge.title}
        </Text>
        <Text size={10} color="gray" align="center">
          {badge.description}
        </Text>
      </View>
      <View style={[styles.pill, earned && styles.filled]}>
        <Text
          size={10.5}
          weight="800"
          color={earned ? 'onPrimary' : 'gray'}
          latin={!earned}
          style={styles.figures}
        >
          {earned ? t('badges.earned') : `${badge.progress} / ${badge.target}`}
        </Text>
      </View>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    tile: {
      width: '31.5%',
      minHeight: 168,
      alignItems: 'center',
      gap: spacing.sm,
      paddingHorizontal: 6,
      paddingTop: 14,
      paddingBottom: 10,
      borderWidth: 1,
      borderRadius: radius.md,
      backgroundColor: colors.card,
    },
    earnedTile: { borderColor: withAlpha(colors.primary, 0.4) },
    lockedTile: { borderColor: colors.border, opacity: 0.92 },
    dot: {
      position: 'absolute',
      top: 6,
      end: 6,
      width: 18,
      height: 18,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 9,
      backgroundColor: colors.cardAlt,
    },
    texts: { flexGrow: 1, alignSelf: 'stretch', gap: 2 },
    pill: {
      paddingHorizontal: 10,
      paddingVertical: 3,
      borderRadius: radius.pill,
      backgroundColor: colors.cardAlt,
    },
    filled: { backgroundColor: colors.primary },
    figures: { fontVariant: ['tabular-nums'] },
  });
