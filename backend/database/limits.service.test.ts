import { memberId } from '../demo/ids';
import { newClient, newMember, serviceClient } from '../testing/client';
import { queryCopy } from '../testing/queryCopy';

const title = { tmdb_id: 1, media_type: 'tv' };
const LONG_AGO = '2015-03-04T10:00:00+00:00';

test.each(['comments', 'reviews'] as const)(
  '%s keep past dates and long texts, but no future date and no huge text',
  async (table) => {
    const { client, id } = await newMember();
    const rows = () => client.from(table as 'comments');
    const row = { ...title, user_id: id, body: 'Long. '.repeat(1_500), created_at: '2999-01-01' };
    const change = (patch: object) => rows().update(patch).eq('user_id', id).select().single();

    const inserted = await rows().insert(row).select().single();
    const updated = await change({ created_at: '2999-01-01' });
    for (const { data } of [inserted, updated]) {
      expect(Date.parse(data?.created_at ?? '')).toBeLessThan(Date.now() + 1_000);
    }
    expect((await change({ created_at: LONG_AGO })).data?.created_at).toBe(LONG_AGO);
    expect((await change({ body: 'x'.repeat(10_001) })).error?.code).toBe('23514');
  },
);

test('a visitor cannot fill the database through page views', async () => {
  const view = (key: string) =>
    newClient().rpc('record_page_view', { p_visitor_key: key, p_session_key: 'visit' });
  expect((await view('mjo5x2k1-4fzyo82m')).error).toBeNull();
  expect((await view('x'.repeat(1_000))).error?.code).toBe('23514');
});

test('a username outside the rule is rejected, and an empty one clears it', async () => {
  const { client, id } = await newMember();
  const rename = (username: string) =>
    client.from('profiles').update({ username }).eq('id', id).select('username').single();
  // The first has a Cyrillic a.
  for (const name of ['min\u0430', 'mina ', 'mina\n', 'mi.na', 'mi', 'm'.repeat(21), 'user']) {
    expect([name, (await rename(name)).error?.code]).toEqual([name, '23514']);
  }
  expect((await rename('')).data).toEqual({ username: null });
});

const LONG = 'x'.repeat(20_001);
const POST = { activity_type: 'watched', title: 'Fog', rating: 8 };
const SESSION = { ...title, runtime_seconds: 600 };

test.each([
  ['feed_posts', { ...POST, list_poster_paths: [['/a.jpg']] }],
  ['feed_posts', { ...POST, reactions: [['funny']] }],
  ['feed_posts', { ...POST, reactions: Array(1_000).fill('funny') }],
  ['feed_posts', { ...POST, title: LONG }],
  ['feed_posts', { ...POST, updated_at: '-infinity' }],
  ['comments', { ...title, body: 'Fog', created_at: '-infinity' }],
  ['comments', { ...title, body: LONG }],
  ['episode_activity', { ...title, emotions: [['funny']] }],
  ['episode_activity', { ...title, comment: LONG }],
  ['watchlist', { ...title, title: LONG }],
  ['watchlist', { ...title, release_date: 'infinity' }],
  ['watchlist', { ...title, episode_runtime: -1e12 }],
  ['watch_log', { ...title, title: LONG }],
  ['playback_sessions', { ...SESSION, runtime_seconds: 2 ** 31 - 1 }],
  ['playback_sessions', { ...SESSION, paused_seconds: 2 ** 31 - 1 }],
  ['lists', { name: LONG }],
  ['user_badges', { badge_id: 'x' }],
  ['user_feedback', { category: 'bug', body: `Slow${' '.repeat(9_000)}` }],
  ['watchlist', { ...title, watched_episodes: Array(500_000).fill('') }],
  ['user_activity', { ...title, type: 'rated', meta: { episode_name: LONG } }],
  ['goal_state', { history: [{ id: 'x'.repeat(2_000_000) }] }],
  ['followed_entities', { entity_type: 'person', tmdb_id: 1, name: LONG }],
  ['push_tokens', { token: LONG }],
])(
  "%s refuses a row that would break members' screens or fill the database",
  async (table, row) => {
    const { client, id } = await newMember();
    const { error } = await client.from(table as 'lists').insert({ user_id: id, ...row } as never);
    expect(error?.code).toBe('23514');
  },
);

