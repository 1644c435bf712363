import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { NO_FIGURE } from '@/ui/formatCompact';
import { Icon } from '@/ui/Icon';
import { Card } from '@/ui/list/Card';
import { IconTile } from '@/ui/pictures/IconTile';
import { Text } from '@/ui/Text';
import { spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import type { MovieHeroStats } from './filmQueries';

/** How many films are still to see, and how long that would take. */
export function WatchlistHero({ stats }: { stats: MovieHeroStats | undefined }) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <Card style={styles.card}>
      <View accessible style={styles.texts}>
        <Text variant="caption" size={12} color="gray">
          {t('moviesLibrary.hero.watchlistLabel')}
        </Text>
        <Text size={15} weight="700">
          <Text size={32} weight="800" color="primary">
            {stats?.count ?? NO_FIGURE}
          </Text>{' '}
          {t('moviesLibrary.hero.movie', { count: stats?.count ?? 0 })}
        </Text>
        <Text variant="caption" size={12} color="gray" style={styles.estimate}>
          {t('moviesLibrary.hero.estimatedWatchTime')}
        </Text>
        <View style={styles.hours}>
          <Icon name="time-outline" size={16} color="primary" />
          <Text size={15} weight="700">
            {stats
              ? t('moviesLibrary.hero.hours', { count: Math.round(stats.minutes / 60) })
              : NO_FIGURE}
          </Text>
        </View>
      </View>
      <View style={styles.emblem}>
        <IconTile round icon="film" size={84} iconSize={38} />
        <View style={styles.play}>
          <Icon name="play" size={13} color="onPrimary" />
        </View>
        <Icon name="ticket" size={22} color="gray" style={styles.ticket} />
      </View>
    </Card>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
    texts: { flex: 1, gap: 2 },
    estimate: { marginTop: spacing.xs },
    hours: { flexDirection: 'row', alignItems: 'center', gap: 6 },
    emblem: { marginEnd: spacing.sm },
    play: {
      position: 'absolute',
      end: -2,
      bottom: -2,
      width: 28,
      height: 28,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 14,
      backgroundColor: colors.primary,
    },
    ticket: { position: 'absolute', start: -6, top: -2 },
  });
