import { tmdbTrending } from '@/catalog/tmdbLists';
import type { NewRow } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { getEpoch } from '@/core/loading/epochs';
import { setFilmPlanned } from '@/movies/releases/useReleaseActions';
import { logEpisodesWatched } from '@/tracking/watchLog/watchLog';
import { addToLibrary, libraryRow, signInApp } from '@backend/testing/appMember';
import {
  badRequest,
  interceptRequests,
  loseResponses,
  lostConnection,
} from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { mergeFilms } from './filmChanges';
import { fetchHeroStats, loadLibraryPage, type LibraryQuery, sortOptionsOf } from './filmQueries';
import { markFilmWatched } from './filmTick';

let userId: string;
beforeEach(async () => {
  userId = await signInApp();
});

const add = (columns: Partial<NewRow<'watchlist'>> = {}) =>
  addToLibrary(userId, { media_type: 'movie', status: 'planned', ...columns });
const logOf = async (id: string) =>
  (await supabase.from('watch_log').select('watched_at, is_rewatch').eq('watchlist_id', id)).data;
const justNow = { mode: 'just_now' } as const;

test('the list filters by status, text, genre and decade, and the figures count like it', async () => {
  await add({ title: '100% (a, "b") \\', release_date: '1990-01-01', runtime: 90 });
  await add({ title: 'Later', release_date: '2000-01-01', genres: 'Drama, War', runtime: 0 });
  await add({ title: 'M*A*S*H', status: 'completed' });
  await add({ title: 'Only liked', status: null });
  await add({ title: 'خانهٔ شیشه‌ای ۲', status: 'completed' });
  const { data: written } = await supabase.from('watchlist').select().throwOnError();
  const count = async (choice: Partial<LibraryQuery>) => {
    const [sort] = sortOptionsOf('all');
    const found = { query: '', genre: null, decade: null, sort, ...choice };
    const query: LibraryQuery = { segment: 'watchlist', ...found };
    const read = await loadLibraryPage(query, 0);
    // A write is merged into the list by the same rules.
    expect(mergeFilms([], { written }, query, false)).toHaveLength(read.length);
    return read.length;
  };
  const choices: [Partial<LibraryQuery>, number][] = [
    [{}, 2],
    [{ segment: 'watched' }, 2],
    [{ segment: 'all' }, 5],
    [{ query: '%' }, 1],
    [{ segment: 'all', query: '*a*' }, 1],
    [{ segment: 'all', query: 'خانه شيشه اي 2' }, 1],
    [{ query: '(A, "b") \\' }, 1],
    [{ genre: 'War' }, 1],
    [{ decade: 1990 }, 1],
  ];
  for (const [choice, rows] of choices)
    expect([choice, await count(choice)]).toEqual([choice, rows]);
  expect(await fetchHeroStats()).toEqual({ count: 2, minutes: 90 + 114 });
});

test('titles stand in the order of the Persian alphabet, also after a write', async () => {
  const titles = ['آوا', 'ابر', 'پدر', 'ژاله', 'کوه', 'گل', 'وال', 'هوا', 'یار', 'apple', 'Zebra'];
  for (const title of [...titles].sort()) await add({ title });
  const sort = sortOptionsOf('all').find(({ key }) => key === 'az')!;
  const query = { segment: 'all', query: '', genre: null, decade: null, sort } as const;
  const { data: written } = await supabase.from('watchlist').select().throwOnError();
  for (const films of [await loadLibraryPage(query, 0), mergeFilms([], { written }, query, false)])
    expect(films.map(({ title }) => title)).toEqual(titles);
});