test('the longest series, goals of many years and the steps of a long day have room', async () => {
  const { client, id: user_id } = await newMember();
  const keys = Array.from({ length: 16_000 }, (_, index) => `S${index % 60}E${index}`);
  const row = { ...title, user_id, status: 'rewatching', watched_episodes: keys } as const;
  await client
    .from('watchlist')
    .insert({ ...row, rewatch_episodes: keys })
    .throwOnError();
  const part = { id: 'episodes', label: 'قسمت‌ها', target: 5, current: 5, unit: 'Episodes' };
  const goal = { id: 'goal_1', type: 'mixed', subGoals: [part, part, part], completed: true };
  await client
    .from('goal_state')
    .insert({ user_id, history: Array(52 * 50).fill(goal) })
    .throwOnError();
  const step = { user_id, type: 'rated', tmdb_id: 1, meta: { rating: 8 } };
  const log = (count: number) => client.from('user_activity').insert(Array(count).fill(step));
  for (let sent = 0; sent < 20_000; sent += 2_000) expect((await log(2_000)).error).toBeNull();
  expect((await log(1)).error?.code).toBe('P0001');
});

test('no time in the future is stored, such as from a fast clock', async () => {
  const [ann, ben] = [await newMember(), await newMember()];
  const user_id = ann.id;
  const insert = async (table: string, row: object, column: string) => {
    const rows = ann.client.from(table as 'follows').insert(row as never);
    const { data } = await rows.select().single().throwOnError();
    return (data as Record<string, string>)[column];
  };
  const follow = { follower_id: user_id, following_id: ben.id, created_at: '2999-01-01' };
  const profile = ann.client
    .from('profiles')
    .update({ date_of_birth_updated_at: '2999-01-01', last_seen_trailers_at: '2999-01-01' })
    .eq('id', user_id)
    .select('date_of_birth_updated_at, last_seen_trailers_at');
  const stored = [
    ...Object.values((await profile.single().throwOnError()).data),
    await insert('follows', follow, 'created_at'),
    await insert('watchlist', { ...title, user_id, created_at: '2999-01-01' }, 'created_at'),
    await insert('watch_log', { ...title, user_id, watched_at: 'infinity' }, 'watched_at'),
    await insert(
      'user_activity',
      { ...title, user_id, type: 'rated', created_at: '2999-01-01' },
      'created_at',
    ),
    await insert('episode_activity', { ...title, user_id, updated_at: 'infinity' }, 'updated_at'),
    await insert(
      'playback_sessions',
      { ...SESSION, user_id, started_at: '294276-12-31' },
      'started_at',
    ),
  ];
  const late = stored.filter((time) => !(Date.parse(time ?? '') < Date.now() + 60_000));
  expect(late).toEqual([]);
  expect((await ben.client.rpc('get_watching_now')).error).toBeNull();
});

