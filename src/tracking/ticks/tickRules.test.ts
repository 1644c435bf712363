import type { LibraryPatch, LibraryRow } from '@/tracking/libraryRow';
import { keys } from '@backend/testing/firstSeason';

import { countOneMore, episodeTick, progressFromDetails, rewatchTick } from './tickRules';

const now = new Date('2025-05-20T10:00:00Z');

/** A row as stored, with nothing known but what is given. */
const stored = (columns: Partial<LibraryRow>) =>
  ({
    watched_episodes: [],
    rewatch_episodes: [],
    aired_episodes: null,
    behind_count: null,
    total_episodes: null,
    ...columns,
  }) as LibraryRow;

const ticked = (episode: number) => ({ season: 1, episode, name: `Episode ${episode}` });
const tick = (row: Partial<LibraryRow>, episode: number) =>
  episodeTick(stored(row), ticked(episode), null, now);

test.each<[string, Partial<LibraryRow>, number, LibraryPatch]>([
  [
    'caught up with the last aired one',
    { watched_episodes: keys(9), aired_episodes: 10, total_episodes: 20, behind_count: 1 },
    10,
    { status: 'completed', watched_count: 10, up_next_episode: null, behind_count: 0 },
  ],
  [
    'more has aired',
    { watched_episodes: keys(9), aired_episodes: 12, total_episodes: 20, behind_count: 3 },
    10,
    { status: 'watching', up_next_episode: 11, up_next_remaining: 1, behind_count: 2 },
  ],
  [
    'nothing known of the series',
    {},
    1,
    { status: 'watching', watched_count: 1, up_next_episode: 2, last_watched_episode: 1 },
  ],
  [
    'the following one was watched before',
    { watched_episodes: ['S1E2', 'S1E3'] },
    1,
    { watched_episodes: ['S1E2', 'S1E3', 'S1E1'], up_next_episode: 4 },
  ],
])('a tick by the stored counts: %s', (_case, row, episode, patch) => {
  expect(tick(row, episode)).toMatchObject(patch);
});

test('an episode that another device ticked counts once and stays where it was', () => {
  const row = { watched_episodes: keys(6), behind_count: 4, aired_episodes: 10 };
  expect(tick(row, 5)).toMatchObject({
    watched_episodes: keys(6),
    behind_count: 4,
    up_next_episode: 7,
    last_watched_episode: 6,
  });
});

test('the last watched episode is the furthest regular one, after a tick and an untick', () => {
  const details = { id: 1, seasons: [{ season_number: 1, episode_count: 12 }] };
  const row = stored({
    watched_episodes: ['S0E3', 'S1E1', 'S1E10'],
    last_watched_season: 1,
    last_watched_episode: 10,
    last_watched_episode_name: 'Episode 10',
  });
  const tenth = { last_watched_episode: 10, last_watched_episode_name: 'Episode 10' };
  expect(tick(row, 2)).toMatchObject(tenth);
  expect(episodeTick(row, ticked(2), details, now)).toMatchObject(tenth);

  const unticked = (left: string[]) => progressFromDetails(row, left, details, now);
  expect(unticked(['S0E3', 'S1E1'])).toMatchObject({
    last_watched_episode: 1,
    last_watched_episode_name: null,
  });
  expect(unticked(['S0E3'])).toMatchObject({ last_watched_season: null, status: 'planned' });
});

test('what is unknown stays out of the patch, so that stored values survive', () => {
  expect(Object.keys(tick({}, 1))).not.toEqual(
    expect.arrayContaining([expect.stringMatching(/aired_episodes|behind_count/)]),
  );
});

test('with the catalogue at hand a tick moves on to the next season and its date', () => {
  const details = {
    id: 1,
    status: 'Returning Series',
    seasons: [
      { season_number: 0, episode_count: 5 },
      { season_number: 1, episode_count: 3 },
    ],
    last_episode_to_air: { season_number: 1, episode_number: 3, air_date: '2025-05-01' },
    next_episode_to_air: {
      season_number: 2,
      episode_number: 1,
      name: 'Return',
      air_date: '2025-06-01',
    },
  };
  const row = stored({ watched_episodes: keys(2), total_episodes: 99 });
  expect(episodeTick(row, ticked(3), details, now)).toMatchObject({
    // Caught up, though TMDB lists an episode beyond its own total.
    status: 'watching',
    total_episodes: 3,
    aired_episodes: 3,
    behind_count: 0,
    up_next_season: 2,
    up_next_episode: 1,
    up_next_episode_name: 'Return',
    next_air_date: '2025-06-01',
    last_aired_episode: 3,
  });
});

test.each<[string, Partial<LibraryRow>, LibraryPatch]>([
  ['under way', { watched_episodes: keys(3), rewatch_episodes: keys(1) }, { status: 'rewatching' }],
  [
    'the last one',
    { watched_episodes: keys(2), rewatch_episodes: keys(1), rewatch_count: 4 },
    { status: 'completed', rewatch_count: 5, rewatch_episodes: [] },
  ],
  ['a bare total', { total_episodes: 2, rewatch_episodes: keys(1) }, { status: 'completed' }],
  ['no total either', { rewatch_episodes: keys(1) }, { rewatch_episodes: keys(2) }],
])('a tick in a rewatch pass: %s', (_case, row, patch) => {
  const written = rewatchTick(stored(row), ticked(2), now);
  expect(written).toMatchObject(patch);
  expect(written).not.toHaveProperty('watched_episodes');
});

test.each([
  ['a film', { watched_count: 0, total_episodes: 1 }, 1, 'completed'],
  ['a film seen before', { watched_count: 1, total_episodes: 1 }, 1, 'completed'],
  ['a series without a total', { watched_count: 4, total_episodes: null }, 5, 'watching'],
  ['the same, stored as 0', { watched_count: 4, total_episodes: 0 }, 5, 'watching'],
])('one more of %s', (_case, row, count, status) => {
  expect(countOneMore(stored(row), now)).toMatchObject({ watched_count: count, status });
});
