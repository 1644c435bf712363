import { localDatePlusDays } from '@/core/values/calendarDay';
import { finishedRewatchUpdate } from '@/tracking/libraryRow';

import {
  computeAiredStats,
  computeUpNextRemaining,
  releasedProgress,
  statusAfterTvProgress,
} from './statusRules';

const seasons = [
  { season_number: 1, episode_count: 10 },
  { season_number: 2, episode_count: 8 },
];
const at = (season_number: number, episode_number: number) => ({ season_number, episode_number });
const show = (last: object | null, next: object | null, status = 'Returning Series') => ({
  status,
  last_episode_to_air: last,
  next_episode_to_air: next,
});

test.each([
  ['TMDB’s last episode', show(at(2, 3), at(2, 4)), ['S2E1'], 13, 2],
  ['the one before the next when TMDB lags', show(at(2, 3), at(2, 6)), [], 15, 15],
  ['not a next one of another season', show(at(2, 8), at(3, 1)), ['S2E8'], 18, 0],
  ['everything of an ended show', show(at(1, 2), null, 'Ended'), ['S1E1', 'S1E2', 'S1E9'], 18, 9],
  ['unknown', show(null, null), ['S1E1'], null, null],
])('counts as aired: %s', (_case, details, keys, airedTotal, behindCount) => {
  expect(computeAiredStats(details, seasons, keys)).toEqual({ airedTotal, behindCount });
});

test.each([
  [10, 4, 20, 5],
  [null, 4, 20, 15],
  [3, 5, 20, 0],
  [0, 0, 20, null],
])('remaining after the up next: aired %p, watched %i of %i', (aired, watched, total, left) => {
  expect(computeUpNextRemaining(aired, watched, total)).toBe(left);
});

test.each([
  ['released, and not counted yet', -3, {}, 10],
  ['not the only new episode', -3, { last_aired_season: 1, last_aired_episode: 12 }, 12],
  ['behind a later season', -3, { last_aired_season: 2, last_aired_episode: 1 }, 10],
  ['still to come', 3, {}, 9],
])('a caught-up series whose up next is %s', (_case, days, lastAired, aired) => {
  const row = {
    media_type: 'tv' as const,
    aired_episodes: 9,
    watched_count: 9,
    up_next_season: 1,
    up_next_episode: 10,
    next_season: 1,
    next_episode: 10,
    next_air_date: localDatePlusDays(days),
    ...lastAired,
  };
  expect(releasedProgress(row)).toMatchObject({ aired, watched: 9 });
});

test.each([
  ['comes weekly', 2, 1],
  ['came all at once', 1, 8],
])('a series that premieres today and %s, before TMDB counts it', (_case, next, aired) => {
  const row = { total_episodes: 8, up_next_season: 1, up_next_episode: 1 };
  const schedule = { next_season: 1, next_episode: next };
  expect(releasedProgress({ media_type: 'tv', ...row, ...schedule })).toMatchObject({ aired });
});

test.each([
  ['nothing watched', 0, 10, 8, true, 'planned'],
  ['caught up with a running show', 8, 10, 8, true, 'completed'],
  ['caught up, total unknown', 8, 0, 8, true, 'completed'],
  ['an episode beyond the total', 8, 8, 8, true, 'watching'],
  ['all watched, aired unknown', 10, 10, null, false, 'completed'],
  ['episodes left', 7, 10, 8, false, 'watching'],
  ['aired unknown', 7, 10, null, false, 'watching'],
  ['all aired watched, nothing next', 8, 10, 8, false, 'completed'],
])('status: %s', (_case, nextCount, realTotal, airedTotal, hasNextEp, status) => {
  expect(statusAfterTvProgress({ nextCount, realTotal, airedTotal, hasNextEp })).toBe(status);
});

test('a closed rewatch pass is counted up to five', () => {
  const counts = [null, -3, 'x', 4, 7].map((count) => finishedRewatchUpdate(count).rewatch_count);
  expect(counts).toEqual([1, 1, 1, 5, 5]);
});
