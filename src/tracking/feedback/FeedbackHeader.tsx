/*
 * Heads the sheet with a thumbnail and four lines of text: the task, the title, a line of detail
 * and a hint. `titleMode` in the target switches both the task and the detail between a whole
 * title and a single episode.
 */
import Ionicons from '@expo/vector-icons/Ionicons';
import { Image } from 'expo-image';
import { StyleSheet, Text, View } from 'react-native';

import { posterUrl } from '@/catalog/images';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import { episodeCode } from '@/tracking/episodeKeys';
import { radius, spacing, type ThemePalette, typography } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

import type { FeedbackTarget } from './useCast';

type Props = {
  target: FeedbackTarget;
  showTitle: string | null | undefined;
  episodeName?: string | null;
  stillPath?: string | null;
  posterPath?: string | null;
};

/** What the full sheet asks about. */
export function FeedbackHeader({ target, showTitle, episodeName, stillPath, posterPath }: Props) {
  const { t } = useTranslation();
  const { textAlign } = useI18nLayout();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const { titleMode, mediaType, seasonNumber, episodeNumber } = target;
  // The episode's still comes first, then the poster, then the film icon below. `??` goes on to
  // the poster only when the first call yields null or undefined.
  const picture = posterUrl(stillPath, 'w300') ?? posterUrl(posterPath, 'w185');
  // Drops whichever part is missing, so that the dot stands only between two that exist: 'S01E02'
  // and 'Pilot' give "S01E02  •  Pilot", while the name alone gives "Pilot". With neither, the
  // line is empty.
  const episode = [episodeCode(seasonNumber, episodeNumber), episodeName].filter(Boolean);
  // Every media type but 'movie' reads as a series. The word is shown only in title mode.
  const kind = t(`episodeFeedback.mediaType.${mediaType === 'movie' ? 'movie' : 'series'}`);

  return (
    <View style={styles.row}>
      <View style={styles.thumbnail}>
        {picture ? (
          <Image source={picture} style={styles.picture} contentFit="cover" />
        ) : (
          <Ionicons name="film-outline" size={28} color={colors.gray} />
        )}
      </View>
      <View style={styles.texts}>
        <Text style={styles.task}>
          {t(`episodeFeedback.header.${titleMode ? 'rateTitle' : 'rateEpisode'}`)}
        </Text>
        <Text style={[styles.title, { textAlign }]} numberOfLines={2}>
          {showTitle}
        </Text>
        <Text style={[styles.meta, { textAlign }]} numberOfLines={2}>
          {titleMode ? kind : episode.join('  •  ')}
        </Text>
        <Text style={styles.hint}>{t('episodeFeedback.header.hint')}</Text>
      </View>
    </View>
  );
}

/**
 * Picture and thumbnail share one size, so a wide still and a tall poster are both cropped to the
 * same box, and the text beside them doesn't shift.
 */
const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    row: { flexDirection: 'row', alignItems: 'center', gap: spacing.lg },
    thumbnail: {
      width: 76,
      height: 104,
      alignItems: 'center',
      justifyContent: 'center',
      overflow: 'hidden',
      borderRadius: radius.sm,
      backgroundColor: colors.cardAlt,
    },
    picture: { width: 76, height: 104 },
    // Clear of the close button in the corner.
    texts: { flex: 1, gap: 3, paddingEnd: 34 },
    task: { ...typography.caption, color: colors.primary, fontWeight: '800', letterSpacing: 0.6 },
    title: { ...typography.section, color: colors.ink, fontSize: 18 },
    meta: { ...typography.body, color: colors.gray },
    hint: { ...typography.body, marginTop: 2, color: colors.ink },
  });
