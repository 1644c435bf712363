/*
 * Checks the seeded demo data through a real client, signed in as the main account, so the tests
 * see what that account can read. The library, the watch log and the start of the data are loaded
 * once and shared by the tests; the remaining tables are read where they are needed. The expected
 * values are exact counts for the most part, so a change to the seed plans usually needs a
 * matching change here.
 */
import { epCode } from '@/catalog/episodeKeys';
import type { Row } from '@/core/backend/database';
import { DAY_MS } from '@/core/values/calendarDay';
import { selectActiveWatching } from '@/tracking/continue/selection';

import { demoPassword } from './accounts/password';
import { GROUP_PLANS } from './groups/plans';
import { uuid } from './ids';
import { newClient } from '../testing/client';

/**
 * Group ids are derived from their names, so the seeded groups can be told apart from others in
 * the database without a lookup.
 */
const SEEDED_GROUPS = new Set(GROUP_PLANS.map(({ name }) => uuid('group', name)));

const client = newClient();
let series: Row<'watchlist'>[];
let films: Row<'watchlist'>[];
let log: Row<'watch_log'>[];
let start: Date;

/**
 * Turns a failed request into a thrown error, so a test stops at the request and not at a later
 * assertion. An empty list is still data and is returned.
 */
async function read<T>(request: PromiseLike<{ data: T | null; error: unknown }>): Promise<T> {
  const { data, error } = await request;
  if (!data) throw error;
  return data;
}

beforeAll(async () => {
  // The sign-in has to come first, because the reads below go through the session that this client
  // then holds.
  const { error } = await client.auth.signInWithPassword({
    email: 'demo@vondrel.test',
    password: demoPassword(),
  });
  if (error) throw error;
  const library = await read(client.from('watchlist').select<'*', Row<'watchlist'>>());
  series = library.filter((row) => row.media_type === 'tv');
  films = library.filter((row) => row.media_type === 'movie');
  log = await read(client.from('watch_log').select<'*', Row<'watch_log'>>());
  // The schedules were worked out at the start.
  start = new Date(Math.max(...series.map((row) => Date.parse(row.next_checked_at!))));
});

test('every series of the main account is in the state that it is there to show', () => {
  // A null joins as an empty text, which explains the gaps below: 'planned 0  S01E01' has no
  // behind count, and ' 0  ' has neither a status nor a next episode.
  const state = (row: Row<'watchlist'>) =>
    [
      row.status,
      row.watched_count,
      row.behind_count,
      epCode(row.up_next_season, row.up_next_episode),
    ].join(' ');
  // Sorts the shared array in place. The order by id ties each row to its line in the list below,
  // so a new series shifts the lines after it.
  const states = series.sort((one, other) => one.tmdb_id - other.tmdb_id).map(state);
  expect(states).toEqual([
    'watching 12 3 S02E03',
    'watching 2 8 S01E03',
    'watching 3 5 S01E04',
    'watching 12 4 S02E05',
    'watching 11 1 S02E06',
    'watching 16 1 S03E01',
    'completed 21 0 S03E06',
    'completed 6 0 S01E07',
    'completed 8 0 S01E09',
    'completed 8 0 S02E01',
    'completed 14 0 S02E05',
    'completed 13 0 S02E06',
    'planned 0  S01E01',
    'planned 0 1 S01E01',
    'planned 0 30 S01E01',
    'completed 12 0 ',
    'completed 4 0 ',
    'completed 60 0 ',
    'on_hold 8 12 S01E09',
    'watching 5 15 S01E06',
    'watching 7 9 S01E08',
    'dropped 2 8 S01E03',
    'rewatching 10 0 S01E06',
    'rewatching 6 0 S01E06',
    ' 0  ',
    'watching 4 6 ',
    'watching 13 11 S01E14',
    'completed 16 0 ',
    'watching 6 10 S01E07',
    'watching 18 7 S02E07',
  ]);
  expect(series.flatMap((row) => row.watched_episodes)).toHaveLength(297);
  // The start of the data stands in for the current time, so the result does not depend on when
  // the test runs.
  expect(selectActiveWatching(series, start)).toHaveLength(12);
  expect(films).toHaveLength(46);
  expect(films.filter((row) => row.status === 'completed')).toHaveLength(9);
});

