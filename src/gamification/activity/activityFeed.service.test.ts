import { supabase } from '@/core/backend/supabase';
import { addToLibrary, signInApp } from '@backend/testing/appMember';
import { badRequest, interceptRequests } from '@backend/testing/requests';

import { getActivityFeed, getActivityFeedPage, type KeyedActivity } from './activityFeed';

const day = (n: number) => `2026-03-${String(n).padStart(2, '0')}T10:00:00Z`;

/** A member with one series, added on the 2nd, and one logged episode for each time. */
async function memberWithLog(times: (string | null)[]) {
  const user_id = await signInApp();
  const { id, tmdb_id, media_type } = await addToLibrary(user_id, { created_at: day(2) });
  const title = { user_id, watchlist_id: id, tmdb_id, media_type };
  const rows = times.map((watched_at, n) => ({ ...title, season: 1, episode: n + 1, watched_at }));
  await supabase.from('watch_log').insert(rows).throwOnError();
  return title;
}

async function readPages(userId: string) {
  const pages: KeyedActivity[][] = [];
  let before: string | null = null;
  for (let done = false; !done;) {
    const seenKeys = new Set(pages.flat().map((entry) => entry.key));
    const page = await getActivityFeedPage(userId, { before, seenKeys });
    pages.push(page.entries);
    ({ nextBefore: before, done } = page);
  }
  return pages;
}

const repeat = <Value>(value: Value, count: number) => Array<Value>(count).fill(value);

test.each([
  ['exactly one page', repeat(day(5), 19), [20]],
  ['one entry more', repeat(day(5), 20), [20, 1]],
  ['a series marked at once', [...repeat(day(5), 75), day(1)], [20, 20, 20, 17]],
  ['undated watches', [...repeat(null, 45), ...repeat(day(5), 35)], [20, 20, 20, 20, 1]],
])('paging shows every entry once, newest first: %s', async (_, times, sizes) => {
  const pages = await readPages((await memberWithLog(times)).user_id);
  expect(pages.map((page) => page.length)).toEqual(sizes);
  const entries = pages.flat();
  expect(new Set(entries.map((entry) => entry.key)).size).toBe(times.length + 1);
  const instants = entries.map(({ at }) => (at ? Date.parse(at) : 0));
  expect(instants).toEqual([...instants].sort((a, b) => b - a));
});

test('series marked at once stay apart, the last episode of each first', async () => {
  const { user_id, ...title } = await memberWithLog(repeat(day(5), 5));
  const other = {
    user_id,
    media_type: 'tv',
    tmdb_id: title.tmdb_id - 1,
    watched_at: day(5),
  } as const;
  const rows = [2, 1, 3].map((episode) => ({ ...other, season: 1, episode }));
  await supabase.from('watch_log').insert(rows).throwOnError();
  const { entries } = await getActivityFeedPage(user_id);
  expect(entries.map((entry) => entry.episode ?? null)).toEqual([5, 4, 3, 2, 1, 3, 2, 1, null]);
  expect((await getActivityFeed(user_id))[0]?.primary.episode).toBe(5);
});

test('undated watches do not push dated ones out of the grouped feed', async () => {
  const { user_id } = await memberWithLog([...repeat(null, 20), day(9)]);
  const [newest] = await getActivityFeed(user_id);
  expect(newest?.primary).toMatchObject({ type: 'watched_episode', episode: 21 });
});

test('all six sources are merged and filtered, and one that fails fails the page', async () => {
  const title = await memberWithLog([day(3)]);
  const { user_id } = title;
  await addToLibrary(user_id, {
    created_at: day(1),
    is_favorite: true,
    favorited_at: day(4),
    status: 'completed',
    completed_at: day(5),
  });
  const list = supabase.from('lists').insert({ user_id, name: 'Later' }).select().single();
  const item = { tmdb_id: 900, media_type: 'movie', title: 'Film', added_at: day(6) } as const;
  const list_id = (await list.throwOnError()).data.id;
  await supabase
    .from('list_items')
    .insert({ ...item, list_id })
    .throwOnError();
  const rating = { ...title, type: 'rated', meta: { rating: 8 }, created_at: day(7) };
  await supabase.from('user_activity').insert(rating).throwOnError();

  expect((await getActivityFeedPage(user_id)).entries).toMatchObject([
    { type: 'rated', rating: 8, season: null },
    { type: 'added_to_list' },
    { type: 'finished_series' },
    { type: 'added_to_favorites' },
    { type: 'watched_episode', watchlist_id: title.watchlist_id },
    { type: 'added_to_watchlist' },
    { type: 'added_to_watchlist' },
  ]);
  const films = await getActivityFeedPage(user_id, { mediaType: 'movie' });
  expect(films.entries).toMatchObject([{ title: 'Film' }]);

  const groups = await getActivityFeed(user_id, { excludeTypes: ['rated', 'watched_episode'] });
  expect(groups.map((group) => group.primary.type)).toEqual([
    'added_to_list',
    'finished_series',
    'added_to_favorites',
    'added_to_watchlist',
    'added_to_watchlist',
  ]);

  // A page without one of its sources would lack entries for good.
  interceptRequests('GET', '/own_list_items', badRequest);
  await expect(getActivityFeedPage(user_id)).rejects.toMatchObject({ message: 'refused' });
});
