import { newClient, newMember, serviceClient } from '../testing/client.ts';

const KEY = { onConflict: 'user_id,tmdb_id,media_type' };

/** A member whose library has one series for each id. */
async function newLibrary(...numbers: number[]) {
  const { client, id } = await newMember();
  const row = (tmdb_id: number, more = {}) => ({ user_id: id, tmdb_id, media_type: 'tv', ...more });
  const rows = numbers.map((number) => row(number, { title: `Series ${number}` }));
  if (rows.length > 0)
    await client.from('watchlist').insert(rows, { defaultToNull: false }).throwOnError();
  return { client, id, row, library: () => client.from('watchlist') };
}

test('members neither see nor change the rows of others, and nobody else sees any', async () => {
  const [ann, ben] = [await newLibrary(1, 2), await newLibrary(1)];

  expect(await ben.library().select('user_id', { count: 'exact' })).toMatchObject({
    count: 1,
    data: [{ user_id: ben.id }],
  });
  const changed = await ben.library().update({ title: 'Mine' }).gt('tmdb_id', 0).select('user_id');
  expect(changed.data).toEqual([{ user_id: ben.id }]);
  const removed = await ben.library().delete({ count: 'exact' }).eq('user_id', ann.id);
  expect(removed).toMatchObject({ status: 204, count: 0 });
  expect((await ben.library().insert(ann.row(3))).error?.code).toBe('42501');

  const left = await ann.library().select('title').order('tmdb_id');
  expect(left.data).toEqual([{ title: 'Series 1' }, { title: 'Series 2' }]);
  expect(await newClient().from('watchlist').select()).toMatchObject({
    status: 401,
    error: { code: '42501' },
  });
});

test('a rejected write says why and leaves nothing behind', async () => {
  const { client, id, row, library } = await newLibrary(1);

  const duplicate = await library().insert([row(2), row(1)]);
  expect(duplicate).toMatchObject({ status: 409, error: { code: '23505' } });
  const several = await library()
    .upsert([row(1), row(3)], KEY)
    .select()
    .single();
  expect(several).toMatchObject({ status: 406, error: { code: 'PGRST116' } });
  const admin = await client.from('profiles').update({ is_admin: true }).eq('id', id);
  expect(admin).toMatchObject({ status: 403, error: { code: '42501' } });
  expect((await library().delete()).error?.code).toBe('21000');
  expect((await library().upsert(row(1), { onConflict: 'title' })).error?.code).toBe('42P10');

  expect((await library().select('tmdb_id')).data).toEqual([{ tmdb_id: 1 }]);
});

test('an upsert changes the columns that it sends, or ignores duplicates', async () => {
  const { row, library } = await newLibrary(1);
  await library().update({ network: 'Harbour One' }).eq('tmdb_id', 1).throwOnError();

  const merged = await library()
    .upsert([row(1, { title: 'Renamed' }), row(2, { title: 'New' })], {
      ...KEY,
      defaultToNull: false,
    })
    .select('title,network');
  expect(merged.data).toEqual([
    { title: 'Renamed', network: 'Harbour One' },
    { title: 'New', network: null },
  ]);
  const ignored = await library()
    .upsert([row(2, { title: 'Lost' }), row(3)], { ...KEY, ignoreDuplicates: true, count: 'exact' })
    .select('tmdb_id');
  expect(ignored).toMatchObject({ count: 1, data: [{ tmdb_id: 3 }] });
});

test('ranges, counts and nested conditions', async () => {
  const { library } = await newLibrary(1, 2, 3, 4, 5);
  const page = (from: number, to: number) =>
    library().select('tmdb_id', { count: 'exact' }).order('tmdb_id').range(from, to);

  expect(await page(3, 9)).toMatchObject({ count: 5, data: [{ tmdb_id: 4 }, { tmdb_id: 5 }] });
  expect(await page(5, 9)).toMatchObject({ count: 5, data: [] });
  expect(await page(6, 9)).toMatchObject({ status: 416, error: { code: 'PGRST103' } });
  const counted = await library().select('*', { count: 'exact', head: true }).neq('title', '');
  expect(counted).toMatchObject({ count: 5, data: null });

  const chosen = await library()
    .select('tmdb_id')
    .or('tmdb_id.eq.1,and(tmdb_id.gte.3,title.in.("Series 3","Series, 4")),not.or(tmdb_id.lt.5)')
    .order('tmdb_id');
  expect(chosen.data).toEqual([{ tmdb_id: 1 }, { tmdb_id: 3 }, { tmdb_id: 5 }]);
});

test('embedded rows: by the name of the key, and with conditions that drop the row', async () => {
  const { client, id } = await newMember();
  const thread = await client
    .from('user_feedback')
    .insert({ user_id: id, category: 'bug', body: 'It rains' })
    .select('body, author:profiles!user_feedback_user_id_fkey(id)')
    .single();
  expect(thread.data).toEqual({ body: 'It rains', author: { id } });

  const service = serviceClient();
  const films = [
    { tmdb_id: 990_000_001, title: 'Loved', imdb_votes: 1500, imdb_rating: 8 },
    { tmdb_id: 990_000_002, title: 'Unknown', imdb_votes: 20, imdb_rating: 9 },
  ];
  const numbers = films.map(({ tmdb_id }) => tmdb_id);
  await service.from('movies').upsert(films, { onConflict: 'tmdb_id' }).throwOnError();
  await service
    .from('digital_releases')
    .insert(numbers.map((tmdb_id) => ({ tmdb_id })))
    .throwOnError();

  const trending = await client
    .from('digital_releases')
    .select('tmdb_id, movies!inner(title)', { count: 'exact' })
    .in('tmdb_id', numbers)
    .or('imdb_votes.gte.3000,and(imdb_votes.gte.1000,imdb_rating.gte.7)', {
      referencedTable: 'movies',
    });
  expect(trending).toMatchObject({ count: 1, data: [{ movies: { title: 'Loved' } }] });
  const outer = await client
    .from('digital_releases')
    .select('movies(title)')
    .in('tmdb_id', numbers)
    .eq('movies.title', 'Unknown')
    .order('tmdb_id');
  expect(outer.data).toEqual([{ movies: null }, { movies: { title: 'Unknown' } }]);
});

test('functions return their value; what does not exist is named', async () => {
  const { client } = await newMember();
  const score = await client.rpc('get_vondrel_score', { p_tmdb_id: 1, p_media_type: 'none' });
  expect(score.data).toEqual({ score: null, vote_count: 0 });
  const view = { p_visitor_key: 'visitor', p_session_key: 'session' };
  expect(await newClient().rpc('record_page_view', view)).toMatchObject({
    status: 204,
    error: null,
  });

  const unknown = client as unknown as {
    from(table: string): ReturnType<typeof client.from>;
    rpc(name: string): ReturnType<typeof client.rpc>;
  };
  expect(await unknown.rpc('missing_function')).toMatchObject({
    status: 404,
    error: {
      code: 'PGRST202',
      message: expect.stringMatching(/Could not find the function.*schema cache/),
    },
  });
  expect(await unknown.from('missing_table').select()).toMatchObject({
    status: 404,
    error: { code: 'PGRST205' },
  });
});
