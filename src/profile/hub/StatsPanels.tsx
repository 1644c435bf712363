import { useNavigation } from '@react-navigation/native';
import { Fragment } from 'react';
import { StyleSheet, View } from 'react-native';

import {
  formatDuration,
  localizedFormatDuration,
  localizedNumber,
  localizedStreakDays,
  splitDuration,
} from '@/i18n/duration';
import { useTranslation } from '@/i18n/useTranslation';
import { NetworkLogo } from '@/social/profile/NetworkLogo';
import type { TopNetwork } from '@/social/profile/topNetworks';
import { NO_FIGURE } from '@/ui/formatCompact';
import { Icon } from '@/ui/Icon';
import type { IconName } from '@/ui/iconName';
import { Card } from '@/ui/list/Card';
import { SectionHeader } from '@/ui/screen/SectionHeader';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette, withAlpha } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import type { WatchTimeStats } from './profileStats';
import type { HubData } from './useProfileHub';

const LONG_UNITS = [
  { part: 'months', unit: 'mo', caption: 'months' },
  { part: 'days', unit: 'd', caption: 'days' },
] as const;

const SHORT_UNITS = [
  { part: 'hours', unit: 'h', caption: 'hours' },
  { part: 'minutes', unit: 'm', caption: 'mins' },
] as const;

type WatchTimeProps = { stats?: WatchTimeStats; networks?: TopNetwork[] };

export function WatchTimeCard({ stats, networks = [] }: WatchTimeProps) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  return (
    <Card style={styles.card}>
      <SectionHeader
        icon="time-outline"
        title={t('profile.sections.watchTime')}
        style={styles.flush}
      >
        <Text variant="caption" color="gray">
          {t('profile.sections.allTime')}
        </Text>
      </SectionHeader>
      {stats ? (
        <WatchTimeBreakdown
          minutes={stats.totalWatchMinutes}
          monthMinutes={stats.monthWatchMinutes}
        />
      ) : (
        <Text size={34} weight="800">
          {NO_FIGURE}
        </Text>
      )}
      {networks.length > 0 && (
        <View style={styles.networks}>
          {networks.map((network) => (
            <NetworkRow key={network.name} network={network} />
          ))}
        </View>
      )}
    </Card>
  );
}

function WatchTimeBreakdown({ minutes, monthMinutes }: { minutes: number; monthMinutes: number }) {
  const { t, language } = useTranslation();
  const styles = useStyles(getStyles);
  const parts = splitDuration(minutes);
  const units = parts.months || parts.days ? LONG_UNITS : SHORT_UNITS;
  const duration = (value: number) => localizedFormatDuration(t, value, language);
  const gain = `+${duration(monthMinutes)} ${t('profile.stats.thisMonth')}`;
  // Android reads only this, not the texts inside.
  const spoken = [duration(minutes), monthMinutes > 0 && gain].filter(Boolean);
  return (
    <View
      accessible
      role="group"
      aria-label={spoken.join(t('common.listSeparator'))}
      style={styles.breakdown}
    >
      {units.map(({ part, unit, caption }, index) => (
        <Fragment key={part}>
          {index > 0 && <View style={styles.hairline} />}
          <View>
            <View style={styles.figure}>
              <Text size={34} weight="800">
                {parts[part]}
              </Text>
              <Text size={15} weight="700" color="gray">
                {t(`profile.unitShort.${unit}`)}
              </Text>
            </View>
            <Text variant="caption" size={10.5} weight="800" color="primary">
              {t(`profile.stats.${caption}`)}
            </Text>
          </View>
        </Fragment>
      ))}
      <View style={styles.fill} />
      {monthMinutes > 0 && (
        <View style={styles.month}>
          <View style={styles.gain}>
            <Icon name="trending-up" size={14} color="success" />
            <Text size={13} weight="800" color="success" latin>
              {`+${formatDuration(monthMinutes)}`}
            </Text>
          </View>
          <Text variant="caption" size={10.5} color="gray">
            {t('profile.stats.thisMonth')}
          </Text>
        </View>
      )}
    </View>
  );
}

function NetworkRow({ network }: { network: TopNetwork }) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const { name, movieCount, showCount } = network;
  return (
    <View accessible style={styles.network}>
      <NetworkLogo network={network} />
      <Text weight="600" numberOfLines={1} style={styles.fill}>
        {name}
      </Text>
      <Text size={12.5} weight="600" color="gray">
        {t('profile.stats.titles', { count: movieCount + showCount })}
      </Text>
    </View>
  );
}

