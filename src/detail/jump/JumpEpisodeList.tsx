import { FlatList } from 'react-native';

import { isEpisodeWatchable } from '@/tracking/watchableEpisodes';

import { JUMP_ROW_HEIGHT, JumpEpisodeRow } from './JumpEpisodeRow';
import { isWatched, type JumpSeason } from './jumpSelection';

type Props = {
  season: JumpSeason;
  selected: number;
  disabled: boolean;
  onSelect: (episode: number) => void;
};

/** A season's episodes, opened at the chosen one. */
export function JumpEpisodeList({ season, selected, disabled, onSelect }: Props) {
  const episodes = season.episodes ?? [];
  const place = episodes.findIndex((episode) => episode.episode_number === selected);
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
      initialScrollIndex={Math.max(0, place - 2)}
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