test('no member can break a group page for the others', async () => {
  const { client, id: added_by } = await newMember();
  const created = await client.rpc('together_create_group', { p_name: 'Owls' }).throwOnError();
  const p_group_id = created.data.id;
  const item = { group_id: p_group_id, added_by, media_type: 'tv' } as const;
  const items = client.from('group_items').insert([
    { ...item, tmdb_id: 1 },
    { ...item, tmdb_id: 2 },
  ]);
  const ids = (await items.select().throwOnError()).data.map(({ id }) => id);
  const [p_group_item_id = ''] = ids;

  const log = (p_metadata: object) =>
    client.rpc('together_touch_group_activity', {
      ...{ p_group_id, p_activity_type: 'item_added', p_entity_id: p_group_item_id },
      p_metadata: p_metadata as never,
    });
  const poll = (options: object) =>
    client.rpc('together_create_poll', {
      ...{ p_group_id, p_question: 'Next?', p_option_item_ids: ids, ...options },
    });
  const night = (p_scheduled_at: string, p_title = 'Fog') =>
    client.rpc('together_create_watch_night', {
      ...{ p_group_id, p_group_item_id, p_scheduled_at, p_title },
    });
  const progress = (row: object) =>
    client
      .from('group_item_progress')
      .insert({ group_id: p_group_id, group_item_id: p_group_item_id, user_id: added_by, ...row });
  const settings = (patch: object) => client.from('groups').update(patch).eq('id', p_group_id);

  const answers = await Promise.all([
    log({ title: { text: 'Fog' } }),
    log({ title: [] }),
    log({ title: LONG }),
    poll({ p_ends_at: 'infinity' }),
    poll({ p_poll_type: LONG }),
    night('294276-12-31'),
    night('2099-01-01', LONG),
    progress({ watched_at: 'infinity' }),
    settings({ avatar_url: LONG }),
    settings({ category: LONG }),
    client.from('group_items').insert({ ...item, tmdb_id: 3, title: LONG }),
    client.from('group_items').insert({ ...item, tmdb_id: 4, created_at: '2999-01-01' }),
  ]);
  expect(answers.flatMap(({ error }, index) => (error ? [] : index))).toEqual([]);
  const honest = { tmdb_id: 1, title: 'Fog', rating: null, season_number: 2 };
  expect((await log(honest)).error).toBeNull();
});

test('a member has a number of posts and lists for a day; ratings and lists beyond the posts are stored', async () => {
  const { client, id: user_id } = await newMember();
  const posts = () => client.from('feed_posts');
  const post = { user_id, activity_type: 'watched', title: 'Fog', created_at: LONG_AGO };
  const add = async (count: number) => (await posts().insert(Array(count).fill(post))).error?.code;
  expect([await add(301), await add(300), await add(1)]).toEqual(['P0001', undefined, 'P0001']);

  const list = { id: crypto.randomUUID(), user_id, name: 'Fog' };
  await client.from('lists').insert(list).throwOnError();
  const more = await client.from('lists').insert(Array(300).fill({ user_id, name: 'Sun' }));
  expect(more.error?.code).toBe('P0001');
  const titles = [1, 2, 3].map((tmdb_id) => ({ list_id: list.id, tmdb_id, media_type: 'tv' }));
  await client.from('list_items').insert(titles).throwOnError();
  await client
    .from('episode_activity')
    .insert({ ...title, user_id, rating: 9 })
    .throwOnError();
  expect((await posts().select('id', { count: 'exact', head: true })).count).toBe(300);
  expect(
    (await client.from('comments').insert({ ...title, user_id, body: 'Fog' })).error,
  ).toBeNull();
});

test("who writes many comments fills nobody's inbox", async () => {
  const [ann, ben] = [await newMember(), await newMember()];
  const post = { user_id: ann.id, activity_type: 'watched', title: 'Fog', rating: 8 };
  const { data } = await ann.client
    .from('feed_posts')
    .insert(post)
    .select()
    .single()
    .throwOnError();
  const comment = { feed_post_id: data.id, user_id: ben.id, body: 'Sun' };
  await ben.client.from('feed_comments').insert(Array(50).fill(comment)).throwOnError();
  const notices = ann.client.from('notifications').select('id', { count: 'exact', head: true });
  expect((await notices).count).toBe(40);
});

test('who has filled the group log for a day can still act in groups', async () => {
  const created = await queryCopy(`
    select set_config('request.jwt.claims', '{"sub":"${memberId('hugo_film')}"}', true);
    insert into private.daily_rows
    values (auth.uid(), 'group_activity', (now() at time zone 'UTC')::date, 1000000);
    select name, last_activity_at from together_create_group('Sofa')`);
  expect(created).toMatchObject([{ name: 'Sofa' }]);
});

