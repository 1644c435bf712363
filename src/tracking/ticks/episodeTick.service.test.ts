import { getSeasonEpisodes, getTvShowDetails } from '@/catalog/tmdb';
import { DAY_MS } from '@/core/calendarDay';
import { supabase } from '@/core/supabase';
import type { LibraryRow } from '@/tracking/libraryRow';
import { changeProgress } from '@/tracking/progressWrites';
import { addToLibrary, libraryRow, signInApp } from '@backend/testing/appMember';
import { eventually } from '@backend/testing/eventually';
import { keys } from '@backend/testing/firstSeason';
import { lostConnection, refusal, refuseRequests } from '@backend/testing/requests';

import { markUpNextWatched } from './episodeTick';
import { enrichUpNextAfterTick } from './upNextEnrichment';

jest.mock('@/catalog/tmdb');

const episodes = keys(12).map((_key, index) => ({
  season_number: 1,
  episode_number: index + 1,
  name: `Episode ${index + 1}`,
  air_date: '2024-05-01',
}));

let userId: string;

beforeAll(async () => {
  userId = await signInApp();
  jest.mocked(getSeasonEpisodes).mockResolvedValue(episodes);
  jest.mocked(getTvShowDetails).mockResolvedValue({
    id: 1,
    status: 'Ended',
    seasons: [{ season_number: 1, episode_count: 12 }],
  });
});

const watching = (watched: number) =>
  addToLibrary(userId, {
    watched_episodes: keys(watched),
    watched_count: watched,
    aired_episodes: 12,
    total_episodes: 12,
    up_next_season: 1,
    up_next_episode: watched + 1,
  });

async function logged({ id }: LibraryRow) {
  const request = supabase.from('watch_log').select('season, episode, is_rewatch');
  return (await request.eq('watchlist_id', id).throwOnError()).data;
}

/** Waits for the refresh that a tick leaves running. */
const refreshed = ({ id }: LibraryRow) =>
  eventually(async () => expect((await libraryRow(id)).next_checked_at).not.toBeNull());

test('two quick ticks both count, and the older refresh never lands on the newer tick', async () => {
  const row = await watching(3);
  const first = await markUpNextWatched(row);
  const second = await markUpNextWatched({ ...row, ...first.updated });
  expect([first.ok, second.ok]).toEqual([true, true]);
  await refreshed(row);

  const afterFirst = { ...row, ...first.updated } as LibraryRow;
  await enrichUpNextAfterTick(afterFirst, afterFirst.watched_episodes);
  expect(await libraryRow(row.id)).toMatchObject({
    watched_episodes: keys(5),
    watched_count: 5,
    up_next_episode: 6,
    up_next_episode_name: 'Episode 6',
    behind_count: 7,
    last_watched_episode: 5,
  });
  await eventually(async () => expect(await logged(row)).toHaveLength(2));
});

test.each([
  ['no stored up next', {}],
  ['an up next counted on past the end', { up_next_season: 1, up_next_episode: 13 }],
])('with %s, a tick goes on in the next season', async (_case, upNext) => {
  jest.mocked(getTvShowDetails).mockResolvedValueOnce({
    id: 1,
    seasons: [
      { season_number: 1, episode_count: 12 },
      { season_number: 2, episode_count: 8 },
    ],
  });
  const row = await addToLibrary(userId, {
    watched_episodes: keys(12),
    watched_count: 12,
    aired_episodes: 20,
    total_episodes: 20,
    ...upNext,
  });
  expect(await markUpNextWatched(row)).toMatchObject({
    ok: true,
    updated: { last_watched_season: 2, last_watched_episode: 1 },
  });
});

test('a tick from an old row adds its episode to what other devices ticked', async () => {
  const row = await watching(3);
  await changeProgress(row.id, (stored) => ({
    watched_episodes: [...stored.watched_episodes, 'S1E5', 'S1E6'],
  }));
  expect(await markUpNextWatched(row)).toMatchObject({ ok: true, updated: { up_next_episode: 7 } });

  // The same tick once more, from a screen that has seen none of this.
  expect(await markUpNextWatched(row)).toMatchObject({ ok: true, updated: { up_next_episode: 7 } });
  expect((await libraryRow(row.id)).watched_episodes.sort()).toEqual(keys(6));
  await refreshed(row);
  expect(await logged(row)).toEqual([{ season: 1, episode: 4, is_rewatch: false }]);
});

test.each([
  ['a refused write', 'PATCH', refusal],
  ['a failed read', 'GET', refusal],
  ['a lost connection', 'PATCH', lostConnection],
])('%s changes nothing and says so', async (_case, method, answer) => {
  const row = await watching(3);
  const warn = jest.spyOn(console, 'warn').mockImplementation();
  const restore = refuseRequests(method, '/watchlist', answer);
  expect(await markUpNextWatched(row)).toEqual({ ok: false });
  restore();
  expect(warn).toHaveBeenCalledWith('[progress] up-next bump failed:', expect.any(String));
  warn.mockRestore();
  expect(await libraryRow(row.id)).toEqual(row);
  expect(await logged(row)).toEqual([]);
});

test('an episode still to air is refused, except in a rewatch pass', async () => {
  const ahead = new Date(Date.now() + 3 * DAY_MS).toISOString().slice(0, 10);
  const row = await addToLibrary(userId, {
    watched_episodes: keys(4),
    watched_count: 4,
    aired_episodes: 4,
    behind_count: 0,
    up_next_season: 1,
    up_next_episode: 5,
    next_season: 1,
    next_episode: 5,
    next_air_date: ahead,
    last_watched_season: 1,
    last_watched_episode: 4,
  });
  const error = "That episode hasn't aired yet.";
  expect(await markUpNextWatched(row)).toEqual({ ok: false, error });
  expect(await libraryRow(row.id)).toEqual(row);

  const { data: pass } = await supabase
    .from('watchlist')
    .update({ status: 'rewatching' })
    .eq('id', row.id)
    .select()
    .single();
  expect(await markUpNextWatched(pass!)).toMatchObject({ ok: true });
  expect(await libraryRow(row.id)).toMatchObject({ rewatch_episodes: ['S1E5'], watched_count: 4 });
});

test('a late tick does not open a rewatch pass that another device has closed', async () => {
  const film = await addToLibrary(userId, { media_type: 'movie', status: 'rewatching' });
  expect(await markUpNextWatched(film)).toMatchObject({ ok: true, updated: { rewatch_count: 1 } });
  expect(await markUpNextWatched(film)).toEqual({ ok: false });
  expect(await libraryRow(film.id)).toMatchObject({ status: 'completed', rewatch_count: 1 });
  await eventually(async () =>
    expect(await logged(film)).toEqual([{ season: null, episode: null, is_rewatch: true }]),
  );
});
