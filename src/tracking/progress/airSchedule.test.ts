import { HOUR_MS, localDatePlusDays } from '@/core/values/calendarDay';
import type { LibraryPatch } from '@/tracking/libraryRow';

import {
  applyAirSchedule,
  findNextUnairedAfterUpNext,
  keepAirInstant,
  keepLastAired,
} from './airSchedule';

const now = new Date(2025, 4, 25, 12);
const inDays = (days: number) => localDatePlusDays(days, now);
const episode = (episode_number: number, air_date: string | null = null) => ({
  season_number: 1,
  episode_number,
  air_date,
  name: `Episode ${episode_number}`,
});

const [past, today, ahead, later] = [inDays(-6), inDays(0), inDays(5), inDays(12)];

test.each([
  [
    'TMDB’s next episode while it is ahead',
    { next: episode(7, ahead), upNext: episode(5, past) },
    [7, ahead],
  ],
  [
    'the next unaired one after a released up next',
    { next: episode(5, past), upNext: episode(5, past), unaired: episode(6, later) },
    [6, later],
  ],
  [
    'the up next when it is dated',
    { next: null, upNext: episode(5, ahead), unaired: episode(6, later) },
    [5, ahead],
  ],
  [
    'an undated up next, at the last airing',
    { last: episode(6, past), next: episode(7, today), upNext: episode(5) },
    [5, past],
  ],
  [
    'an undated up next that has not aired',
    { last: episode(4, past), next: episode(7, today), upNext: null },
    [5, null],
  ],
])('the schedule points to %s', (_case, given, [pointer, date]) => {
  const {
    last = null,
    next,
    upNext,
    unaired = null,
  } = given as Record<string, ReturnType<typeof episode> | null>;
  const patch: LibraryPatch = { up_next_season: 1, up_next_episode: 5 };
  const details = { last_episode_to_air: last, next_episode_to_air: next };
  applyAirSchedule(patch, details, upNext, unaired, now);
  expect(patch).toMatchObject({ next_season: 1, next_episode: pointer, next_air_date: date });
});

test('an up next that is out becomes the last aired episode before TMDB says so', () => {
  const patch: LibraryPatch = {
    up_next_season: 1,
    up_next_episode: 5,
    up_next_episode_name: 'Five',
  };
  const details = { last_episode_to_air: episode(4, past), next_episode_to_air: episode(5, today) };
  applyAirSchedule(patch, details, episode(5, today), null, now);
  expect(patch).toMatchObject({
    last_aired_season: 1,
    last_aired_episode: 5,
    last_aired_episode_name: 'Five',
    last_aired_at: today,
  });
});

test('so does any other that is out, however far back the member is', () => {
  const patch: LibraryPatch = { up_next_season: 1, up_next_episode: 2 };
  const details = { last_episode_to_air: episode(4, past), next_episode_to_air: episode(5, today) };
  applyAirSchedule(patch, details, episode(2, past), episode(6, ahead), now);
  expect(patch).toMatchObject({ next_episode: 6, last_aired_episode: 5, last_aired_at: today });
});

test('an episode of tonight stays the next one until its known hour', () => {
  const patch: LibraryPatch = { up_next_season: 1, up_next_episode: 2 };
  const airstamp = new Date(now.getTime() + 8 * HOUR_MS).toISOString();
  const tonight = { ...episode(5, today), airstamp };
  const details = { last_episode_to_air: episode(4, past), next_episode_to_air: tonight };
  applyAirSchedule(patch, details, episode(2, past), episode(6, ahead), now);
  expect(patch).toMatchObject({ next_episode: 5, next_air_stamp: airstamp, last_aired_episode: 4 });
});

test('the last aired fields stay out when the last episode is known by number only', () => {
  const patch: LibraryPatch = {};
  const details = { last_episode_to_air: episode(3, past), next_episode_to_air: episode(6, ahead) };
  applyAirSchedule(patch, details, null, null, now);
  expect(patch).not.toHaveProperty('last_aired_at');
});

test('an episode that airs today is not unaired', () => {
  const season = [episode(8, later), episode(6, today), episode(7, ahead), episode(5, ahead)];
  expect(findNextUnairedAfterUpNext(season, 1, 5, now)).toEqual(episode(7, ahead));
});

test('the known hour of an American evening is kept when its date has begun in New Zealand', () => {
  const hour = new Date(now.getTime() + 40 * HOUR_MS).toISOString();
  const evening = { next_season: 1, next_episode: 5, next_air_date: today, next_air_stamp: hour };
  const upNext = { up_next_season: 1, up_next_episode: 5 };
  const patch = { ...upNext, next_season: 1, next_episode: 6, next_air_date: inDays(7) };
  keepAirInstant(patch, evening, now);
  expect(patch).toMatchObject(evening);
});

const hourOf = (date: string) => `${date}T18:00:00+00:00`;

test.each([
  ['stays while TMDB counts the episode as aired', null, 5, past, past],
  ['goes when TMDB has withdrawn it', null, 4, past, null],
  ['stays when only TVmaze knew it', hourOf(past), 4, past, past],
  ['goes when TVmaze has withdrawn it', hourOf(past), 4, hourOf(past), null],
])('the past date of an up next %s', (_case, hour, last_aired_episode, last_aired_at, date) => {
  const stored = { next_season: 1, next_episode: 5, next_air_date: past, next_air_stamp: hour };
  const upNext = { up_next_season: 1, up_next_episode: 5, next_air_date: null };
  const patch = { ...upNext, last_aired_season: 1, last_aired_episode, last_aired_at };
  keepAirInstant(patch, stored, now);
  expect(patch.next_air_date).toBe(date);
});

test.each([
  ['keeps its stored hour', { last_aired_episode: 5 }, `${past}T18:00:00+00:00`],
  [
    'gives way to a newer one that TMDB lists but does not count',
    { last_aired_episode: 6 },
    undefined,
  ],
  [
    'replaces one that was postponed',
    { last_aired_episode: 6, next_season: 1, next_episode: 6, next_air_date: ahead },
    past,
  ],
])('the last aired episode of a refresh %s', (_case, stored, lastAiredAt) => {
  const patch: LibraryPatch = { last_aired_season: 1, last_aired_episode: 5, last_aired_at: past };
  const last_aired_at = `${past}T18:00:00+00:00`;
  keepLastAired(patch, { last_aired_season: 1, last_aired_at, ...stored }, now);
  expect(patch.last_aired_at).toBe(lastAiredAt);
});

test('a last aired episode that was postponed is cleared when the refresh names no other', () => {
  const stored = { last_aired_season: 1, last_aired_episode: 5, last_aired_at: past };
  const patch: LibraryPatch = { next_season: 1, next_episode: 5, next_air_date: past };
  keepLastAired(patch, stored, now);
  expect(patch).not.toHaveProperty('last_aired_at');
  patch.next_air_date = ahead;
  keepLastAired(patch, stored, now);
  expect(patch).toMatchObject({ last_aired_episode: null, last_aired_at: null });
});
