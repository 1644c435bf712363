import { memo } from 'react';
import { StyleSheet, View } from 'react-native';

import { useTranslation } from '@/i18n/useTranslation';
import { PressableScale } from '@/ui/controls/PressableScale';
import { SCALE } from '@/ui/motion/motion';
import { Text } from '@/ui/Text';
import { radius, type ThemePalette } from '@/ui/theme/theme';
import { useStyles } from '@/ui/theme/useStyles';

import { type EpisodeRatingEntry, formatEpisodeRating, tierForRating } from './ratingRules';

export const GRID_CELL = { width: 52, height: 36 };

/** What every view takes to mark and change the selected episode. */
export type EpisodeSelection = {
  selectedKey: string | null;
  onSelect: (episode: EpisodeRatingEntry) => void;
};

type Props = Pick<EpisodeSelection, 'onSelect'> & {
  episode: EpisodeRatingEntry;
  isSelected: boolean;
  /** Also shows the episode's number. */
  compact?: boolean;
};

/** An episode's rating on its tier's colour. Memoised: a tap re-renders two cells, not a thousand. */
export const RatingCell = memo(function RatingCell({
  episode,
  isSelected,
  compact,
  onSelect,
}: Props) {
  const { t } = useTranslation();
  const styles = useStyles(getStyles);
  const tier = tierForRating(episode.rating);
  const isRated = tier.key !== 'none';
  const ink = isRated ? tier.ink : 'gray';
  const rating = formatEpisodeRating(episode.rating);
  const position = { season: episode.seasonNumber, episode: episode.episodeNumber };
  const label = isRated
    ? t('episodeRatings.seasonEpisodeRating', { ...position, rating })
    : t('episodeRatings.seasonEpisodeUnrated', position);
  return (
    <PressableScale
      accessibilityRole="button"
      accessibilityState={{ selected: isSelected }}
      scaleTo={SCALE.pressIcon}
      hitSlop={compact ? 0 : 4}
      onPress={() => onSelect(episode)}
      style={[
        styles.cell,
        compact && styles.compact,
        isRated ? { backgroundColor: tier.color } : styles.unrated,
        isSelected && styles.selected,
      ]}
    >
      {/* The abbreviations are a picture of the label, which names the button. Android would drop this view. */}
      <View role="img" aria-label={label} collapsable={false} style={styles.face}>
        {compact && (
          <Text size={10} weight="700" color={ink}>
            {`E${episode.episodeNumber}`}
          </Text>
        )}
        <Text size={14} weight="800" color={ink}>
          {rating}
        </Text>
      </View>
    </PressableScale>
  );
});

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    cell: { ...GRID_CELL, alignItems: 'center', justifyContent: 'center', borderRadius: radius.sm },
    face: { alignItems: 'center' },
    compact: { width: 64, height: 52 },
    unrated: {
      borderWidth: StyleSheet.hairlineWidth,
      borderColor: colors.border,
      backgroundColor: colors.cardAlt,
    },
    selected: { borderWidth: 2, borderColor: colors.ink },
  });
