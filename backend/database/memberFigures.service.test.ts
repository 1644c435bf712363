import type { NewRow } from '@/core/backend/database';
import { DAY_MS, utcDate } from '@/core/values/calendarDay';
import { deriveMetrics } from '@/gamification/badges/badgeRules';

import { type Member, newMember } from '../testing/client';

/** A member with a caught-up series, a series with episodes left, a film and an untracked favourite. */
async function memberWithHistory(): Promise<Member> {
  const member = await newMember();
  const { client, id: user_id } = member;
  const series = { user_id, media_type: 'tv', status: 'watching', network: 'Harbour One' } as const;
  const film = { user_id, tmdb_id: 3, media_type: 'movie' } as const;
  const rows: NewRow<'watchlist'>[] = [
    { ...series, tmdb_id: 1, watched_count: 2, aired_episodes: 2, episode_runtime: 30 },
    { ...series, tmdb_id: 2, watched_count: 1, total_episodes: 8 },
    { ...film, status: 'completed', watched_count: 1 },
    { ...film, tmdb_id: 4, is_favorite: true },
  ];
  for (const row of rows) await client.from('watchlist').insert(row).throwOnError();
  const episode = { user_id, tmdb_id: 1, media_type: 'tv', season: 1, minutes: 30 } as const;
  await client
    .from('watch_log')
    .insert([
      { ...episode, episode: 1, watched_at: '2020-05-01T00:00:00Z' },
      { ...episode, episode: 2, watched_at: '2020-05-31T23:59:00Z' },
      { ...episode, episode: 2, watched_at: '2020-06-01T00:00:00Z' },
      { ...film, watched_at: '2020-05-31T20:00:00Z' },
      { ...film, watched_at: null },
    ])
    .throwOnError();
  await client.from('reviews').insert({ ...film, score: 8 });
  return member;
}

test('the figures count undated history and fall back to the usual runtimes', async () => {
  const { client, id: user_id } = await memberWithHistory();
  const planned = { user_id, tmdb_id: 5, media_type: 'movie', status: 'planned' } as const;
  await client.from('watchlist').insert(planned).throwOnError();
  expect((await client.rpc('get_my_watch_stats')).data).toEqual({
    total_episodes_watched: 3,
    movies_watched: 1,
    tv_minutes: 102,
    movie_minutes: 228,
    month_watch_minutes: 0,
    completed_goal_weeks: 0,
  });
  expect((await client.rpc('get_my_profile_counts')).data).toMatchObject({
    watchlist_movies: 1,
    favorite_movies: 1,
    ratings: 1,
  });
  expect((await client.rpc('get_my_badge_metrics')).data).toMatchObject({
    titles_tracked: 4,
    watchlist_titles: 4,
    watch_days: ['2020-05-01', '2020-05-31', '2020-06-01'],
  });
});

test('badges count the episodes, pilots and seasons of an import that names no episodes', async () => {
  const { client, id: user_id } = await newMember();
  const series = { user_id, media_type: 'tv', status: 'completed' } as const;
  const rows: NewRow<'watchlist'>[] = [
    { ...series, tmdb_id: 1, watched_count: 104, total_episodes: 104, show_status: 'Ended' },
    // Only caught up with.
    { ...series, tmdb_id: 2, watched_count: 2, total_episodes: 2, show_status: 'Returning Series' },
  ];
  for (const row of rows) await client.from('watchlist').insert(row).throwOnError();
  const counters = { episodes_watched: 106, shows_completed: 1 };
  expect((await client.rpc('get_my_badge_counters')).data).toMatchObject({
    ...counters,
    pilots_watched: 2,
    has_completed_season: true,
  });
  const { data } = await client.rpc('get_my_badge_metrics');
  expect(deriveMetrics(data)).toMatchObject({
    ...counters,
    pilots_watched: 2,
    seasons_completed: 1,
  });
});

test('all of the watch time holds what was watched again, for longer than usual, or removed since', async () => {
  const { client, id: user_id } = await newMember();
  const film = { user_id, tmdb_id: 1, media_type: 'movie' } as const;
  const series = { user_id, tmdb_id: 2, media_type: 'tv' } as const;
  const watched_at = new Date().toISOString();
  const watches: NewRow<'watch_log'>[] = [
    film,
    { ...film, watched_at, is_rewatch: true },
    { ...film, watched_at, tmdb_id: 3, minutes: 90 },
    { ...series, watched_at, season: 1, episode: 3, minutes: 70 },
    // Ticked again after a reset.
    { ...series, watched_at, season: 1, episode: 3 },
  ];
  for (const watch of watches) await client.from('watch_log').insert(watch).throwOnError();
  await client.from('watchlist').insert({ ...film, watched_count: 1, runtime: 100 });
  await client.from('watchlist').insert({ ...series, watched_count: 3, episode_runtime: 40 });
  expect((await client.rpc('get_my_watch_stats')).data).toMatchObject({
    movies_watched: 1,
    movie_minutes: 290,
    tv_minutes: 150,
    month_watch_minutes: 260,
  });
});

test.each([
  [[0, 0, 1, 3], 2],
  [[1, 2], 2],
  [[2, 3], 0],
])('watches %j days ago are a streak of %d', async (daysAgo, streak_days) => {
  const { client, id: user_id } = await newMember();
  const now = Date.now();
  const watches = daysAgo.map((days, index) => ({
    user_id,
    tmdb_id: index + 1,
    media_type: 'movie' as const,
    watched_at: new Date(now - days * DAY_MS).toISOString(),
  }));
  await client.from('watch_log').insert(watches).throwOnError();
  const { data } = await client.rpc('get_my_badge_counters');
  // Midnight may have passed since the watches were dated.
  if (utcDate(new Date()) === utcDate(new Date(now))) expect(data).toMatchObject({ streak_days });
});

