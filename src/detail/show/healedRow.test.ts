import { keys } from '@backend/testing/firstSeason';

import { healedRow } from './healedRow';

const season = (episodes: number) => [{ season_number: 1, episode_count: episodes }];

/** A series of which so many of 10 listed episodes have aired. */
function running(aired: number) {
  return {
    id: 1,
    status: 'Returning Series',
    first_air_date: '2024-03-01',
    last_episode_to_air: { season_number: 1, episode_number: aired, air_date: '2024-03-01' },
  };
}

test.each([
  ['a finished row whose show goes on', 'completed', 4, 5, 'watching'],
  ['a planned row without a tick', 'planned', 0, 5, undefined],
  ['a planned row with one', 'planned', 1, 5, 'watching'],
  ['a row that has caught up', 'watching', 5, 5, 'completed'],
  ['a row on hold that has caught up', 'on_hold', 5, 5, undefined],
  ['a running rewatch pass', 'rewatching', 5, 5, undefined],
  ['a finished row with everything seen', 'completed', 5, 5, undefined],
] as const)('the status of %s', (_case, status, watched, aired, healed) => {
  const stored = { status, watched_episodes: keys(watched), watched_count: watched };
  const patch = healedRow(stored, { details: running(aired), seasons: season(10) });
  expect(patch.status).toBe(healed);
  expect(patch).toMatchObject({
    up_next_episode: watched + 1,
    behind_count: aired - watched,
    first_air_year: 2024,
  });
});

test.each([
  ['the same up next keeps its name', 3, 'Salt'],
  ['another one does not take it over', 2, null],
])('%s', (_case, up_next_episode, name) => {
  const upNext = { up_next_season: 1, up_next_episode, up_next_episode_name: 'Salt' };
  const stored = {
    status: 'watching' as const,
    watched_episodes: keys(2),
    watched_count: 2,
    ...upNext,
  };
  const patch = healedRow(stored, { details: running(5), seasons: season(10) });
  expect(patch.up_next_episode_name).toBe(name);
});

test('the next episode to air is the up next of a row that has seen all there is', () => {
  const details = {
    ...running(5),
    next_episode_to_air: { season_number: 2, episode_number: 1, air_date: '2099-01-01' },
  };
  const stored = { status: 'watching' as const, watched_episodes: keys(5), watched_count: 5 };
  expect(healedRow(stored, { details, seasons: season(5) })).toMatchObject({
    status: 'completed',
    up_next_season: 2,
    next_air_date: '2099-01-01',
  });
});
