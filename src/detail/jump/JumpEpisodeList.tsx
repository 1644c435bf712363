import Ionicons from '@expo/vector-icons/Ionicons';
import { FlatList, StyleSheet, Text, View } from 'react-native';

import { airStampLabel } from '@/catalog/englishDateLabels';
import { useI18nLayout } from '@/i18n/useI18nLayout';
import { useTranslation } from '@/i18n/useTranslation';
import type { DisplayEpisode } from '@/tracking/displaySeasons';
import { isEpisodeWatchable } from '@/tracking/progress/watchableEpisodes';
import { PressableScale } from '@/ui/PressableScale';
import { spacing, type ThemePalette } from '@/ui/theme';
import { useTheme } from '@/ui/ThemeProvider';
import { useStyles } from '@/ui/useStyles';

import { isWatched, type JumpSeason, shownNumber } from './jumpSelection';

type Props = {
  season: JumpSeason;
  selected: number;
  disabled: boolean;
  /** Of the room for the list. */
  height: number;
  onSelect: (episode: number) => void;
};

/** A season's episodes, opened at the chosen one. */
export function JumpEpisodeList({ season, selected, disabled, height, onSelect }: Props) {
  const episodes = season.episodes ?? [];
  const place = episodes.findIndex((episode) => episode.episode_number === selected);
  // No further than the list scrolls: it would leave out the rows above and never learn that they show.
  const furthest = Math.floor(episodes.length - height / JUMP_ROW_HEIGHT);
  return (
    <FlatList
      data={episodes}
      extraData={[selected, disabled, season]}
      keyExtractor={(episode) => String(episode.episode_number)}
      getItemLayout={(_episodes, index) => ({
        index,
        length: JUMP_ROW_HEIGHT,
        offset: index * JUMP_ROW_HEIGHT,
      })}
      initialScrollIndex={Math.max(0, Math.min(place - 2, furthest))}
      showsVerticalScrollIndicator={false}
      renderItem={({ item }) => (
        <JumpEpisodeRow
          episode={item}
          hasAired={isEpisodeWatchable(item, season.details)}
          isSelected={item.episode_number === selected}
          isChecked={item.episode_number <= selected || isWatched(season, item)}
          disabled={disabled}
          onPress={() => onSelect(item.episode_number)}
        />
      )}
    />
  );
}

const JUMP_ROW_HEIGHT = 58;

type JumpEpisodeRowProps = {
  episode: DisplayEpisode;
  hasAired: boolean;
  isSelected: boolean;
  /** Watched already, or watched after the jump. */
  isChecked: boolean;
  disabled: boolean;
  onPress: () => void;
};

/** One episode to jump to. */
function JumpEpisodeRow(props: JumpEpisodeRowProps) {
  const { episode, hasAired, isSelected, isChecked, disabled, onPress } = props;
  const { t } = useTranslation();
  const { textAlign } = useI18nLayout();
  const { colors } = useTheme();
  const styles = useStyles(getStyles);
  const number = shownNumber(episode);
  const airLabel = airStampLabel(episode.airstamp, episode.air_date);

  return (
    <PressableScale
      accessibilityRole="button"
      accessibilityState={{ selected: isSelected, disabled: disabled || !hasAired }}
      disabled={disabled || !hasAired}
      hitSlop={0}
      onPress={onPress}
      style={[styles.row, !hasAired && styles.notAired]}
    >
      <Text style={styles.number}>{number}</Text>
      <View style={styles.texts}>
        <Text
          style={[styles.name, { textAlign }, hasAired && isSelected && styles.selected]}
          numberOfLines={1}
        >
          {episode.name || t('showDetail.jumpSheet.episodeFallback', { number })}
        </Text>
        {airLabel !== '' && <Text style={[styles.air, { textAlign }]}>{airLabel}</Text>}
      </View>
      {hasAired ? (
        <View style={[styles.mark, isChecked && styles.checked]}>
          <Ionicons name="checkmark" size={15} color={isChecked ? colors.onPrimary : colors.gray} />
        </View>
      ) : (
        <View
          accessible
          accessibilityLabel={t('showDetail.jumpSheet.notAiredAria')}
          style={[styles.mark, styles.waiting]}
        >
          <Ionicons name="time-outline" size={14} color={colors.gray} />
        </View>
      )}
    </PressableScale>
  );
}

const getStyles = (colors: ThemePalette) =>
  StyleSheet.create({
    row: {
      height: JUMP_ROW_HEIGHT,
      flexDirection: 'row',
      alignItems: 'center',
      gap: spacing.md,
      paddingHorizontal: spacing.lg + spacing.xs,
    },
    notAired: { opacity: 0.55 },
    number: {
      minWidth: 24,
      textAlign: 'center',
      fontSize: 14,
      fontWeight: '800',
      color: colors.gray,
    },
    texts: { flex: 1, gap: 2 },
    name: { fontSize: 14, lineHeight: 19, fontWeight: '700', color: colors.ink },
    selected: { color: colors.primary },
    air: { fontSize: 11.5, lineHeight: 16, color: colors.gray },
    mark: {
      width: 26,
      height: 26,
      alignItems: 'center',
      justifyContent: 'center',
      borderRadius: 13,
      backgroundColor: colors.cardAlt,
    },
    checked: { backgroundColor: colors.primary },
    waiting: { borderWidth: 1, borderColor: colors.border, backgroundColor: 'transparent' },
  });