test('a tick is logged at the chosen date, and its undo restores row and log', async () => {
  const { id } = await add({ release_date: '2024-03-01' });
  const undo = await markFilmWatched(id, { mode: 'air_dates' });
  expect(await libraryRow(id)).toMatchObject({
    status: 'completed',
    watched_episodes: ['watched'],
  });
  expect(await logOf(id)).toMatchObject([{ watched_at: expect.stringMatching(/^2024-03-01T10/) }]);

  await undo!();
  expect(await libraryRow(id)).toMatchObject({ status: 'planned', watched_episodes: [] });
  expect(await logOf(id)).toEqual([]);
});

test('a tick whose response is lost counts, and is logged once, also when it is repeated', async () => {
  const { id } = await add();
  const restore = loseResponses('PATCH', '/watchlist');
  expect(await markFilmWatched(id, justNow).finally(restore)).toEqual(expect.any(Function));
  expect(await logOf(id)).toHaveLength(1);
  expect(await markFilmWatched(id, justNow)).toBeNull();
  expect(await logOf(id)).toHaveLength(1);
});

test.each([{}, { watched_count: 1 }])(
  'a refused tick fails and logs nothing, also for a film that was seen earlier: %o',
  async (columns) => {
    const { id } = await add(columns);
    const restore = interceptRequests('PATCH', '/watchlist', badRequest);
    await expect(markFilmWatched(id, justNow).finally(restore)).rejects.toBeDefined();
    expect(await logOf(id)).toEqual([]);
  },
);

test('an undo whose request is lost is sent again', async () => {
  const { id } = await add();
  const undo = await markFilmWatched(id, justNow);
  const restore = interceptRequests('PATCH', '/watchlist', () => {
    restore();
    return lostConnection();
  });
  await undo!();
  expect(await libraryRow(id)).toMatchObject({ status: 'planned' });
  expect(await logOf(id)).toEqual([]);
});

test('an undo whose response is lost still takes the watch out of the log', async () => {
  const { id } = await add();
  const undo = await markFilmWatched(id, justNow);
  const restore = loseResponses('PATCH', '/watchlist');
  const epoch = getEpoch('watchlist');
  await undo!().finally(restore);
  expect(getEpoch('watchlist')).toBe(epoch + 1);
  expect(await libraryRow(id)).toMatchObject({ status: 'planned' });
  expect(await logOf(id)).toEqual([]);
});

test('so does one that fails because the connection is gone after it', async () => {
  const { id } = await add();
  const undo = await markFilmWatched(id, justNow);
  const restore = loseResponses('PATCH', '/watchlist', { later: 'fail' });
  await expect(undo!().finally(restore)).rejects.toBeDefined();
  expect(await logOf(id)).toEqual([]);
});

test.each([
  { status: 'planned' },
  { status: 'rewatching' },
  { status: 'rewatching', rewatch_count: 1 },
] as const)('an undo of %o takes back its own watch only', async (columns) => {
  const row = await add(columns);
  for (const isRewatch of [false, true])
    await logEpisodesWatched(row, [{ season: null, episode: null }], { isRewatch });
  const earlier = await logOf(row.id);

  const undo = await markFilmWatched(row.id, justNow);
  expect(await logOf(row.id)).toHaveLength(3);
  await undo!();
  expect(await libraryRow(row.id)).toMatchObject(columns);
  expect(await logOf(row.id)).toEqual(earlier);
});

test('a film of the chart that is added before its name is known gets one, or is not added', async () => {
  const [{ id, title }] = (await tmdbTrending('movie')) as [{ id: number; title: string }];
  const planned = async () => {
    const { data } = await supabase.from('watchlist').select('title').eq('user_id', userId);
    return data;
  };
  expectWarning('[tmdb] proxy gateway responded 400');
  const restore = interceptRequests('POST', '/tmdb-proxy', badRequest);
  await expect(setFilmPlanned({ tmdb_id: id }, true).finally(restore)).rejects.toBeDefined();
  expect(await planned()).toEqual([]);
  expect(await setFilmPlanned({ tmdb_id: id }, true)).toBe('addedToPlan');
  expect(await planned()).toEqual([{ title }]);
});
