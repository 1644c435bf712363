import { getCachedTvRecord, getSeasonEpisodes, getTvShowRecord } from '@/catalog/tmdb';
import { enrichEpisodesWithAirStamps } from '@/catalog/tvmaze';
import { supabase } from '@/core/backend/supabase';
import { DAY_MS, HOUR_MS, localToday } from '@/core/values/calendarDay';
import type { LibraryPatch, LibraryRow } from '@/tracking/libraryRow';
import { canCheckUpNext } from '@/tracking/progress/releaseRules';
import { changeProgress } from '@/tracking/progressWrites';
import { addToLibrary, libraryRow, signInApp } from '@backend/testing/appMember';
import { eventually } from '@backend/testing/eventually';
import { keys } from '@backend/testing/firstSeason';
import {
  loseResponses,
  lostConnection,
  badRequest,
  interceptRequests,
} from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { markUpNextWatched } from './episodeTick';
import { enrichUpNextAfterTick } from './upNextEnrichment';

jest.mock('@/catalog/tmdb');
jest.mock('@/catalog/tvmaze');

const episodes = keys(12).map((_key, index) => ({
  season_number: 1,
  episode_number: index + 1,
  name: `Episode ${index + 1}`,
  air_date: '2024-05-01',
}));

let userId: string;

