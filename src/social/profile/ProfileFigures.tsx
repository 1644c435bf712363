import { useId } from 'react';
import { StyleSheet, View } from 'react-native';
import Svg, { Defs, LinearGradient, Stop } from 'react-native-svg';

import type { Translate } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
import { useAppWidth } from '@/platform/useAppWidth';
import { NO_FIGURE } from '@/ui/formatCompact';
import { Icon } from '@/ui/Icon';
import { useTextWidth } from '@/ui/largeText';
import { Card } from '@/ui/list/Card';
import { GoalDonutChart } from '@/ui/rings/GoalDonutChart';
import { RingArc } from '@/ui/rings/RingArc';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';
import { useTheme } from '@/ui/theme/ThemeProvider';

import { NetworkLogo } from './NetworkLogo';
import type { Compatibility, ScreenProfile } from './publicProfile';
import type { TopNetwork } from './topNetworks';

export function StatCards({ profile: { stats, showWatchTime } }: { profile: ScreenProfile }) {
  const { t } = useTranslation();
  const cards = [
    ['movies', 'film-outline', stats.moviesWatched?.toLocaleString() ?? NO_FIGURE],
    ['episodes', 'tv-outline', stats.episodesWatched?.toLocaleString() ?? NO_FIGURE],
    [
      'watchTime',
      'time-outline',
      showWatchTime ? stats.watchTimeLabel : t('publicProfile.stats.hidden'),
    ],
  ] as const;
  return (
    <View style={styles.stats}>
      {cards.map(([name, icon, value]) => (
        <Card key={name} accessible style={styles.stat}>
          <Icon name={icon} size={18} color="primary" />
          <Text latin variant="section" numberOfLines={1}>
            {value}
          </Text>
          <Text variant="caption" color="gray">
            {t(`publicProfile.stats.${name}`)}
          </Text>
        </Card>
      ))}
    </View>
  );
}

export function TopNetworks({ networks }: { networks: TopNetwork[] }) {
  const { t } = useTranslation();
  return (
    <Card style={styles.card}>
      <Text variant="section" heading={2}>
        {t('publicProfile.topNetworks')}
      </Text>
      {networks.map((network) => (
        <View key={network.name} accessible style={styles.row}>
          <NetworkLogo network={network} />
          <Text weight="600" numberOfLines={1} style={styles.shrink}>
            {network.name}
          </Text>
          <Text color="gray">{`(${(network.movieCount + network.showCount).toLocaleString()})`}</Text>
        </View>
      ))}
    </Card>
  );
}

/** Only what is known: a loaded profile has no counts of common titles. */
function getCompatBulletLines(t: Translate, compatibility: Compatibility): string[] {
  const {
    moviesInCommon: movies,
    showsInCommon: shows,
    sharedGenres,
    avgRatingDiff: diff,
  } = compatibility;
  return [
    movies !== undefined &&
      t('publicProfile.compat.moviesInCommon', { count: movies.toLocaleString() }),
    shows !== undefined &&
      t('publicProfile.compat.showsInCommon', { count: shows.toLocaleString() }),
    !!sharedGenres?.length &&
      t('publicProfile.compat.sharedGenres', { genres: sharedGenres.join(' & ') }),
    diff !== undefined && t('publicProfile.compat.avgRatingDiff', { diff }),
  ].filter((line) => line !== false);
}

export function CompatibilityCard({ compatibility }: { compatibility: Compatibility }) {
  const { t } = useTranslation();
  const lines = getCompatBulletLines(t, compatibility);
  return (
    <Card divided>
      <View style={[styles.row, styles.padded]}>
        <View style={styles.fill}>
          <Text variant="section" heading={2}>
            {t('publicProfile.compat.title')}
          </Text>
          {/* The label begins with the same figure. */}
          <Text aria-hidden latin variant="title" size={32} color="primary">
            {compatibility.percent}%
          </Text>
          <Text latin color="gray">
            {compatibility.label}
          </Text>
        </View>
        <CompatRing percent={compatibility.percent} />
      </View>
      {lines.length > 0 && (
        <View style={[styles.card, styles.padded]}>
          {lines.map((line) => (
            <View key={line} style={styles.row}>
              <Icon name="checkmark" size={16} color="primary" />
              <Text style={styles.fill}>{line}</Text>
            </View>
          ))}
        </View>
      )}
    </Card>
  );
}