test('a recap covers its UTC month, once that is over', async () => {
  const { client } = await memberWithHistory();
  const recap = async (p_period: string) =>
    (await client.rpc('get_my_recap', { p_kind: 'month', p_period }).throwOnError()).data;
  expect((await client.rpc('list_my_recaps')).data).toMatchObject({
    months: [{ period: '2020-05', label: 'May 2020' }, { period: '2020-06' }],
    years: [{ period: '2020' }],
  });
  expect(await recap('2020-05')).toMatchObject({
    available: true,
    total_minutes: 174,
    active_days: 2,
    top_titles: [{ tmdb_id: 1, watch_count: 2 }, { tmdb_id: 3 }],
  });
  // An episode that is ticked again after a reset counts once, but its days count both.
  const year = await client.rpc('get_my_recap', { p_kind: 'year', p_period: '2020' });
  expect(year.data).toMatchObject({ episodes_watched: 2, total_minutes: 174, active_days: 3 });
  for (const period of [new Date().toISOString().slice(0, 7), '2020-13']) {
    expect(await recap(period)).toMatchObject({ available: false, top_titles: [] });
  }
});

test('top networks come by their titles, and are hidden from others together with the watch time', async () => {
  const [owner, visitor] = await Promise.all([memberWithHistory(), newMember()]);
  const long = { tmdb_id: 5, media_type: 'tv', network: 'Hanbit', watched_count: 50 } as const;
  await owner.client.from('watchlist').insert({ ...long, user_id: owner.id });
  const seenBy = async ({ client }: Member) =>
    (await client.rpc('get_profile_top_networks', { p_user_id: owner.id })).data;
  const networks = [
    { name: 'Harbour One', show_count: 2, episode_count: 3, logo_path: null },
    { name: 'Hanbit', show_count: 1, episode_count: 50 },
  ];
  expect(await seenBy(visitor)).toMatchObject(networks);
  await owner.client.from('profiles').update({ show_watch_time: false }).eq('id', owner.id);
  expect(await seenBy(visitor)).toEqual([]);
  expect(await seenBy(owner)).toMatchObject(networks);
});

test('the resets touch the rows of the caller only and earn nothing', async () => {
  const [member, other] = await Promise.all([memberWithHistory(), memberWithHistory()]);
  const stateOf = async ({ client }: Member) => ({
    statuses: (await client.from('watchlist').select().order('tmdb_id')).data?.map((r) => r.status),
    log: (await client.from('watch_log').select()).data?.length,
    awards: (await client.from('xp_events').select()).data?.length,
  });
  const before = await stateOf(other);

  expect((await member.client.rpc('reset_watching_data')).data).toBe(2);
  expect(await stateOf(member)).toEqual({
    ...before,
    statuses: ['completed', 'on_hold', 'completed', null],
  });
  const history = await member.client.rpc('clear_watch_history');
  expect(history.data).toEqual({ log_deleted: 5, titles_reset: 3 });
  expect((await stateOf(member)).statuses).toEqual(['planned', 'on_hold', 'planned', null]);
  const library = await member.client.rpc('clear_library');
  expect(library.data).toMatchObject({ titles_deleted: 4, reviews_deleted: 1 });
  expect(await stateOf(member)).toEqual({ ...before, statuses: [], log: 0 });
  expect(await stateOf(other)).toEqual(before);
});

test('clearing the history keeps feedback, also one that only names the favourite character', async () => {
  const { client, id: user_id } = await newMember();
  const mark = { user_id, tmdb_id: 1, season_number: 1, watched_at: '2020-05-01T00:00:00Z' };
  // One who is not in the cast list has no id.
  const chosen = { episode_number: 2, favorite_character_name: 'Others' };
  await client
    .from('episode_activity')
    .insert([
      { ...mark, episode_number: 1 },
      { ...mark, ...chosen },
    ])
    .throwOnError();
  await client.rpc('clear_watch_history').throwOnError();
  const { data } = await client.from('episode_activity').select();
  expect(data).toMatchObject([{ ...chosen, watched_at: null }]);
});

test('a cleared history leaves no old next episode and no watch in the journal', async () => {
  const { client, id: user_id } = await newMember();
  const series = { user_id, media_type: 'tv', watched_count: 8 } as const;
  const schedule = { next_season: 1, next_episode: 9, next_episode_name: 'The Ferry' };
  const announced = { ...schedule, next_air_date: utcDate(new Date(Date.now() + 7 * DAY_MS)) };
  const rows: NewRow<'watchlist'>[] = [
    { ...series, ...schedule, tmdb_id: 1, status: 'on_hold', next_air_date: '2020-05-01' },
    { ...series, ...announced, tmdb_id: 2, status: 'completed' },
  ];
  for (const row of rows) await client.from('watchlist').insert(row).throwOnError();
  const steps = ['caught_up', 'planned_to_watch'].map((type) => ({ user_id, type, tmdb_id: 2 }));
  await client.from('user_activity').insert(steps).throwOnError();
  await client.rpc('clear_watch_history').throwOnError();
  expect((await client.from('user_activity').select('type')).data).toEqual([
    { type: 'planned_to_watch' },
  ]);
  const none = { next_season: null, next_episode_name: null, next_air_date: null };
  expect((await client.from('watchlist').select().order('tmdb_id')).data).toMatchObject([
    none,
    announced,
  ]);
});