type Stat = { icon: IconName; value: string | number | undefined; label: string };

export function StatsPanel({ data, goalsCompleted }: { data: HubData; goalsCompleted?: number }) {
  const { t, language } = useTranslation();
  const navigation = useNavigation();
  const styles = useStyles(getStyles);
  const { watchTime, favorites, library, activity } = data;
  const duration = (minutes: number) => localizedFormatDuration(t, minutes, language);
  const advancedView = {
    label: t('profile.sections.advancedView'),
    onPress: () => navigation.navigate('AdvancedStats'),
  };

  return (
    <View>
      <SectionHeader title={t('profile.sections.yourStats')} action={advancedView} />
      <Card style={styles.card}>
        <View style={styles.boxes}>
          <StatBox
            icon="film-outline"
            value={watchTime && localizedNumber(watchTime.moviesWatched, language)}
            label={t('profile.stats.moviesWatched')}
          />
          <StatBox
            icon="fast-food-outline"
            value={watchTime && duration(watchTime.movieMinutes)}
            label={t('profile.stats.movieTime')}
          />
          <StatBox
            icon="tv-outline"
            value={watchTime && localizedNumber(watchTime.totalEpisodesWatched, language)}
            label={t('profile.stats.episodesWatched')}
          />
          <StatBox
            icon="time-outline"
            value={watchTime && duration(watchTime.tvMinutes)}
            label={t('profile.stats.tvTime')}
          />
        </View>
        <View style={styles.minis}>
          <MiniStat
            icon="heart-outline"
            value={favorites && favorites.movies + favorites.shows}
            label={t('profile.stats.favorites')}
          />
          <MiniStat
            icon="bookmark-outline"
            value={library && library.watchlistMovies + library.watchlistShows}
            label={t('profile.stats.watchlist')}
          />
          <MiniStat icon="list-outline" value={library?.lists} label={t('profile.stats.lists')} />
          <MiniStat icon="star-outline" value={library?.ratings} label={t('profile.stats.votes')} />
          <MiniStat
            icon="flame-outline"
            value={activity && localizedStreakDays(t, activity.streakDays, language)}
            label={t('profile.stats.streak')}
          />
          <MiniStat
            icon="checkmark-done-outline"
            value={goalsCompleted}
            label={t('profile.stats.goalsCompleted')}
          />
        </View>
      </Card>
    </View>
  );
}

function StatBox({ icon, value, label }: Stat) {
  const styles = useStyles(getStyles);
  return (
    <View accessible style={styles.box}>
      <Icon name={icon} size={14} color="primary" />
      <Text variant="section" size={18} align="center" numberOfLines={2}>
        {value ?? NO_FIGURE}
      </Text>
      <Text variant="caption" color="gray" align="center" numberOfLines={2}>
        {label}
      </Text>
    </View>
  );
}

function MiniStat({ icon, value, label }: Stat) {
  const styles = useStyles(getStyles);
  return (
    <View accessible style={styles.mini}>
      <Icon name={icon} size={15} color="primary" />
      <Text variant="section" size={15}>
        {value ?? NO_FIGURE}
      </Text>
      <Text variant="caption" size={11} color="gray" align="center">
        {label}
      </Text>
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: { gap: spacing.lg },
    flush: { marginBottom: 0 },
    fill: { flex: 1 },
    breakdown: { flexDirection: 'row', flexWrap: 'wrap', alignItems: 'center', gap: spacing.lg },
    figure: { flexDirection: 'row', alignItems: 'baseline', gap: 3 },
    hairline: { width: 1, height: 40, backgroundColor: colors.border },
    month: {
      alignItems: 'center',
      gap: 2,
      paddingHorizontal: spacing.md,
      paddingVertical: spacing.sm,
      borderRadius: radius.md,
      backgroundColor: withAlpha(colors.success, 0.1),
    },
    gain: { flexDirection: 'row', alignItems: 'center', gap: spacing.xs },
    networks: { marginBottom: -spacing.sm },
    network: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      paddingVertical: spacing.sm,
      borderTopWidth: StyleSheet.hairlineWidth,
      borderColor: colors.border,
    },
    boxes: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
    box: {
      flexBasis: '47%',
      flexGrow: 1,
      alignItems: 'center',
      gap: 3,
      padding: spacing.md,
      borderWidth: 1,
      borderColor: colors.border,
      borderRadius: radius.md,
    },
    minis: { flexDirection: 'row', flexWrap: 'wrap', rowGap: spacing.lg },
    mini: { width: '33.3%', alignItems: 'center', gap: 2 },
  });