beforeAll(async () => {
  userId = await signInApp();
});
beforeEach(() => {
  jest.mocked(getCachedTvRecord).mockReturnValue(null);
  jest.mocked(enrichEpisodesWithAirStamps).mockImplementation(async (_id, list) => list ?? []);
  jest.mocked(getSeasonEpisodes).mockResolvedValue(episodes);
  jest.mocked(getTvShowRecord).mockResolvedValue({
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
  eventually(async () => expect((await libraryRow(id)).show_status).not.toBeNull());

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
  jest.mocked(getTvShowRecord).mockResolvedValueOnce({
    id: 1,
    status: 'Ended',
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

test.each([
  // Not read since the app was started.
  ['the first episode of the next one', false, 6, [2, 1], 'S2E1'],
  ['that of a card that still has its old number', true, 6, [3, 1], 'S2E1'],
  ['the last one of such a card', true, 5, [2, 6], 'S1E12'],
] as const)('after TMDB has merged two seasons, %s counts', async (...[, ...values]) => {
  const [isCached, inSecond, [up_next_season, up_next_episode], ticked] = values;
  const merged = {
    id: 1,
    seasons: [
      { season_number: 1, episode_count: 12, air_date: '2024-01-01' },
      { season_number: 2, episode_count: 1, air_date: '2025-01-01' },
    ],
  };
  jest.mocked(getTvShowRecord).mockResolvedValue(merged);
  jest.mocked(getCachedTvRecord).mockReturnValue(merged);
  if (!isCached) jest.mocked(getCachedTvRecord).mockReturnValueOnce(null);
  const second = keys(inSecond).map((key) => key.replace('S1', 'S2'));
  const row = await addToLibrary(userId, {
    watched_episodes: [...keys(6), ...second],
    watched_count: 6 + inSecond,
    aired_episodes: 13,
    up_next_season,
    up_next_episode,
    up_next_episode_name: 'Premiere',
    last_progress_at: '2024-06-01',
  });
  await markUpNextWatched(row);
  expect((await libraryRow(row.id)).watched_episodes).toEqual([...keys(6 + inSecond), ticked]);
});

const IN_OLD_NUMBERS = [...keys(6), ...keys(6).map((key) => key.replace('S1', 'S2'))];

test.each<[string, LibraryPatch]>([
  ['the last tick', { watched_episodes: IN_OLD_NUMBERS.slice(0, 11) }],
  ['a rewatch pass', { status: 'rewatching', rewatch_episodes: IN_OLD_NUMBERS.slice(0, 11) }],
])('after TMDB has merged two seasons, %s finishes the series', async (_case, columns) => {
  const seasons = [{ season_number: 1, episode_count: 12, air_date: '2024-01-01' }];
  jest.mocked(getTvShowRecord).mockResolvedValue({ id: 1, status: 'Ended', seasons });
  const row = await addToLibrary(userId, {
    watched_episodes: IN_OLD_NUMBERS,
    up_next_season: 2,
    up_next_episode: 6,
    up_next_episode_name: 'Finale',
    ...columns,
  });
  const { enriched } = await markUpNextWatched(row);
  await enriched;
  expect(await libraryRow(row.id)).toMatchObject({ status: 'completed', up_next_episode: null });
});

test('after TMDB has merged seasons, a tick fails without the catalogue instead of being lost', async () => {
  jest.mocked(getTvShowRecord).mockRejectedValue(new Error('unreachable'));
  const row = await addToLibrary(userId, {
    watched_episodes: ['S1E1', 'S2E1'],
    watched_count: 2,
    aired_episodes: 3,
    up_next_season: 2,
    up_next_episode: 1,
    up_next_episode_name: 'Premiere',
  });
  await expect(markUpNextWatched(row)).rejects.toThrow('catalogue');
  expect(await libraryRow(row.id)).toEqual(row);
});

test('a tick of an episode that was skipped does not wait for the catalogue', async () => {
  jest.mocked(getTvShowRecord).mockReturnValue(new Promise(() => {}));
  const row = await addToLibrary(userId, {
    watched_episodes: ['S1E1', 'S2E1'],
    watched_count: 2,
    aired_episodes: 13,
    up_next_season: 1,
    up_next_episode: 2,
    up_next_episode_name: 'Skipped',
  });
  expect(await markUpNextWatched(row)).toMatchObject({
    ok: true,
    ticked: { season: 1, episode: 2 },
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
  ['a refused write', 'PATCH', badRequest],
  ['a failed read', 'GET', badRequest],
  ['a lost connection', 'PATCH', lostConnection],
])('%s changes nothing and says so', async (_case, method, answer) => {
  const row = await watching(3);
  expectWarning('[progress] up-next bump failed');
  const restore = interceptRequests(method, '/watchlist', answer);
  expect(await markUpNextWatched(row)).toEqual({ ok: false });
  restore();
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
  expect(await libraryRow(row.id)).toMatchObject({ rewatch_episodes: ['S1E1'], watched_count: 4 });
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

const inPass = (rewatched: number) =>
  addToLibrary(userId, {
    status: 'rewatching',
    watched_episodes: keys(3),
    watched_count: 3,
    rewatch_episodes: keys(rewatched),
    up_next_season: 1,
    up_next_episode: 1,
  });

test('a rewatch pass goes on from the card and logs each episode once', async () => {
  const row = await inPass(1);
  await (
    await markUpNextWatched(row)
  ).enriched;
  // Once more from a card that still shows the same episode.
  await (
    await markUpNextWatched(row)
  ).enriched;
  const next = await libraryRow(row.id);
  expect(next).toMatchObject({
    rewatch_episodes: keys(2),
    up_next_episode: 3,
    up_next_episode_name: 'Episode 3',
  });
  expect(await markUpNextWatched(next)).toMatchObject({ updated: { rewatch_count: 1 } });
  expect((await logged(row)).map(({ episode }) => episode).sort()).toEqual([2, 3]);
  // The series goes on with the first episode that was never watched.
  expect(await libraryRow(row.id)).toMatchObject({ status: 'watching', up_next_episode: 4 });
});

test('an episode that a rewatch pass adds is watched for the first time', async () => {
  const row = await inPass(3);
  await (
    await markUpNextWatched({ ...row, up_next_episode: 4 })
  ).enriched;
  expect(await libraryRow(row.id)).toMatchObject({ watched_episodes: keys(4), watched_count: 4 });
  expect(await logged(row)).toEqual([{ season: 1, episode: 4, is_rewatch: false }]);
});

describe.each([
  ['is read back', true, false],
  ['cannot be read back and is ticked again', false, true],
  ['cannot be read back and is left alone', false, false],
])('a tick whose response is lost and that %s', (_case, isReadable, isRepeated) => {
  const film = () => addToLibrary(userId, { media_type: 'movie', total_episodes: 1 });
  test.each([
    ['an episode', () => watching(3), 4, { watched_episodes: keys(4), up_next_episode: 5 }],
    ['a rewatch', () => inPass(1), 2, { rewatch_episodes: keys(2) }],
    ['the end of a pass', () => inPass(2), 3, { rewatch_episodes: [], rewatch_count: 1 }],
    ['a film', film, null, { status: 'completed', watched_count: 1 }],
    ['a count alone', () => addToLibrary(userId, {}), null, { watched_count: 1 }],
  ])('is stored and logged once: %s', async (_kind, add, episode, stored) => {
    const row = await add();
    if (!isReadable) expectWarning('bump failed');
    const path = `/watchlist?id=eq.${row.id}`;
    const restore = loseResponses('PATCH', path, { later: isReadable ? 'succeed' : 'fail' });
    const tick = await markUpNextWatched(row);
    restore();
    expect(tick.ok).toBe(isReadable);
    await tick.enriched;
    if (isRepeated) await (await markUpNextWatched(row)).enriched;
    expect(await libraryRow(row.id)).toMatchObject(stored);
    expect(await logged(row)).toMatchObject([{ episode }]);
  });
});

const twoSeasons = [
  { season_number: 1, episode_count: 12 },
  { season_number: 2, episode_count: 8 },
];

test.each([
  ['the episode that the card shows, not an earlier gap', ['S1E1', 'S1E4'], {}, 'S1E5'],
  ['nothing when the next season has not begun', ['S1E1', 'S1E12'], {}, undefined],
  [
    'nothing when the stored up next has not aired either',
    ['S1E1', 'S1E12'],
    { up_next_season: 2, up_next_episode: 1 },
    undefined,
  ],
])('without a known up next a tick stores %s', async (_case, watched, upNext, added) => {
  jest.mocked(getCachedTvRecord).mockReturnValue({
    id: 1,
    seasons: twoSeasons,
    last_episode_to_air: { season_number: 1, episode_number: 12, air_date: '2024-05-01' },
  });
  // The cached details must do.
  jest.mocked(getTvShowRecord).mockReturnValue(new Promise(() => {}));
  const row = await addToLibrary(userId, {
    watched_episodes: watched,
    watched_count: 2,
    aired_episodes: 12,
    ...upNext,
  });
  expect((await markUpNextWatched(row)).ok).toBe(Boolean(added));
  expect((await libraryRow(row.id)).watched_episodes[2]).toBe(added);
});

test('the stored up next is ticked when the catalogue dates no episode', async () => {
  jest.mocked(getCachedTvRecord).mockReturnValue({ id: 1, seasons: twoSeasons });
  expect(await markUpNextWatched(await watching(3))).toMatchObject({ ok: true });
});

test.each([
  ['that fits its up next gets its keys', 2, { watched_episodes: keys(4), watched_count: 4 }],
  ['that does not fit counts on', 7, { watched_episodes: [], watched_count: 9 }],
])('a count without keys %s', async (_case, count, stored) => {
  const row = await addToLibrary(userId, {
    watched_count: count,
    aired_episodes: 12,
    total_episodes: 12,
    up_next_season: 1,
    up_next_episode: 3,
  });
  // The second tick repeats the first.
  for (const shown of [row, row, undefined]) {
    await (
      await markUpNextWatched(shown ?? (await libraryRow(row.id)))
    ).enriched;
  }
  expect(await libraryRow(row.id)).toMatchObject({ ...stored, up_next_episode: 5 });
});

test('an episode that airs later today cannot be ticked right after the one before it', async () => {
  const sixth = { ...episodes[5]!, air_date: localToday() };
  const airstamp = new Date(Date.now() + 3 * HOUR_MS).toISOString();
  const details = {
    id: 1,
    seasons: [{ season_number: 1, episode_count: 12 }],
    last_episode_to_air: episodes[4],
    next_episode_to_air: sixth,
  };
  jest.mocked(getCachedTvRecord).mockReturnValue(details);
  jest.mocked(getTvShowRecord).mockResolvedValue(details);
  jest.mocked(getSeasonEpisodes).mockResolvedValue([sixth]);
  jest.mocked(enrichEpisodesWithAirStamps).mockResolvedValue([{ ...sixth, airstamp }]);
  const row = await watching(4);
  const { updated, enriched } = await markUpNextWatched(row);
  expect((await markUpNextWatched({ ...row, ...updated })).ok).toBe(false);
  await enriched;
  const stored = await libraryRow(row.id);
  expect(stored).toMatchObject({ watched_count: 5, up_next_episode: 6, last_aired_episode: 5 });
  expect(canCheckUpNext(stored)).toBe(false);
});
