import { FlatList, StyleSheet, View } from 'react-native';

import { airStampLabel } from '@/catalog/englishDateLabels';
import { localizedEpisodeName } from '@/catalog/localizedEpisodeName';
import { NotAiredMark, WatchedMark } from '@/detail/EpisodeMark';
import { useTranslation } from '@/i18n/useTranslation';
import type { DisplayEpisode } from '@/tracking/displaySeasons';
import { isEpisodeWatchable } from '@/tracking/progress/watchableEpisodes';
import { PressableScale } from '@/ui/controls/PressableScale';
import { Text } from '@/ui/Text';
import { spacing } from '@/ui/theme/theme';

import { isWatched, type JumpSeason, shownNumber } from './jumpSelection';

type Props = {
  season: JumpSeason;
  selected: number;
  disabled: boolean;
  /** The height available to the list. */
  height: number;
  onSelect: (episode: number) => void;
};

/** A season's episodes, opened at the chosen one. */
export function JumpEpisodeList({ season, selected, disabled, height, onSelect }: Props) {
  const episodes = season.episodes ?? [];
  const selectedIndex = episodes.findIndex((episode) => episode.episode_number === selected);
  // An index beyond the scroll range would leave visible rows above it unrendered.
  const maxIndex = Math.floor(episodes.length - height / JUMP_ROW_HEIGHT);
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
      initialScrollIndex={Math.max(0, Math.min(selectedIndex - 2, maxIndex))}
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
  const { t, language } = useTranslation();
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
      <Text size={14} weight="800" color="gray" align="center" style={styles.number}>
        {number}
      </Text>
      <View style={styles.texts}>
        <Text
          size={14}
          weight="700"
          color={hasAired && isSelected ? 'primary' : 'ink'}
          style={styles.name}
          numberOfLines={1}
        >
          {localizedEpisodeName(episode.name, { language }) ||
            t('showDetail.jumpSheet.episodeFallback', { number })}
        </Text>
        {airLabel !== '' && (
          <Text size={11.5} weight="400" color="gray" style={styles.air}>
            {airLabel}
          </Text>
        )}
      </View>
      {hasAired ? (
        <WatchedMark checked={isChecked} />
      ) : (
        <NotAiredMark label={t('showDetail.jumpSheet.notAiredAria')} />
      )}
    </PressableScale>
  );
}

const styles = StyleSheet.create({
  row: {
    height: JUMP_ROW_HEIGHT,
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    paddingHorizontal: spacing.lg + spacing.xs,
  },
  notAired: { opacity: 0.55 },
  number: { minWidth: 24 },
  texts: { flex: 1, gap: 2 },
  name: { lineHeight: 19 },
  air: { lineHeight: 16 },
});