test('an admin answers more messages in a day than a member may write', async () => {
  const { client, id } = await newMember();
  const message = { id: crypto.randomUUID(), user_id: id, category: 'bug', body: 'Fog' };
  await client.from('user_feedback').insert(message).throwOnError();
  const answer = async (author_role: 'admin' | 'user') => {
    const reply = { feedback_id: message.id, author_id: id, author_role, body: 'Sun' };
    const { error } = await client.from('user_feedback_replies').insert(Array(101).fill(reply));
    return error?.code;
  };
  expect(await answer('user')).toBe('P0001');
  await serviceClient().from('profiles').update({ is_admin: true }).eq('id', id).throwOnError();
  expect(await answer('admin')).toBeUndefined();
});

test('a viewing is shown to others from its start and for a day', async () => {
  const [ann, ben] = [await newMember(), await newMember()];
  const user_id = ann.id;
  const library = ann.client.from('watchlist').insert({ ...title, user_id, status: 'watching' });
  const { data } = await library.select('id').single().throwOnError();
  const session = { ...title, user_id, watchlist_id: data.id, runtime_seconds: 10_000_000 };
  await ann.client.from('playback_sessions').insert(session).throwOnError();
  const isShown = async (hours: number) => {
    const started_at = new Date(Date.now() + hours * 3_600_000).toISOString();
    const sessions = ann.client.from('playback_sessions').update({ started_at });
    await sessions.eq('user_id', user_id).throwOnError();
    const shown = await ben.client.rpc('get_watching_now', { p_limit: 100 }).throwOnError();
    return JSON.stringify(shown.data).includes(user_id);
  };
  expect([await isShown(20), await isShown(-1), await isShown(-25)]).toEqual([false, true, false]);
});

test('a viewing that was paused for months goes on where it stood', async () => {
  const { client, id: user_id } = await newMember();
  const sessions = () => client.from('playback_sessions');
  const started_at = new Date(Date.now() - 20_000_300_000).toISOString();
  await sessions()
    .insert({ ...SESSION, user_id, started_at })
    .throwOnError();
  const resumed = sessions().update({ paused_seconds: 20_000_000 }).eq('user_id', user_id);
  const { data } = await resumed.select().single().throwOnError();
  expect(data.paused_seconds).toBe(0);
  expect(Math.round((Date.now() - Date.parse(data.started_at)) / 60_000)).toBe(5);
});

test('visits are counted for two months, and what nobody reads any more is removed', async () => {
  const found = await queryCopy(`
    select set_config('request.jwt.claims', '{"sub":"${memberId('admin')}"}', false);
    delete from page_views where true;
    insert into page_views (visitor_key, session_key, hour, views)
    select 'ann', days, now() - days * interval '1 day', 4 from unnest(array[59, 61]) days;
    select record_page_view('ann', 'now'), record_page_view('ann', 'now');
    insert into content_views (user_id, entity_type, entity_id, created_at)
    select auth.uid(), 'tv', days, now() - days * interval '1 day' from unnest(array[29, 400]) days;
    insert into ai_uses (user_id, feature, created_at)
    select auth.uid(), 'ask', now() - hours * interval '1 hour' from unnest(array[23, 25]) hours;
    insert into playback_sessions (user_id, tmdb_id, media_type, runtime_seconds, state, updated_at)
    select auth.uid(), 7, 'tv', 600, state, now() - interval '31 days' from unnest(array['paused', 'done']) state;
    select
      stats -> 'page_views_month' as views, stats -> 'sessions_30d' as visits,
      stats -> 'page_views_month_growth_pct' as growth,
      (select count(*)::int from page_views) as page_views,
      (select count(*)::int from content_views where entity_id in ('29', '400')) as content_views,
      (select count(*)::int from ai_uses where user_id = auth.uid()) as ai_uses,
      (select string_agg(state, ' ') from playback_sessions where user_id = auth.uid()) as viewings
    from get_platform_stats() stats`);
  const figures = { views: 2, visits: 1, growth: -50 };
  const left = { page_views: 2, content_views: 1, ai_uses: 1, viewings: 'paused' };
  expect(found).toEqual([{ ...figures, ...left }]);
});
