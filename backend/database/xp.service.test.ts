import type { NewRow } from '@/core/backend/database';

import { memberId } from '../demo/ids';
import { type Member, newMember, serviceClient } from '../testing/client';
import { queryCopy } from '../testing/queryCopy';

const series = { tmdb_id: 7, media_type: 'tv', title: 'Harbour' } as const;

function watches({ id }: Member, count: number): NewRow<'watch_log'>[] {
  return Array.from({ length: count }, (_, index) => ({
    ...series,
    user_id: id,
    season: 1,
    episode: index + 1,
  }));
}

/** The member's awards, oldest first, as "type reference points". */
async function awards({ client }: Member): Promise<string[]> {
  const { data } = await client.from('xp_events').select().order('created_at').throwOnError();
  return data.map((event) => `${event.event_type} ${event.reference_id} ${event.xp}`);
}

test('an episode earns once, however often it is ticked; rewatches and imports earn nothing', async () => {
  const member = await newMember();
  const log = () => member.client.from('watch_log');
  const [first, second, third] = watches(member, 3);
  await log().insert([first!, first!]).throwOnError();
  await log().delete().eq('episode', 1).throwOnError();
  await log().insert(first!).throwOnError();
  await log()
    .insert({ ...second!, is_rewatch: true })
    .throwOnError();
  await log().insert(third!).setHeader('x-import', '1').throwOnError();
  expect(await awards(member)).toEqual(['episode_watched tv:7:S1E1 5']);
});

test('the daily cap cuts a bulk tick, and polling delivers each of its awards once', async () => {
  const member = await newMember();
  const earlier = { event_type: 'episode_watched', reference_type: 'watch_log', reference_id: 'x' };
  await serviceClient()
    .from('xp_events')
    .insert({ ...earlier, user_id: member.id, xp: 3 })
    .throwOnError();
  await member.client.from('watch_log').insert(watches(member, 500)).throwOnError();

  const polled: { xp: number; created_at: string }[] = [];
  for (let poll = 0; poll < 4; poll += 1) {
    const cursor = { p_after: polled.at(-1)?.created_at, p_limit: 8 };
    const { data } = await member.client.rpc('get_my_xp_feedback', cursor).throwOnError();
    polled.push(...(data as { events: typeof polled }).events);
  }
  expect(polled.map(({ xp }) => xp)).toEqual([3, ...Array(19).fill(5), 2]);
  expect((await member.client.rpc('get_my_xp_progress')).data).toMatchObject({
    total_xp: 100,
    level: 2,
    xp_into_level: 0,
    xp_to_next_level: 150,
    progress_pct: 0,
    max_level: false,
  });
});

test('seasons and series earn when a write finishes them, not when an idle row is repaired', async () => {
  const member = await newMember();
  const rows = () => member.client.from('watchlist');
  const change = (patch: Partial<NewRow<'watchlist'>>) =>
    rows().update(patch).eq('tmdb_id', 7).throwOnError();
  const keys = ['S1E1', 'S01E02'];
  await rows()
    .insert({ ...series, user_id: member.id, status: 'watching', watched_episodes: keys })
    .setHeader('x-import', '1')
    .throwOnError();
  await change({ up_next_season: 2, show_status: 'Ended' });
  await change({ watched_episodes: [...keys, 'S2E1', 'S3E2'], up_next_season: 4 });
  expect(await awards(member)).toEqual(['season_completed tv:7:2 25']);

  await change({ status: 'completed', up_next_season: null });
  expect((await awards(member)).slice(1)).toEqual(['show_completed tv:7 50']);
});

test('being caught up with a running season, or through with a rewatch, finishes nothing', async () => {
  const member = await newMember();
  const rows = () => member.client.from('watchlist');
  const write = (watched_episodes: string[], patch: Partial<NewRow<'watchlist'>>) =>
    rows()
      .update({ watched_episodes, watched_count: watched_episodes.length, ...patch })
      .eq('tmdb_id', 7)
      .throwOnError();
  const season = ['S1E1', 'S2E1', 'S2E2'];
  const imported = { watched_episodes: season, watched_count: 3, total_episodes: 4 };
  await rows()
    .insert({ ...series, ...imported, user_id: member.id, status: 'watching', up_next_season: 2 })
    .setHeader('x-import', '1')
    .throwOnError();
  const caughtUp = { status: 'completed', up_next_season: null, last_watched_season: 2 } as const;
  await write([...season, 'S2E3'], { ...caughtUp, total_episodes: 8 });
  await write([...season, 'S2E3'], { status: 'rewatching', up_next_season: 2 });
  await write([...season, 'S2E3'], { ...caughtUp, show_status: 'Ended' });
  expect(await awards(member)).toEqual([]);

  await write([...season, 'S2E3', 'S2E4'], { status: 'watching', up_next_season: 2 });
  await write([...season, 'S2E3', 'S2E4', 'S2E5'], { ...caughtUp, total_episodes: 6 });
  expect(await awards(member)).toEqual(['season_completed tv:7:2 25', 'show_completed tv:7 50']);
});

