import { newClient, newMember } from '../testing/client';

const title = { tmdb_id: 1, media_type: 'tv' };
const LONG_AGO = '2015-03-04T10:00:00+00:00';

test.each(['comments', 'reviews'] as const)(
  '%s keep past dates and long texts, but no future date and no huge text',
  async (table) => {
    const { client, id } = await newMember();
    const rows = () => client.from(table as 'comments');
    const row = { ...title, user_id: id, body: 'Long. '.repeat(5_000), created_at: '2999-01-01' };
    const change = (patch: object) => rows().update(patch).eq('user_id', id).select().single();

    const inserted = await rows().insert(row).select().single();
    const updated = await change({ created_at: '2999-01-01' });
    for (const { data } of [inserted, updated]) {
      expect(Date.parse(data?.created_at ?? '')).toBeLessThan(Date.now() + 1_000);
    }
    expect((await change({ created_at: LONG_AGO })).data?.created_at).toBe(LONG_AGO);
    expect((await change({ body: 'x'.repeat(200_000) })).error?.code).toBe('23514');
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
  for (const name of ['min\u0430', 'mina ', 'mina\n', 'mi.na', 'mi', 'm'.repeat(21)]) {
    expect([name, (await rename(name)).error?.code]).toEqual([name, '23514']);
  }
  expect((await rename('')).data).toEqual({ username: null });
});
