import { clearEpisodeAirOverrideCache } from '@/catalog/airOverrides';
import { getExternalIds, getSeasonEpisodes, getTvShowRecord } from '@/catalog/tmdb';
import { getEpisodeAirInfo } from '@/catalog/tvmaze';
import { DAY_MS } from '@/core/values/calendarDay';
import { canCheckUpNext } from '@/tracking/progress/releaseRules';
import { changeProgress } from '@/tracking/progressWrites';
import { addToLibrary, libraryRow, signInApp } from '@backend/testing/appMember';
import { serviceClient } from '@backend/testing/client';
import { keys } from '@backend/testing/firstSeason';
import { interceptRequests } from '@backend/testing/requests';

import { processShow } from './processShow';

jest.mock('@/catalog/tmdb');
jest.mock('@/catalog/tvmaze');

const dateIn = (days: number) => new Date(Date.now() + days * DAY_MS).toISOString().slice(0, 10);

let userId: string;

beforeAll(async () => {
  userId = await signInApp();
});

beforeEach(() => {
  // Episode 5 of 8 came out yesterday; the next one comes in six days.
  const episodes = Array.from({ length: 8 }, (_, index) => ({
    season_number: 1,
    episode_number: index + 1,
    name: `Episode ${index + 1}`,
    air_date: dateIn(7 * (index - 4) - 1),
  }));
  jest.mocked(getSeasonEpisodes).mockResolvedValue(episodes);
  jest.mocked(getTvShowRecord).mockResolvedValue({
    id: 1,
    status: 'Returning Series',
    name: 'Low Tide',
    original_name: '썰물',
    original_language: 'ko',
    poster_path: '/low-tide.jpg',
    genres: [{ id: 16, name: 'پویانمایی' }],
    seasons: [{ season_number: 1, episode_count: 8 }],
    last_episode_to_air: episodes[4],
    next_episode_to_air: episodes[5],
  });
  jest.mocked(getExternalIds).mockResolvedValue({ imdb_id: 'tt1' });
  jest.mocked(getEpisodeAirInfo).mockResolvedValue(null);
});

const caughtUp = {
  status: 'completed' as const,
  last_progress_at: dateIn(-6),
  show_status: 'Returning Series',
  watched_episodes: keys(4),
  watched_count: 4,
  aired_episodes: 4,
  behind_count: 0,
};

test('an imported row gets a name and a poster, and its specials do not finish it', async () => {
  const row = await addToLibrary(userId, {
    title: '썰물',
    watched_episodes: [...keys(4), 'S0E1'],
    watched_count: 4,
    last_progress_at: dateIn(-6),
  });
  await processShow(row);
  expect(await libraryRow(row.id)).toMatchObject({
    status: 'watching',
    watched_count: 4,
    title: 'Low Tide',
    poster_path: '/low-tide.jpg',
  });
});

test.each([
  ['that was caught up', caughtUp],
  // As an import leaves it.
  ['with a count but no keys', { ...caughtUp, watched_episodes: [] }],
])('a new episode wakes a row %s', async (_case, columns) => {
  const row = await addToLibrary(userId, columns);
  const refreshed = await processShow(row);
  const now = await libraryRow(row.id);
  expect(now).toMatchObject({
    status: 'watching',
    aired_episodes: 5,
    behind_count: 1,
    up_next_episode: 5,
    up_next_episode_name: 'Episode 5',
    next_episode: 6,
    last_aired_episode: 5,
    original_title: '썰물',
    // TMDB names it in Persian, but categories know it by its English name.
    genres: 'Animation',
  });
  expect(refreshed?.patch).toMatchObject({
    status: 'watching',
    revision: now.revision,
    genre_ids: [16],
  });
});

test('a tick made during the catalogue request is kept', async () => {
  const row = await addToLibrary(userId, caughtUp);
  const next_air_stamp = `${dateIn(6)}T19:00:00+00:00`;
  const schedule = { next_season: 1, next_episode: 6, next_air_date: dateIn(6), next_air_stamp };
  const ticks = { watched_episodes: keys(5), watched_count: 5 };
  const tick = { ...ticks, ...schedule, up_next_episode: 6, behind_count: 0 };
  await changeProgress(row.id, () => tick);
  await processShow(row);
  expect(await libraryRow(row.id)).toMatchObject({ ...tick, original_title: '썰물' });
});

test('progress that cannot be read is never recomputed', async () => {
  const counted = await addToLibrary(userId, {
    ...caughtUp,
    watched_episodes: [],
    // The count does not lead up to this episode.
    up_next_season: 1,
    up_next_episode: 7,
  });
  await processShow(counted);
  const { status, watched_count, aired_episodes, up_next_episode } = counted;
  expect(await libraryRow(counted.id)).toMatchObject({
    ...{ status, watched_count, aired_episodes, up_next_episode },
    ...{ original_title: '썰물', next_episode: 6 },
  });
});

