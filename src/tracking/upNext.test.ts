import { episodeKey } from '@/catalog/episodeKeys';

import { findLastWatched, getSeasonProgress, resolveUpNextEpisode } from './upNext';

const seasons = [
  { season_number: 2, episode_count: 5 },
  { season_number: 1, episode_count: 3 },
];
const firstSeason = ['S1E1', 'S1E2', 'S1E3'];
const record = (season: number, episode: number) => ({
  season_number: season,
  episode_number: episode,
  name: `Episode ${episode}`,
  air_date: '2025-01-01',
});
const place = (season: number, episode: number) => ({
  season,
  episode,
  name: null,
  air_date: null,
});
const named = (season: number, episode: number) => ({
  season,
  episode,
  name: `Episode ${episode}`,
  air_date: '2025-01-01',
});

test.each([
  ['an episode that aired unlisted', 3, 5, [...firstSeason, 'S2E1', 'S2E2', 'S2E3'], place(2, 4)],
  ['a gap before it', 3, 4, ['S1E1', 'S1E3', 'S2E3'], place(1, 2)],
  ['the last aired episode, with its name', 1, 2, firstSeason, named(2, 1)],
])('up next is %s', (_case, last, next, keys, upNext) => {
  const details = {
    last_episode_to_air: record(2, last),
    next_episode_to_air: record(2, next),
  };
  expect(resolveUpNextEpisode(seasons, keys, details)).toEqual(upNext);
});

test('with all listed episodes watched the next one to air is up next, once', () => {
  const details = { next_episode_to_air: record(3, 1) };
  const all = [...firstSeason, ...[1, 2, 3, 4, 5].map((episode) => episodeKey(2, episode))];
  expect(resolveUpNextEpisode(seasons, all, details)).toEqual(named(3, 1));
  expect(resolveUpNextEpisode(seasons, [...all, 'S3E1'], details)).toBeNull();
});

test('a special is never up next', () => {
  const details = { last_episode_to_air: record(0, 5), next_episode_to_air: record(0, 7) };
  expect(resolveUpNextEpisode(seasons, firstSeason, details)).toEqual(place(2, 1));
  const all = [...firstSeason, ...[1, 2, 3, 4, 5].map((episode) => episodeKey(2, episode))];
  expect(resolveUpNextEpisode(seasons, all, details)).toBeNull();
});

test('a split season is walked by its stored keys', () => {
  const split = [
    { season_number: 1, episode_count: 12, key_season: 1, key_episode_start: 1 },
    { season_number: 2, episode_count: 12, key_season: 1, key_episode_start: 13 },
  ];
  expect(findLastWatched(split, ['S1E4', 'S1E14'])).toEqual({
    season: 1,
    episode: 14,
    display_season: 2,
    display_episode: 2,
  });
  expect(getSeasonProgress(split[1]!, ['S1E4', 'S1E13', 'S1E14', 'S1E16'])).toEqual({
    total: 12,
    watched: 3,
    status: 'watching',
    nextEpisode: 3,
  });
});
