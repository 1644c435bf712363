import { type Member, newMember, serviceClient } from '../testing/client';

test('a profile shows others its public side only, and only its owner changes it', async () => {
  const [ann, ben] = await Promise.all([newMember(), newMember()]);
  const username = `ann_${ann.id.slice(0, 8)}`;
  const own = await ann.client
    .from('profiles')
    .update({ username, date_of_birth: '1990-05-01' })
    .eq('id', ann.id)
    .select('username, date_of_birth, discoverable')
    .single();
  expect(own.data).toEqual({ username, date_of_birth: '1990-05-01', discoverable: true });

  const seen = ben.client.from('profiles').select('username, date_of_birth, discoverable');
  expect((await seen.eq('id', ann.id).single()).data).toEqual({
    username,
    date_of_birth: null,
    discoverable: null,
  });

  const change = (patch: object, id: string) =>
    ben.client.from('profiles').update(patch).eq('id', id).select('id');
  expect(await change({ bio: 'taken over' }, ann.id)).toMatchObject({ error: null, data: [] });
  expect((await change({ username }, ben.id)).error?.code).toBe('23505');
  expect((await change({ username: username.toUpperCase() }, ben.id)).error?.code).toBe('23514');
  expect((await change({ is_admin: true }, ben.id)).error?.code).toBe('42501');
});

const wantReports = ({ id }: Member, performance_diagnostics_enabled = true) =>
  serviceClient()
    .from('profiles')
    .update({ performance_diagnostics_enabled })
    .eq('id', id)
    .throwOnError();

test('a performance report is taken only while an admin wants it, and never a huge one', async () => {
  const member = await newMember();
  const send = async (text: string) => {
    const row = { user_id: member.id, report: { text } };
    return (await member.client.from('performance_diagnostics').insert(row)).error?.code;
  };
  expect(await send('Slow')).toBe('42501');
  await wantReports(member);
  expect([await send('Slow'), await send('x'.repeat(3_000_000))]).toEqual([undefined, '23514']);
  await wantReports(member, false);
  expect(await send('Slow')).toBe('42501');
});

const title = { tmdb_id: 1, media_type: 'tv' } as const;

test.each([
  ['watchlist', title],
  ['watch_log', title],
  ['episode_activity', title],
  ['user_activity', { ...title, type: 'rated' }],
  ['playback_sessions', { ...title, runtime_seconds: 60 }],
  ['comments', { ...title, body: 'Hello' }],
  ['reviews', { ...title, score: 10 }],
  ['followed_entities', { entity_type: 'person', tmdb_id: 1 }],
  ['user_feedback', { category: 'bug', body: 'Hello' }],
  ['user_badges', { badge_id: 'critic' }],
  ['goal_state', {}],
  ['goal_title_refs', title],
  ['notification_settings', {}],
  ['notification_type_settings', { type: 'feed_like' }],
  ['push_tokens', { token: 'a device' }],
  ['ai_answer_feedback', { cache_key: 'key', question: 'moment', vote: 1 }],
  ['performance_diagnostics', { report: {} }],
] as const)('nobody writes a row of %s for somebody else', async (table, row) => {
  const [ann, ben] = await Promise.all([newMember(), newMember()]);
  await wantReports(ann);
  const insert = (user_id: string) =>
    ann.client.from(table as 'reviews').insert({ ...row, user_id } as never);
  expect((await insert(ben.id)).error?.code).toBe('42501');
  expect((await insert(ann.id)).error).toBeNull();

  const removed = await ben.client
    .from(table as 'reviews')
    .delete({ count: 'exact' })
    .eq('user_id', ann.id);
  expect(removed.count ?? 0).toBe(0);
});

test('members cannot give themselves points, badges of another day or notices', async () => {
  const { client, id } = await newMember();
  const award = {
    event_type: 'movie_rated',
    xp: 5,
    reference_type: 'review',
    reference_id: 'movie:1',
  };
  const refused = await Promise.all([
    client.from('xp_events').insert({ ...award, user_id: id }),
    client.from('user_badges').insert({ user_id: id, badge_id: 'critic', earned_at: '2020-01-01' }),
    client.from('notifications').insert({ user_id: id, type: 'admin_broadcast' }),
    client.from('ai_members').insert({ user_id: id, has_access: true }),
  ]);
  expect(refused.map(({ error }) => error?.code)).toEqual(Array(4).fill('42501'));
});

test('a device takes its push token along to the next member', async () => {
  const [ann, ben] = await Promise.all([newMember(), newMember()]);
  const token = `device-${ann.id}`;
  for (const { client, id } of [ann, ben]) {
    await client
      .from('push_tokens')
      .upsert({ token, user_id: id }, { onConflict: 'token' })
      .throwOnError();
  }
  const left = await ann.client.from('push_tokens').select('token');
  expect(left.data).toEqual([]);
});

test('each side of a feedback thread clears its own mark only', async () => {
  const { client, id } = await newMember();
  const thread = await client
    .from('user_feedback')
    .insert({ user_id: id, category: 'bug', body: 'The clock is late.' })
    .select('id')
    .single()
    .throwOnError();
  const reply = { feedback_id: thread.data.id, author_id: id, body: 'Still late.' };
  const replies = client.from('user_feedback_replies');
  expect((await replies.insert({ ...reply, author_role: 'admin' })).error?.code).toBe('42501');
  expect((await replies.insert({ ...reply, author_role: 'user' })).error).toBeNull();

  const mark = (patch: object) =>
    client.from('user_feedback').update(patch).eq('id', reply.feedback_id);
  expect((await mark({ admin_unread: false })).error?.code).toBe('42501');
  expect((await mark({ user_unread: false })).error).toBeNull();
});
