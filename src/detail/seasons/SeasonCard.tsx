import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { twoDigits } from '@/core/values/twoDigits';
import { TitlePoster } from '@/detail/TitlePoster';
import type { Translate } from '@/i18n/textKeys';
import { useTranslation } from '@/i18n/useTranslation';
import type { SeasonProgress } from '@/tracking/upNext';
import { PressableScale } from '@/ui/controls/PressableScale';
import { NO_FIGURE } from '@/ui/formatCompact';
import { VondrelLogo } from '@/ui/pictures/VondrelLogo';
import { ProgressBar } from '@/ui/states/ProgressBar';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { seasonTitle, type SeasonViewProps, seasonYear, watchedShare } from './seasonFacts';
import { SeasonStatusButton } from './SeasonStatusButton';

export const CARD_WIDTH = 148;

function pillText(t: Translate, { status, nextEpisode, total }: SeasonProgress): string {
  if (status === 'not_started') return t('showDetail.seasons.notStarted');
  if (status === 'watching' && nextEpisode) {
    const episode = twoDigits(nextEpisode);
    return t('showDetail.seasons.continueNext', { episode });
  }
  return t('showDetail.seasons.episodes', { count: total });
}

/** One season as a poster, for the strip of cards. */
export function SeasonCard(props: SeasonViewProps) {
  const { season, progress, onPress, onToggleWatched, ...ring } = props;
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const title = seasonTitle(t, season);
  const isCompleted = progress.status === 'completed';
  const watched = ring.disabled ? NO_FIGURE : progress.watched;

  const card = (
    <PressableScale accessibilityRole="button" hitSlop={0} onPress={onPress}>
      <TitlePoster
        uri={posterUrl(season.poster_path, 'w342')}
        width={CARD_WIDTH}
        style={!!season.poster_path && styles.poster}
      >
        <LinearGradient colors={['rgba(0,0,0,0.55)', 'rgba(0,0,0,0)']} style={styles.topShade} />
        <View style={styles.bottomShade} />
        <Text aria-hidden size={19} weight="900" color="#FFFFFF" style={styles.number}>
          {season.season_number}
        </Text>
        <View style={styles.figures}>
          <Text size={17} weight="900" color="#FFFFFF" style={styles.count}>
            {isCompleted ? progress.total : `${watched} / ${progress.total}`}
          </Text>
          <Text size={9} weight="700" color="rgba(255,255,255,0.7)">
            {t('showDetail.seasons.episodesAbbr')}
          </Text>
          {!isCompleted && (
            <ProgressBar
              progress={watchedShare(progress)}
              height={3.5}
              trackColor="rgba(255,255,255,0.25)"
              style={styles.track}
            />
          )}
        </View>
      </TitlePoster>
      <Text weight="800" style={styles.title} numberOfLines={1}>
        {title}
      </Text>
      <View style={styles.meta}>
        <Text size={11.5} weight="400" color="gray">
          {seasonYear(t, season)}
        </Text>
        <VondrelLogo decorative size={12} style={styles.logo} />
      </View>
      <View style={styles.pill}>
        <Text size={10.5} weight="600" color="gray" numberOfLines={1}>
          {ring.disabled
            ? t('showDetail.seasons.episodes', { count: progress.total })
            : pillText(t, progress)}
        </Text>
      </View>
    </PressableScale>
  );
  // The status button overlays the card, because buttons can't be nested.
  return (
    <View style={styles.card}>
      {card}
      <SeasonStatusButton
        variant="card"
        status={progress.status}
        clears={ring.isCaughtUp}
        busy={ring.busy}
        disabled={ring.disabled}
        upcoming={ring.upcoming}
        title={title}
        onPress={() => onToggleWatched?.(season)}
        style={styles.status}
      />
    </View>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: { width: CARD_WIDTH },
    poster: { backgroundColor: '#000000' },
    topShade: { position: 'absolute', top: 0, start: 0, end: 0, height: '38%' },
    bottomShade: {
      position: 'absolute',
      bottom: 0,
      start: 0,
      end: 0,
      height: '45%',
      backgroundColor: 'rgba(0,0,0,0.55)',
    },
    number: {
      position: 'absolute',
      top: 9,
      start: 11,
      textShadowColor: 'rgba(0,0,0,0.6)',
      textShadowOffset: { width: 0, height: 1 },
      textShadowRadius: 3,
    },
    status: { position: 'absolute', top: 9, end: 9 },
    figures: { position: 'absolute', bottom: 9, start: 11, end: 11 },
    count: { alignSelf: 'flex-start' },
    track: { marginTop: 6 },
    title: { marginTop: 9 },
    meta: { flexDirection: 'row', alignItems: 'center', gap: 7, marginTop: 3 },
    logo: { opacity: 0.4 },
    pill: {
      alignSelf: 'flex-start',
      maxWidth: CARD_WIDTH,
      marginTop: 7,
      paddingHorizontal: spacing.sm,
      paddingVertical: spacing.xs,
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: colors.border,
      borderRadius: radius.sm,
      backgroundColor: colors.cardAlt,
    },
  });