test.each([
  ['', 1, null],
  [' after a special that TMDB lists', 0, { season: 1, episode: 5 }],
  [' after a special that TVmaze lists', 1, { season: 2, episode: null }],
])('TVmaze supplies the exact air time of the up next%s', async (_case, season_number, aired) => {
  const details = await getTvShowRecord(1);
  const last_episode_to_air = { ...details.last_episode_to_air, season_number };
  jest.mocked(getTvShowRecord).mockResolvedValue({ ...details, last_episode_to_air });
  const last = aired && { ...aired, name: 'Last', airstamp: null, airdate: dateIn(-1) };
  const airstamp = new Date(Date.now() + 6 * DAY_MS).toISOString();
  const next = { season: 1, episode: 6, name: 'Six', airstamp, airdate: dateIn(6) };
  jest.mocked(getEpisodeAirInfo).mockResolvedValue({ last, next });
  const row = await addToLibrary(userId, {
    ...caughtUp,
    watched_episodes: keys(5),
    watched_count: 5,
  });
  const refreshed = await processShow(row);
  expect(refreshed?.patch).toMatchObject({ up_next_episode: 6, next_air_stamp: airstamp });
});

const tonight = (season_number: number, episode_number: number) => ({
  season_number,
  episode_number,
  air_date: dateIn(0),
});

test.each([
  ['a premiere on the day of the finale', [5, 8], tonight(1, 5), tonight(2, 1), [2, 1]],
  ['the first of two episodes in one night', [8], tonight(1, 7), null, [1, 6]],
] as const)('%s is not offered before its air time', async (_case, counts, last, next, airing) => {
  jest.mocked(getTvShowRecord).mockResolvedValue({
    ...(await getTvShowRecord(1)),
    seasons: counts.map((episode_count, index) => ({ season_number: index + 1, episode_count })),
    last_episode_to_air: last,
    next_episode_to_air: next,
  });
  const [season, episode] = airing;
  const episodes = [tonight(season, episode), tonight(season, episode + 1)];
  jest.mocked(getSeasonEpisodes).mockResolvedValue(episodes);
  const airstamp = new Date(Date.now() + DAY_MS / 8).toISOString();
  const first = { season, episode, name: 'First', airstamp, airdate: dateIn(0) };
  jest.mocked(getEpisodeAirInfo).mockResolvedValue({ last: first, next: null });
  const watched = { watched_episodes: keys(5), watched_count: 5, aired_episodes: 5 };
  const row = await addToLibrary(userId, { ...caughtUp, ...watched });
  await processShow(row);
  const stored = await libraryRow(row.id);
  expect(stored).toMatchObject({ up_next_season: season, up_next_episode: episode });
  expect(canCheckUpNext(stored)).toBe(false);
});

test.each([
  ['in a later season', { season: 2, episode: 5, airdate: dateIn(-1) }],
  ['counted on from an earlier season', { season: 1, episode: 30, airdate: dateIn(-1) }],
  ['in a later season, after midnight', { season: 2, episode: 5, airdate: dateIn(-2) }],
])('no coming episode counts as out because TVmaze has the last one %s', async (_case, aired) => {
  const last = { ...aired, name: 'Five', airstamp: null };
  jest.mocked(getEpisodeAirInfo).mockResolvedValue({ last, next: null });
  const watched = { watched_episodes: keys(5), watched_count: 5, aired_episodes: 5 };
  const row = await addToLibrary(userId, { ...caughtUp, ...watched });
  await processShow(row);
  expect(await libraryRow(row.id)).toMatchObject({
    ...{ status: 'completed', last_aired_season: 1, last_aired_episode: 5 },
  });
});

test("an admin's air date wins over the catalogue's, whatever the member has watched", async () => {
  const override = { season_number: 1, episode_number: 6, air_date: dateIn(9) };
  const airstamp = `${dateIn(9)}T18:30:00.000Z`;
  const { getEpisodeAirInfo: actual } = jest.requireActual('@/catalog/tvmaze');
  jest.mocked(getEpisodeAirInfo).mockImplementation(actual);
  const nextepisode = { season: 1, number: 6, airdate: dateIn(6), airtime: '21:00' };
  const restore = interceptRequests('GET', '/shows', async () =>
    Response.json({ id: 1, _embedded: { nextepisode } }),
  );
  // Some imports count the watched episodes without naming them.
  for (const watched of [3, 5, 0]) {
    const row = await addToLibrary(userId, { ...caughtUp, watched_episodes: keys(watched) });
    const { tmdb_id } = row;
    await serviceClient()
      .from('tmdb_episode_air_overrides')
      .insert({ ...override, tmdb_id, airstamp })
      .throwOnError();
    clearEpisodeAirOverrideCache();
    await processShow(row);
    const { next_episode, next_air_date, next_air_stamp } = await libraryRow(row.id);
    expect([next_episode, next_air_date]).toEqual([6, dateIn(9)]);
    expect(Date.parse(next_air_stamp!)).toBe(Date.parse(airstamp));
  }
  restore();
});