test('the watch log gives a streak of eight days and four episodes for the weekly goal', () => {
  // Whole UTC days are compared, not spans of 24 hours, so a watch late yesterday counts as one
  // day ago even if it is only an hour old.
  const today = Math.floor(start.getTime() / DAY_MS);
  const daysAgo = (at: string) => today - Math.floor(Date.parse(at) / DAY_MS);
  // Watches without a date cannot be placed on a day. They are left out here and counted by the
  // difference in length further down.
  const dated = log.flatMap((watch) =>
    watch.watched_at ? { ...watch, at: watch.watched_at } : [],
  );
  // The window is wider than the streak, so a watch today or nine days ago would also show up and
  // fail the test. It also keeps the numbers to one digit, for which the default sort by text
  // gives the right order.
  const lately = dated.filter(({ at }) => daysAgo(at) < 10);
  expect([...new Set(lately.map(({ at }) => daysAgo(at)))].sort()).toEqual([
    1, 2, 3, 4, 5, 6, 7, 8,
  ]);
  // The active goal of this account is created at the start of the day three days before, so that
  // day counts in full.
  const sinceGoal = lately.filter(({ at }) => daysAgo(at) <= 3);
  expect(sinceGoal).toHaveLength(4);
  expect(log.length - dated.length).toBe(15);

  const months = new Map<string, number>();
  for (const { at } of dated) months.set(at.slice(0, 7), (months.get(at.slice(0, 7)) ?? 0) + 1);
  // The entries sort by their 'YYYY-MM' key. The first and last months are cut off because the
  // data may cover only a part of them.
  const whole = [...months].sort().slice(1, -1);
  expect(whole.length).toBeGreaterThanOrEqual(12);
  expect(whole.filter(([, count]) => count < 4)).toEqual([]);
});

test('the main account is one film short of level 5 and has the badges that it reaches', async () => {
  expect(await read(client.rpc('get_my_xp_progress'))).toMatchObject({ total_xp: 690, level: 4 });
  expect(await read(client.from('xp_events').select('id'))).toHaveLength(79);
  const badges = await read(client.from('user_badges').select('badge_id').order('badge_id'));
  expect(badges.map((row) => row.badge_id)).toEqual([
    'collector',
    'critic',
    'episode_hunter',
    'first_step',
    'forever_favorite',
    'season_finisher',
    'second_take',
    'series_conqueror',
    'streak_7',
    'taste_architect',
  ]);
});

test('the community has said and watched what the screens rely on', async () => {
  const tidewater = series.find(({ title }) => title === 'Tidewater Line')!.tmdb_id;
  const comments = await read(client.from('comments').select().eq('tmdb_id', tidewater));
  // Replies have a parent, so of the 38 comments on the series only the 17 that open a thread on
  // the first episode count here.
  const onFirst = comments.filter((c) => c.season === 1 && c.episode === 1 && !c.parent_id);
  expect([comments.length, onFirst.length]).toEqual([38, 17]);

  const reviews = await read(client.from('reviews').select('tmdb_id, media_type, score, body'));
  const votes = new Map<string, number>();
  for (const { media_type, tmdb_id, score } of reviews) {
    // The media type is part of the key because a film and a series can have the same TMDB id.
    const key = `${media_type} ${tmdb_id}`;
    if (score) votes.set(key, (votes.get(key) ?? 0) + 1);
  }
  // A series without any score counts as 0, which makes the minimum below fail instead of passing
  // unnoticed.
  const placed = series.map((row) => votes.get(`tv ${row.tmdb_id}`) ?? 0);
  expect(Math.min(...placed)).toBeGreaterThanOrEqual(3);
  expect(Math.max(...placed)).toBeLessThanOrEqual(9);
});

test('Leo has the taste closest to that of the main account', async () => {
  const match = async (p_username: string) => {
    const profile = await read(client.rpc('get_public_profile', { p_username }));
    return (profile as { taste_match: number | null }).taste_match ?? 0;
  };
  // The comparison below is strict, so a tie with the best of these four fails too. A missing
  // match counts as 0.
  const rivals = await Promise.all(['kian', 'vesta', 'ravi_k', 'minji_k'].map(match));
  expect(await match('leo_parsa')).toBeGreaterThan(Math.max(...rivals));
});

test('the thumbnails of the videos come from the embedded server', async () => {
  const videos = await read(client.from('featured_videos').select('thumbnail_url'));
  const urls = videos.flatMap((video) => video.thumbnail_url ?? []);
  expect(urls.filter((url) => !url.startsWith(`${process.env.BACKEND_URL}/`))).toEqual([]);
  expect((await fetch(urls[0]!)).headers.get('content-type')).toMatch('image/');
});

test('the groups have their members, and their logs are in order', async () => {
  // Pending members are not counted: Harbour Watchers has six and one request. Attic Cinema, with
  // four members, does not appear in the expected list; this account is not in it and its plan
  // does not make it public.
  const groups = await read(client.from('groups').select().order('member_count').order('name'));
  expect(
    groups.filter(({ id }) => SEEDED_GROUPS.has(id)).map((group) => group.member_count),
  ).toEqual([2, 2, 5, 6, 7, 8, 9, 11, 14, 21, 33]);
  const harbour = client
    .from('group_activity')
    .select()
    .eq('group_id', uuid('group', 'Harbour Watchers'));
  // The 18 entries are 6 joins including the creation, 1 request to join, 6 added titles, 1 start
  // of watching and 4 steps of progress. The completed title adds none.
  const entries = await read(harbour.order('created_at'));
  expect([entries.length, entries[0]?.activity_type]).toEqual([18, 'group_created']);
  const options = client
    .from('group_poll_options')
    .select()
    .eq('poll_id', uuid('group poll', 'Friday Film Table'));
  // Four votes on five options: F27 has one, F10 two, F15 one, and F11 and F34 none.
  expect((await read(options.order('created_at'))).map((option) => option.vote_count)).toEqual([
    1, 2, 1, 0, 0,
  ]);
});