test('a series that ends after its last episode was watched earns then, unless it was imported', async () => {
  const ticked = `watched_episodes = '{S1E1,S1E2}', watched_count = 2`;
  const found = await queryCopy(`
    insert into watchlist (user_id, tmdb_id, media_type, status, total_episodes)
    select '${memberId('hugo_film')}', id, 'tv', 'watching', 2 from unnest('{7,8}'::integer[]) id;
    update watchlist set ${ticked}, status = 'completed', show_status = 'Returning Series' where tmdb_id in (7, 8);
    update private.last_ticks set ticked_at = now() - interval '3 weeks';
    delete from private.last_ticks where watchlist_id in (select id from watchlist where tmdb_id = 8);
    update watchlist set show_status = 'Ended' where tmdb_id in (7, 8);
    select reference_id from xp_events where event_type = 'show_completed' and reference_id in ('tv:7', 'tv:8')`);
  expect(found).toEqual([{ reference_id: 'tv:7' }]);
});

test('a rewatch pass that moves on finishes no season; what it has added counts at its end', async () => {
  const member = await newMember();
  const rows = () => member.client.from('watchlist');
  const write = (patch: Partial<NewRow<'watchlist'>>) =>
    rows().update(patch).eq('tmdb_id', 7).throwOnError();
  const watched = ['S1E1', 'S2E1', 'S3E1'];
  const progress = { watched_count: 3, last_watched_season: 3, up_next_season: 1 };
  await rows()
    .insert({ ...series, ...progress, user_id: member.id, status: 'watching' })
    .throwOnError();
  await write({ watched_episodes: watched });
  await write({ status: 'rewatching' });
  await write({ rewatch_episodes: ['S1E1'], up_next_season: 2 });
  expect(await awards(member)).toEqual([]);

  const first_watched_in_pass = ['S1E2'];
  await write({ watched_episodes: [...watched, 'S1E2'], watched_count: 4, first_watched_in_pass });
  await write({ rewatch_episodes: [...watched, 'S1E2'], up_next_season: 3 });
  expect(await awards(member)).toEqual([]);
  await write({ status: 'watching', rewatch_episodes: [], up_next_season: 3 });
  expect(await awards(member)).toEqual([
    'season_completed tv:7:1 25',
    'season_completed tv:7:2 25',
  ]);
});

test('a pass that is broken off with nothing left to watch finishes what it has added to', async () => {
  const member = await newMember();
  const rows = () => member.client.from('watchlist');
  const write = (patch: Partial<NewRow<'watchlist'>>) =>
    rows().update(patch).eq('tmdb_id', 7).throwOnError();
  const watched = ['S1E1', 'S2E1'];
  const progress = { watched_episodes: watched, watched_count: 2, total_episodes: 3 };
  await rows()
    .insert({ ...series, ...progress, user_id: member.id, status: 'watching', up_next_season: 1 })
    .throwOnError();
  await write({ status: 'rewatching' });
  const first_watched_in_pass = ['S1E2'];
  await write({ watched_episodes: [...watched, 'S1E2'], watched_count: 3, first_watched_in_pass });
  await write({ status: 'on_hold', up_next_season: null });
  expect(await awards(member)).toEqual([
    'season_completed tv:7:1 25',
    'season_completed tv:7:2 25',
  ]);
});

test('a repair finishes the season that was ticked last, however late, and no other', async () => {
  const row = `user_id = '${memberId('hugo_film')}' and tmdb_id = 7`;
  const found = await queryCopy(`
    insert into watchlist (user_id, tmdb_id, media_type, watched_episodes, watched_count, up_next_season)
    values ('${memberId('hugo_film')}', 7, 'tv', '{S1E1,S2E1}', 2, 1);
    update watchlist set watched_episodes = '{S1E1,S2E1,S2E2}', watched_count = 3, last_watched_season = 2
    where ${row};
    update private.last_ticks set ticked_at = now() - interval '3 days';
    update watchlist set up_next_season = 3 where ${row};
    select reference_id from xp_events where user_id = '${memberId('hugo_film')}' and reference_id like 'tv:7:%'`);
  expect(found).toEqual([{ reference_id: 'tv:7:2' }]);
});

