import { clearEpisodeAirOverrideCache } from '@/catalog/airOverrides';
import { getSeasonEpisodes, getTvShowRecord } from '@/catalog/tmdb';
import type { NewRow } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { DAY_MS } from '@/core/values/calendarDay';
import { fetchAllWatchlistTv } from '@/tracking/fetchWatchlist';
import { changeProgress } from '@/tracking/progressWrites';
import { addToLibrary, libraryRow, signInApp } from '@backend/testing/appMember';
import { keys } from '@backend/testing/firstSeason';
import { badRequest, interceptRequests } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { healFinishedRewatchPass } from './healFinishedRewatchPass';
import { prepareContinueRows } from './prepareContinueRows';
import { getRecentlyReleased } from './recentlyReleased';
import { refreshTvWakeRow } from './repairs';

jest.mock('@/catalog/tmdb');

const daysAgo = (days: number) => new Date(Date.now() - days * DAY_MS).toISOString();
const dateAgo = (days: number) => daysAgo(days).slice(0, 10);

let userId: string;

beforeAll(async () => {
  userId = await signInApp();
});

beforeEach(async () => {
  await supabase.from('watchlist').delete().eq('user_id', userId).throwOnError();
});

const add = (row: Partial<NewRow<'watchlist'>>) => addToLibrary(userId, row);

/** A running series of one season whose episodes came out weekly, the last one two days ago. */
function airWeekly(aired: number) {
  const episodes = Array.from({ length: 12 }, (_, index) => ({
    season_number: 1,
    episode_number: index + 1,
    name: `Episode ${index + 1}`,
    air_date: dateAgo(2 + 7 * (aired - index - 1)),
  }));
  jest.mocked(getSeasonEpisodes).mockResolvedValue(episodes);
  jest.mocked(getTvShowRecord).mockResolvedValue({
    id: 1,
    status: 'Returning Series',
    seasons: [{ season_number: 1, episode_count: 12 }],
    last_episode_to_air: episodes[aired - 1],
    next_episode_to_air: episodes[aired],
  });
}

const caughtUp = {
  status: 'completed' as const,
  watched_episodes: keys(4),
  watched_count: 4,
  aired_episodes: 4,
  behind_count: 0,
  last_progress_at: daysAgo(6),
};

test('waking a row finds the new episode', async () => {
  airWeekly(5);
  const refreshed = await refreshTvWakeRow(await add(caughtUp));
  const row = await libraryRow(refreshed.id);
  expect(row).toMatchObject({
    status: 'watching',
    aired_episodes: 5,
    behind_count: 1,
    up_next_episode: 5,
    up_next_episode_name: 'Episode 5',
    next_episode: 6,
    last_aired_episode: 5,
  });
  expect(refreshed).toMatchObject({ status: 'watching', revision: row.revision });
});

test('waking a row keeps the known hour of its next episode', async () => {
  airWeekly(4);
  const date = dateAgo(-5);
  const hour = `${date}T19:00:00+00:00`;
  const next = { next_season: 1, next_episode: 5, next_air_date: date, next_air_stamp: hour };
  const { id } = await refreshTvWakeRow(await add({ ...caughtUp, ...next }));
  expect(await libraryRow(id)).toMatchObject({ ...next, up_next_episode: 5 });
});

test('a repair never writes over progress made since its row was read', async () => {
  airWeekly(5);
  const read = await add(caughtUp);
  const idle = await add({ ...caughtUp, status: 'watching', last_progress_at: daysAgo(50) });
  for (const { id } of [read, idle]) {
    await changeProgress(id, (row) => ({ watched_episodes: [...row.watched_episodes, 'S1E5'] }));
  }

  await refreshTvWakeRow(read);
  await prepareContinueRows([idle], { heal: false });
  expect(await libraryRow(read.id)).toMatchObject({
    watched_episodes: keys(5),
    up_next_episode: null,
  });
  expect(await libraryRow(idle.id)).toMatchObject({
    watched_episodes: keys(5),
    status: 'watching',
  });
});

test.each([
  ['goes on after the episodes that it counts', null, { up_next_episode: 5, behind_count: 1 }],
  ['keeps an up next that it does not lead up to', 7, { up_next_episode: 7, behind_count: 0 }],
])('a row with a bare count %s', async (_case, up_next_episode, woken) => {
  airWeekly(5);
  const upNext = { up_next_season: up_next_episode && 1, up_next_episode };
  const row = await add({ ...caughtUp, watched_episodes: [], ...upNext });
  await refreshTvWakeRow(row);
  expect(await libraryRow(row.id)).toMatchObject(woken);
});

