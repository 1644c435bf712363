import { dateOnlyAirStamp } from '@/catalog/airStamps';
import { HOUR_MS, localToday } from '@/core/values/calendarDay';
import type { LibraryPatch, ProgressRow } from '@/tracking/libraryRow';
import { keys } from '@backend/testing/firstSeason';

import { isStillToAir, withStoredAirInstant } from './airInstant';
import { applyAirSchedule, keepAirInstant } from './airSchedule';
import { canCheckUpNext } from './releaseRules';
import { getWatchableEpisodeKeys } from './watchableEpisodes';

const now = new Date(2025, 4, 20, 10, 17);
const airsAt = new Date(now.getTime() + 3 * HOUR_MS);
const today = localToday(now);

const episode = (number: number, date: string) => ({
  season_number: 1,
  episode_number: number,
  air_date: date,
});
const [fifth, sixth, seventh] = [
  episode(5, '2025-05-13'),
  episode(6, today),
  episode(7, '2025-05-27'),
];
const seasons = [{ season_number: 1, episode_count: 8 }];
const schedule = {
  next_season: 1,
  next_episode: 6,
  next_air_date: today,
  next_air_stamp: airsAt.toISOString(),
};
const row: ProgressRow = {
  media_type: 'tv',
  status: 'watching',
  watched_episodes: keys(5),
  watched_count: 5,
  last_watched_season: 1,
  last_watched_episode: 5,
  up_next_season: 1,
  up_next_episode: 6,
};

describe.each([
  ['as the next one', { last_episode_to_air: fifth, next_episode_to_air: sixth }, 5],
  ['as aired', { last_episode_to_air: sixth, next_episode_to_air: seventh }, 6],
])('an episode that airs in three hours, which TMDB lists %s', (_case, details, aired) => {
  test.each([
    ['comes with the episode', { ...sixth, airstamp: schedule.next_air_stamp }, {}],
    ['is stored in the row', sixth, schedule],
  ])('is not offered before its instant, which %s', (_source, record, stored) => {
    const patch: LibraryPatch = { up_next_season: 1, up_next_episode: 6, aired_episodes: aired };
    applyAirSchedule(patch, details, record, seventh, now);
    keepAirInstant(patch, stored, now);
    expect(patch).toMatchObject(schedule);
    expect(patch.last_aired_episode).not.toBe(6);
    expect(canCheckUpNext({ ...row, ...patch }, now)).toBe(false);
    expect(canCheckUpNext({ ...row, ...patch }, airsAt)).toBe(true);
  });

  test('is left out when all episodes are marked', () => {
    const stamped = withStoredAirInstant(details, schedule);
    expect(getWatchableEpisodeKeys(stamped, seasons, {}, now)).toEqual(keys(5));
    expect(getWatchableEpisodeKeys(stamped, seasons, { 1: [fifth, sixth] }, now)).toEqual(['S1E5']);
    expect(getWatchableEpisodeKeys(stamped, seasons, {}, airsAt)).toEqual(keys(6));
  });
});

test('a stamp guessed from the date holds nothing back', () => {
  expect(isStillToAir({ ...seventh, airstamp: dateOnlyAirStamp(seventh.air_date) }, now)).toBe(
    false,
  );
});
