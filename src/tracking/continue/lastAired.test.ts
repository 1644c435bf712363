import type { ProgressRow } from '@/tracking/libraryRow';

import { buildLastAiredHealPatch, isLastAiredStale, preferEpisode } from './lastAired';

const at = (season: number, episode: number) => ({ season, episode });

test.each([
  ['right before the next', at(5, 3), at(5, 4), false],
  ['two before it', at(5, 2), at(5, 4), true],
  ['the next itself', at(5, 4), at(5, 4), true],
  ['the premiere, a season later', at(1, 1), at(2, 1), true],
  ['a finale', at(2, 10), at(3, 1), false],
  ['unknown', {}, {}, true],
  ['nothing next', at(1, 4), {}, false],
])('a last aired episode is stale: %s', (_case, last, next, stale) => {
  expect(isLastAiredStale(last, next)).toBe(stale);
});

test('prefers the later episode, and the first of two alike', () => {
  const [one, two, again] = [1, 2, 2].map((episode_number) => ({
    air_date: '2025-05-01',
    episode_number,
  }));
  expect(preferEpisode(one!, two!)).toBe(two);
  expect(preferEpisode(two!, again!)).toBe(two);
});

test('an airing that reaches the up next releases it and wakes a fresh row', () => {
  const row: ProgressRow = {
    media_type: 'tv',
    status: 'completed',
    watched_count: 10,
    aired_episodes: 10,
    up_next_season: 1,
    up_next_episode: 11,
    last_progress_at: '2025-05-10T00:00:00Z',
  };
  const now = new Date('2025-05-20T12:00:00Z');
  const aired = (episode: number) => ({
    last_aired_at: '2025-05-19',
    last_aired_season: 1,
    last_aired_episode: episode,
    last_aired_episode_name: null,
  });
  expect(buildLastAiredHealPatch(row, aired(11), now)).toEqual({
    ...aired(11),
    next_air_date: '2025-05-19',
    next_season: 1,
    next_episode: 11,
    next_air_stamp: '2025-05-19T01:00:00.000Z',
    status: 'watching',
  });
  expect(buildLastAiredHealPatch(row, aired(10), now)).toEqual(aired(10));
  // Already on its way to the episode after it.
  const schedule = { next_season: 1, next_episode: 12, next_air_date: '2025-05-26' };
  expect(buildLastAiredHealPatch({ ...row, ...schedule }, aired(11), now)).toEqual({
    ...aired(11),
    status: 'watching',
  });
  // An idle row, which the next load of Home would park again.
  const lastWatched = { last_watched_season: 1, last_watched_episode: 10 };
  const idle = {
    ...row,
    ...lastWatched,
    next_season: 1,
    next_episode: 12,
    last_progress_at: '2025-03-10T00:00:00Z',
  };
  const lastMonth = { ...aired(11), last_aired_at: '2025-04-21' };
  expect(buildLastAiredHealPatch(idle, lastMonth, now)).not.toHaveProperty('status');
});
