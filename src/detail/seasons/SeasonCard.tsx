import Ionicons from '@expo/vector-icons/Ionicons';
import { LinearGradient } from 'expo-linear-gradient';
import { StyleSheet, Text, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import type { Translate } from '@/i18n/textKeys';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import type { SeasonProgress } from '@/tracking/upNext';
import { FrameImage } from '@/ui/FrameImage';
import { PressableScale } from '@/ui/PressableScale';
import { radius, spacing, type ThemePalette } from '@/ui/theme';
import { useStyles } from '@/ui/useStyles';
import { VondrelLogo } from '@/ui/VondrelLogo';

import { seasonTitle, type SeasonViewProps, seasonYear, watchedWidth } from './seasonFacts';
import { SeasonStatusButton } from './SeasonStatusButton';

export const CARD_WIDTH = 148;

function pillText(t: Translate, { status, nextEpisode, total }: SeasonProgress): string {
  if (status === 'not_started') return t('showDetail.seasons.notStarted');
  if (status === 'watching' && nextEpisode) {
    const episode = String(nextEpisode).padStart(2, '0');
    return t('showDetail.seasons.continueNext', { episode });
  }
  return t('showDetail.seasons.episodes', { count: total });
}

/** One season as a poster, for the strip of cards. */
export function SeasonCard(props: SeasonViewProps) {
  const { season, progress, onPress, onToggleWatched, isCaughtUp, busy, upcoming = false } = props;
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const { textAlign } = useI18nLayout();
  const poster = posterUrl(season.poster_path, 'w342');
  const title = seasonTitle(t, season);
  const isCompleted = progress.status === 'completed';

  const card = (
    <PressableScale
      accessibilityRole="button"
      accessibilityLabel={`${title}. ${pillText(t, progress)}`}
      hitSlop={0}
      onPress={onPress}
    >
      <View style={styles.poster}>
        {poster ? (
          <FrameImage source={poster} />
        ) : (
          <View style={styles.noPoster}>
            <Ionicons name="film-outline" size={22} color="#FFFFFF" />
          </View>
        )}
        <LinearGradient colors={['rgba(0,0,0,0.55)', 'rgba(0,0,0,0)']} style={styles.topShade} />
        <View style={styles.bottomShade} />
        <Text style={styles.number}>{season.season_number}</Text>
        <View style={styles.figures}>
          <Text style={styles.count}>
            {isCompleted ? progress.total : `${progress.watched} / ${progress.total}`}
          </Text>
          <Text style={[styles.countLabel, { textAlign }]}>
            {t('showDetail.seasons.episodesAbbr')}
          </Text>
          {!isCompleted && (
            <View style={styles.track}>
              <View style={[styles.fill, { width: watchedWidth(progress) }]} />
            </View>
          )}
        </View>
      </View>
      <Text style={[styles.title, { textAlign }]} numberOfLines={1}>
        {title}
      </Text>
      <View style={styles.meta}>
        <Text style={styles.year}>{seasonYear(t, season)}</Text>
        <VondrelLogo size={12} style={styles.logo} />
      </View>
      <View style={styles.pill}>
        <Text style={styles.pillText} numberOfLines={1}>
          {pillText(t, progress)}
        </Text>
      </View>
    </PressableScale>
  );
  // The button stands over the card, not in it: a button holds no other button.
  return (
    <View style={styles.card}>
      {card}
      <SeasonStatusButton
        variant="card"
        status={progress.status}
        clears={isCaughtUp}
        busy={busy}
        upcoming={upcoming}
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
    poster: {
      width: CARD_WIDTH,
      aspectRatio: 2 / 3,
      overflow: 'hidden',
      borderRadius: radius.md,
      backgroundColor: '#000000',
    },
    noPoster: {
      ...StyleSheet.absoluteFill,
      alignItems: 'center',
      justifyContent: 'center',
      backgroundColor: '#5B4B8A',
    },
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
      fontSize: 19,
      fontWeight: '900',
      color: '#FFFFFF',
      textShadowColor: 'rgba(0,0,0,0.6)',
      textShadowOffset: { width: 0, height: 1 },
      textShadowRadius: 3,
    },
    status: { position: 'absolute', top: 9, end: 9 },
    figures: { position: 'absolute', bottom: 9, start: 11, end: 11 },
    count: { alignSelf: 'flex-start', fontSize: 17, fontWeight: '900', color: '#FFFFFF' },
    countLabel: { fontSize: 9, fontWeight: '700', color: 'rgba(255,255,255,0.7)' },
    track: {
      height: 3.5,
      marginTop: 6,
      overflow: 'hidden',
      borderRadius: radius.pill,
      backgroundColor: 'rgba(255,255,255,0.25)',
    },
    fill: { height: '100%', borderRadius: radius.pill, backgroundColor: colors.primary },
    title: { marginTop: 9, fontSize: 13.5, fontWeight: '800', color: colors.ink },
    meta: { flexDirection: 'row', alignItems: 'center', gap: 7, marginTop: 3 },
    year: { fontSize: 11.5, color: colors.gray },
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
    pillText: { fontSize: 10.5, fontWeight: '600', color: colors.gray },
  });
