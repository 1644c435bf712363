import type { DisplayEpisode } from '@/tracking/displaySeasons';

import {
  episodeOnSeasonTap,
  isSeasonComplete,
  type JumpSeason,
  keptEpisode,
} from './jumpSelection';

/** Season 2 as shown: TMDB's episodes 13 to 20 of season 1, the first four of them aired. */
function jumpSeason(watched: number[], more: Partial<JumpSeason> = {}): JumpSeason {
  const episodes = Array.from({ length: 8 }, (_, index) => ({
    season_number: 1,
    episode_number: 13 + index,
    display_season_number: 2,
    display_episode_number: index + 1,
    air_date: index < 4 ? '2024-03-01' : '2999-01-01',
  }));
  return {
    season: { season_number: 2, episode_count: 8, key_season: 1, key_episode_start: 13 },
    episodes: episodes satisfies DisplayEpisode[],
    watched: new Set(watched.map((episode) => `S1E${episode}`)),
    details: { status: 'Returning Series' },
    ...more,
  };
}

const unloaded = { episodes: undefined };
const unaired = { episodes: jumpSeason([]).episodes?.slice(4) };

test.each([
  ['two of four aired ones watched', jumpSeason([13, 14]), 14],
  ['a gap before the last watched one', jumpSeason([15]), 15],
  ['nothing watched', jumpSeason([]), 13],
  ['all aired ones watched', jumpSeason([13, 14, 15, 16]), 16],
  ['nothing aired', jumpSeason([], unaired), 1],
  ['not loaded, watched up to its third', jumpSeason([13, 15], unloaded), 3],
  ['not loaded, nothing watched', jumpSeason([], unloaded), 1],
])('the tab of a season with %s chooses an episode', (_case, season, episode) => {
  expect(episodeOnSeasonTap(season)).toBe(episode);
});

test.each([
  ['an aired one stays', jumpSeason([13, 14]), 16, 16],
  ['one of another numbering gives way to the last watched', jumpSeason([13, 14]), 2, 14],
  ['one that has not aired gives way to the last aired', jumpSeason([]), 18, 16],
  ['a complete season holds on to its last aired', jumpSeason([13, 14, 15, 16]), 13, 16],
  ['while nothing is loaded anything stays', jumpSeason([], unloaded), 5, 5],
  ['where nothing has aired anything stays', jumpSeason([], unaired), 1, 1],
])('the choice: %s', (_case, season, chosen, kept) => {
  expect(keptEpisode(season, chosen)).toBe(kept);
});

test.each([
  ['all aired, more to come', jumpSeason([13, 14, 15, 16]), true],
  ['nothing aired', jumpSeason([], unaired), false],
  ['not loaded, every place watched', jumpSeason([13, 14, 15, 16, 17, 18, 19, 20], unloaded), true],
  ['not loaded, one missing', jumpSeason([13, 14, 15, 16], unloaded), false],
  ['no count', jumpSeason([], { ...unloaded, season: { season_number: 3 } }), false],
])('complete: %s', (_case, season, complete) => {
  expect(isSeasonComplete(season)).toBe(complete);
});
