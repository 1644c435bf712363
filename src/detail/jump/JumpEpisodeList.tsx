import { FlatList } from 'react-native';

import { isEpisodeWatchable } from '@/tracking/progress/watchableEpisodes';

import { JUMP_ROW_HEIGHT, JumpEpisodeRow } from './JumpEpisodeRow';
import { isWatched, type JumpSeason } from './jumpSelection';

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
