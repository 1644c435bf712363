import { StyleSheet, View } from 'react-native';

import { localizedEpisodeName } from '@/catalog/localizedEpisodeName';
import { useTranslation } from '@/i18n/useTranslation';
import { Card } from '@/ui/list/Card';
import { useBottomInset } from '@/ui/screen/insets';
import { LiveRegion } from '@/ui/states/LiveRegion';
import { Text } from '@/ui/Text';
import { radius, spacing, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { type EpisodeRatingEntry, formatEpisodeRating, tierForRating } from './ratingRules';

/** The most room that the card takes, with a title of two lines. */
export const INSPECTOR_HEIGHT = 100;

/** The selected episode. It floats, or it would be out of sight below a long series. */
export function Inspector({ episode }: { episode: EpisodeRatingEntry | null }) {
  const bottom = useBottomInset();
  return (
    <LiveRegion aria-live="polite" style={[place, { bottom }]}>
      {episode && <EpisodeCard episode={episode} />}
    </LiveRegion>
  );
}

function EpisodeCard({ episode }: { episode: EpisodeRatingEntry }) {
  const { t, language } = useTranslation();
  const styles = useStyles(getStyles);
  const tier = tierForRating(episode.rating);
  return (
    <Card accessible style={styles.card}>
      <View style={[styles.swatch, { backgroundColor: tier.color }]}>
        <Text size={18} weight="800" color={tier.ink}>
          {formatEpisodeRating(episode.rating)}
        </Text>
      </View>
      <View style={styles.texts}>
        <Text variant="caption" color="gray">
          {t('episodeRatings.seasonEpisode', {
            season: episode.seasonNumber,
            episode: episode.episodeNumber,
          })}
        </Text>
        <Text size={15} weight="800" numberOfLines={2}>
          {localizedEpisodeName(episode.title, { language }) ?? t('episodeRatings.untitledEpisode')}
        </Text>
        {tier.key !== 'none' && (
          <Text variant="caption" color="gray">
            {t(`episodeRatings.tiers.${tier.key}`)}
          </Text>
        )}
      </View>
    </Card>
  );
}

const place = { position: 'absolute', start: spacing.lg, end: spacing.lg } as const;

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    card: {
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      padding: spacing.md,
      backgroundColor: colors.cardAlt,
    },
    swatch: {
      width: 56,
      height: 56,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: radius.md,
    },
    texts: { flex: 1, gap: 2 },
  });