test('changes of progress made at the same time all survive', async () => {
  const { id } = await add({});
  await Promise.all(
    keys(4).map((key) =>
      changeProgress(id, (row) => ({ watched_episodes: [...row.watched_episodes, key] })),
    ),
  );
  expect((await libraryRow(id)).watched_episodes.sort()).toEqual(keys(4));
});

test('preparing Continue parks idle rows and finds missing up nexts', async () => {
  airWeekly(5);
  const idle = await add({ ...caughtUp, status: 'watching', last_progress_at: daysAgo(50) });
  const lacking = await add({ ...caughtUp, status: 'watching', behind_count: 1 });
  const given = [idle, lacking].map((row) => Object.freeze(row));
  expect(await prepareContinueRows(given)).toMatchObject([
    { id: idle.id, status: 'completed', revision: 1 },
    { id: lacking.id, up_next_season: 1, up_next_episode: 5 },
  ]);
  expect(await libraryRow(idle.id)).toMatchObject({ status: 'completed' });
});

test('a film still being rewatched is closed without counting the pass', async () => {
  const film = await add({ media_type: 'movie', status: 'rewatching', rewatch_count: 2 });
  expect(await healFinishedRewatchPass(film)).toMatchObject({ status: 'completed' });
  expect(await libraryRow(film.id)).toMatchObject({ status: 'completed', rewatch_count: 2 });
  expect(await healFinishedRewatchPass(await libraryRow(film.id))).toBeNull();
});

test('an up next that does not exist ends no running rewatch pass', async () => {
  const row = await add({
    ...caughtUp,
    total_episodes: 4,
    up_next_season: 1,
    up_next_episode: 5,
    last_aired_season: 1,
    last_aired_episode: 4,
    rewatch_episodes: keys(2),
  });
  expect(await healFinishedRewatchPass({ ...row, status: 'rewatching' })).toBeNull();
  expect(await healFinishedRewatchPass(row)).toMatchObject({ up_next_episode: null });
});

test('recent releases hold films and series of the last 30 days, repaired from the catalogue', async () => {
  airWeekly(5);
  await add({ media_type: 'movie', title: 'Today', release_date: dateAgo(0) });
  await add({ media_type: 'movie', title: 'Too old', release_date: dateAgo(31) });
  const dated = { last_aired_season: 1, next_season: 1 };
  await add({
    title: 'Stale',
    last_aired_at: daysAgo(9),
    last_aired_episode: 4,
    next_episode: 6,
    ...dated,
  });
  await add({ title: 'Undated' });
  await add({
    title: 'Fine',
    last_aired_at: daysAgo(3),
    last_aired_episode: 4,
    next_episode: 5,
    ...dated,
  });

  const items = await getRecentlyReleased();
  expect(items.map(({ title, dateISO, episodeLabel }) => [title, dateISO, episodeLabel])).toEqual([
    ['Today', dateAgo(0), null],
    ['Stale', dateAgo(2), 'S01E05'],
    ['Undated', dateAgo(2), 'S01E05'],
    ['Fine', dateAgo(3), 'S01E04'],
  ]);
  expect(await getRecentlyReleased({ limit: 1 })).toHaveLength(1);
});

test("no release date is stored while the admins' air dates cannot be read", async () => {
  airWeekly(5);
  const row = await add({ title: 'Undated' });
  clearEpisodeAirOverrideCache();
  expectWarning('[Shows] refreshUpcoming failed for Undated: refused');
  const restore = interceptRequests('GET', '/tmdb_episode_air_overrides', badRequest);
  expect(await getRecentlyReleased()).toEqual([]);
  restore();
  expect(await libraryRow(row.id)).toEqual(row);
});

test('the whole library is read, page by page, and a cut is told', async () => {
  const rows = Array.from({ length: 1001 }, (_, index) => ({
    user_id: userId,
    tmdb_id: 10_000 + index,
    media_type: 'tv' as const,
  }));
  for (let start = 0; start < rows.length; start += 200) {
    await supabase
      .from('watchlist')
      .insert(rows.slice(start, start + 200))
      .throwOnError();
  }
  const fetched = await fetchAllWatchlistTv();
  expect(new Set(fetched.map(({ id }) => id)).size).toBe(1001);
  expect(fetched.cutShort).toBeUndefined();

  expectWarning('[progress] watchlist load failed: refused');
  const restore = interceptRequests('GET', 'offset=1000', badRequest);
  const cut = await fetchAllWatchlistTv();
  expect([cut.length, cut.cutShort]).toEqual([1000, true]);
  restore();
});