test('a repair that completes an imported series earns nothing, even if it was watched today', async () => {
  const member = await newMember();
  const rows = () => member.client.from('watchlist');
  const progress = {
    watched_episodes: ['S1E1', 'S1E2'],
    watched_count: 1,
    last_progress_at: new Date().toISOString(),
  };
  await rows()
    .insert({ ...series, ...progress, user_id: member.id, status: 'watching' })
    .setHeader('x-import', '1')
    .throwOnError();
  await rows()
    .update({ status: 'completed', show_status: 'Ended', watched_count: 2 })
    .eq('tmdb_id', 7)
    .throwOnError();
  expect(await awards(member)).toEqual([]);
});

test('nor does one that follows an import into a series that was ticked before', async () => {
  const member = await newMember();
  const rows = () => member.client.from('watchlist');
  const ticked = { watched_episodes: ['S1E1'], watched_count: 1, last_watched_season: 1 };
  await rows().insert({ ...series, ...ticked, user_id: member.id, status: 'watching' });
  await rows()
    .update({ watched_episodes: ['S1E1', 'S1E2'], watched_count: 2 })
    .eq('tmdb_id', 7)
    .setHeader('x-import', '1')
    .throwOnError();
  await rows().update({ up_next_season: 2 }).eq('tmdb_id', 7).throwOnError();
  expect(await awards(member)).toEqual([]);
});

test.each([
  ['with a mere count', { up_next_season: 2 }],
  ['and not looked up yet', { watched_episodes: ['S1E1', 'S1E2', 'S2E1'] }],
])('the first tick of a series imported %s finishes no earlier season', async (_, columns) => {
  const member = await newMember();
  const rows = () => member.client.from('watchlist');
  const imported = { status: 'watching', watched_count: 3, ...columns } as const;
  await rows()
    .insert({ ...series, ...imported, user_id: member.id })
    .setHeader('x-import', '1')
    .throwOnError();
  const ticked = {
    watched_episodes: ['S1E1', 'S1E2', 'S2E1', 'S2E2'],
    watched_count: 4,
    last_watched_season: 2,
    up_next_season: 3,
  };
  await rows().update(ticked).eq('tmdb_id', 7).throwOnError();
  expect(await awards(member)).toEqual(['season_completed tv:7:2 25']);
});

test('a series rated twice over earns once, and a member cannot award XP', async () => {
  const member = await newMember();
  const { client, id: user_id } = member;
  const key = { user_id, tmdb_id: 7, media_type: 'tv' } as const;
  await client.from('episode_activity').insert([
    { ...key, season_number: 0, episode_number: 0, rating: 8 },
    { ...key, season_number: 1, episode_number: 2, rating: 6 },
  ]);
  await client.from('reviews').insert({ ...key, score: 9, body: ' ' });
  await client.from('reviews').update({ body: 'Calm and clever.' }).eq('user_id', user_id);
  const claim = { p_event_type: 'show_completed', p_reference_type: 'watchlist' };
  const { data } = await client.rpc('award_xp', { ...claim, p_reference_id: 'tv:7' });

  expect(data).toEqual({ awarded: false, xp: 0, reason: 'not_earned' });
  expect(await awards(member)).toEqual([
    'show_rated tv:7 5',
    'episode_rated tv:7:S1E2 2',
    'show_reviewed tv:7 20',
  ]);
  const history = await client.rpc('get_my_xp_history', { p_category: 'ratings' });
  expect(history.data).toMatchObject([{ xp: 2 }, { xp: 5 }]);
});

test('only earned badges are announced, each once, and those of an import together', async () => {
  const { client, id } = await newMember();
  const earned = ['critic', 'collector', 'archivist'];
  await client.from('user_badges').insert(earned.map((badge_id) => ({ user_id: id, badge_id })));
  const announce = (ids: string[], p_source: string) =>
    client
      .rpc('notify_my_badge_unlocks', { p_badges: ids.map((id) => ({ id, title: id })), p_source })
      .throwOnError();
  await announce(['critic', 'streak_365'], 'organic');
  await announce(earned, 'import');
  await announce(earned, 'organic');

  const { data } = await client.from('notifications').select('title').order('created_at');
  expect(data).toEqual([{ title: 'Badge unlocked: critic' }, { title: '2 badges unlocked' }]);
});