function CompatRing({ percent, size = 88 }: { percent: number; size?: number }) {
  const { colors } = useTheme();
  const gradient = useId();
  const ring = { size, radius: (size - 8) / 2, width: 8 };
  return (
    <View aria-hidden>
      <Svg width={size} height={size}>
        <Defs>
          <LinearGradient id={gradient} x1="0" y1="0" x2="1" y2="1">
            <Stop offset="0" stopColor={colors.primary} />
            <Stop offset="1" stopColor="#E8A800" />
          </LinearGradient>
        </Defs>
        <RingArc {...ring} color={colors.border} share={1} />
        <RingArc {...ring} round color={`url(#${gradient})`} share={Math.min(1, percent / 100)} />
      </Svg>
      <View style={styles.centre}>
        <Text latin variant="section">{`${percent}%`}</Text>
      </View>
    </View>
  );
}

export function WatchingDna({ dna }: Pick<ScreenProfile, 'dna'>) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  // On a narrow phone the legend needs the room.
  const size = useAppWidth() < 400 ? 84 : 118;
  // Enough for "Animation 10%": the texts at the end move to a line of their own instead.
  const minWidth = useTextWidth(86);
  const slices = dna.genres.map(({ key, pct, color }) => ({ key, color, value: Math.max(1, pct) }));
  return (
    <View>
      <SectionHeader title={t('publicProfile.watchingDna')} />
      <Card style={[styles.row, styles.dna]}>
        <GoalDonutChart
          slices={slices}
          size={size}
          strokeWidth={Math.round(size * 0.15)}
          trackColor={colors.border}
        />
        <View style={[styles.fill, styles.legend, { minWidth }]}>
          {dna.genres.slice(0, 5).map(({ key, label, pct, color }) => (
            <View key={key} accessible style={styles.genre}>
              <View style={[styles.dot, { backgroundColor: color }]} />
              <Text variant="caption" numberOfLines={1} style={styles.fill}>
                {label}
              </Text>
              <Text latin variant="caption" color="gray">{`${pct}%`}</Text>
            </View>
          ))}
        </View>
        <View accessible style={styles.side}>
          <Text variant="caption" size={10.5} color="gray">
            {t('publicProfile.dna.favoriteGenre')}
          </Text>
          <Text weight="800" color={dna.favoriteColor} numberOfLines={1} style={styles.favorite}>
            {dna.favoriteGenre}
          </Text>
          <Text variant="caption" size={10.5} color="gray">
            {t('publicProfile.dna.genresWatched')}
          </Text>
          <Text variant="section">{dna.genresWatched}</Text>
        </View>
      </Card>
    </View>
  );
}

const styles = StyleSheet.create({
  row: { flexDirection: 'row', alignItems: 'center', gap: spacing.sm },
  fill: { flex: 1 },
  shrink: { flexShrink: 1 },
  padded: { padding: spacing.lg },
  card: { gap: 10 },
  stats: { flexDirection: 'row', gap: spacing.sm },
  stat: {
    flex: 1,
    alignItems: 'center',
    gap: 3,
    paddingHorizontal: spacing.xs,
    paddingVertical: spacing.md,
  },
  centre: { ...StyleSheet.absoluteFill, alignItems: 'center', justifyContent: 'center' },
  dna: { flexWrap: 'wrap', gap: spacing.md, padding: spacing.md },
  legend: { gap: 6 },
  genre: { flexDirection: 'row', alignItems: 'center', gap: 5 },
  dot: { width: 8, height: 8, borderRadius: 4 },
  side: { width: 78, gap: 2 },
  favorite: { marginBottom: spacing.sm },
});
