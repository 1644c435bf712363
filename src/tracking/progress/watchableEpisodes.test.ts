import { localDatePlusDays } from '@/core/values/calendarDay';

import {
  buildSyntheticSeasonEpisodes,
  getWatchableEpisodeKeys,
  isEpisodeWatchable,
  isSeasonFullyUpcoming,
} from './watchableEpisodes';

const now = new Date(2025, 4, 25, 12);
const inDays = (days: number) => localDatePlusDays(days, now);
const inHours = (hours: number) => new Date(now.getTime() + hours * 3_600_000).toISOString();
const episode = (number: number, more = {}) => ({
  season_number: 1,
  episode_number: number,
  ...more,
});
const running = {
  last_episode_to_air: episode(3),
  next_episode_to_air: episode(5, { air_date: inDays(9) }),
};

test.each([
  ['dated tomorrow', episode(9, { air_date: inDays(1) }), running, true],
  ['dated the day after', episode(9, { air_date: inDays(2) }), running, false],
  [
    'dated today, its instant still ahead',
    episode(9, { air_date: inDays(0), airstamp: inHours(2) }),
    running,
    false,
  ],
  ['of an ended show', episode(9, { air_date: inDays(90) }), { status: 'Ended' }, true],
  ['undated, up to the last aired one', episode(3), running, true],
  ['undated, after it', episode(4), running, false],
  ['undated, of an unknown show', episode(1), null, false],
])('an episode %s', (_case, given, details, watchable) => {
  expect(isEpisodeWatchable(given, details, now)).toBe(watchable);
});

test.each([
  ['up to the last aired one', running, ['S1E1', 'S1E2', 'S1E3']],
  [
    'and the next one when it is due',
    { ...running, next_episode_to_air: episode(5, { air_date: inDays(1) }) },
    ['S1E1', 'S1E2', 'S1E3', 'S1E5'],
  ],
  [
    'before the next one when nothing else is known',
    { next_episode_to_air: episode(3) },
    ['S1E1', 'S1E2'],
  ],
  [
    'except one that was put off',
    { ...running, next_episode_to_air: episode(2, { airstamp: inHours(200) }) },
    ['S1E1', 'S1E3'],
  ],
  ['none without any fact', {}, []],
])('episodes to mark as watched: %s', (_case, details, keys) => {
  const seasons = [
    { season_number: 0, episode_count: 2 },
    { season_number: 1, episode_count: 6 },
  ];
  expect(getWatchableEpisodeKeys(details, seasons, {}, now)).toEqual(keys);
});

test('a loaded season is judged by its episodes', () => {
  const loaded = [episode(1, { air_date: inDays(-3) }), episode(2, { air_date: inDays(4) })];
  const season = { season_number: 1, episode_count: 2, air_date: inDays(4) };
  expect(getWatchableEpisodeKeys(running, [season], { 1: loaded }, now)).toEqual(['S1E1']);
  const part = { season_number: 2, key_season: 1, episode_count: 2 };
  expect(getWatchableEpisodeKeys(running, [part], { 2: loaded }, now)).toEqual(['S1E1']);
  expect(isSeasonFullyUpcoming(season, running, loaded, now)).toBe(false);
  expect(isSeasonFullyUpcoming(season, running, null, now)).toBe(true);
});

test('a season without episode records gets stand-ins', () => {
  expect(buildSyntheticSeasonEpisodes(2, '2')).toEqual([
    { season_number: 2, episode_number: 1, name: 'Episode 1', air_date: null },
    { season_number: 2, episode_number: 2, name: 'Episode 2', air_date: null },
  ]);
});
