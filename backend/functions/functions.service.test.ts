import { newClient, newMember, serviceClient } from '../testing/client';
import { eventually } from '../testing/eventually';

type Client = ReturnType<typeof newClient>;

/** A function's response, with the header that marks the catalogue's own errors. */
async function call(client: Client, name: string, body: object) {
  const { data, error } = await client.functions.invoke(name, { body });
  const response = error?.context as Response | undefined;
  return { data, status: response?.status ?? 200, mark: response?.headers.get('x-tmdb-proxy') };
}

/** In a path's query, this lets the proxy ask TMDB each time, as no app sends it. */
const UNKEPT = 'unkept=1';

test('the catalogue is read by members only, and its own errors are told apart', async () => {
  const { client } = await newMember();
  const read = (path: string, reader = client) => call(reader, 'tmdb-proxy', { path });
  expect(await read('/movie/8000001', newClient())).toMatchObject({ status: 401, mark: null });
  expect(await read('/movie/8000001/../../../ratings')).toMatchObject({ status: 400, mark: null });
  expect(await read('/movie/999999999')).toMatchObject({ status: 404, mark: '1' });
  expect((await read('/movie/8000001')).data).toMatchObject({
    title: 'Marlow',
    release_dates: { results: expect.anything() },
  });
});

test.each(['tv', 'movie'])('the age rating of a proxied %s is saved', async (media_type) => {
  const { client } = await newMember();
  const ratings = () => serviceClient().from('title_age_ratings');
  // The proxy saves a title once, so this takes one that no other test opens.
  const last = ratings().select().match({ media_type }).order('tmdb_id', { ascending: false });
  const { data: seeded } = await last.limit(1).single().throwOnError();
  await ratings().delete().match(seeded).throwOnError();
  const path = `/${media_type}/${seeded.tmdb_id}?append_to_response=credits`;
  await call(client, 'tmdb-proxy', { path });
  await eventually(async () =>
    expect((await ratings().select().match(seeded)).data).toHaveLength(1),
  );
});

test("a title's name and poster are stored whenever they come in the catalogue's language", async () => {
  const { client } = await newMember();
  const service = serviceClient();
  const open = async (path: string) => (await call(client, 'tmdb-proxy', { path })).data;
  const film = service.from('movies').select('title, poster_path, runtime').eq('tmdb_id', 8000001);
  const { data: seeded } = await film.single().throwOnError();
  const series = { tmdb_id: 9000028, media_type: 'tv' };
  for (let time = 0; time < 2; time += 1) {
    const outdated = { title: 'Outdated', poster_path: null };
    await service.from('movies').update(outdated).eq('tmdb_id', 8000001).throwOnError();
    await service
      .from('ratings_cache')
      .upsert({ ...series, title: null })
      .throwOnError();
    await open('/movie/8000001?language=en-US');
    await open('/movie/8000001?language=fa-IR&language=en-US');
    expect((await film.single()).data).toMatchObject(outdated);
    await open(`/movie/8000001?language=fa-IR&append_to_response=credits&${UNKEPT}`);
    expect((await film.single()).data).toEqual(seeded);

    const { name: title, poster_path } = await open(`/tv/9000028?language=fa-IR&${UNKEPT}`);
    const rating = service.from('ratings_cache').select('title, poster_path').match(series);
    await eventually(async () =>
      expect((await rating.single()).data).toEqual({ title, poster_path }),
    );
  }
});

test('no title is stored that only members know, or without a name', async () => {
  const { client } = await newMember();
  const stored = async (tmdb_id: number) => {
    const rows = serviceClient().from('ratings_cache').select('title').match({ tmdb_id });
    return (await rows.throwOnError()).data;
  };
  await call(client, 'get-ratings', { tmdb_id: 1_999_999_999, media_type: 'movie' });
  expect(await stored(1_999_999_999)).toEqual([]);
  const { data } = await call(client, 'tmdb-proxy', { path: '/tv/9000107?language=de-DE' });
  await eventually(async () => expect(await stored(9000107)).toEqual([{ title: data.name }]));
});

test('what TMDB lacks in Persian comes in English, and videos in any language', async () => {
  const { client } = await newMember();
  const read = async (path: string) =>
    (await call(client, 'tmdb-proxy', { path: `${path}?language=fa-IR` })).data;
  const details = '/tv/9000005?language=fa-IR&append_to_response=videos,credits';
  const { data } = await call(client, 'tmdb-proxy', { path: details });
  expect(data).toMatchObject({
    overview: expect.stringMatching(/[a-z]/),
    videos: { results: [expect.anything(), expect.anything()] },
  });
  expect(data.credits.cast).toContainEqual(expect.objectContaining({ name: 'Aiko Tanemura' }));
  const { episodes } = await read('/tv/9000002/season/1');
  expect(episodes[3].overview).toMatch(/[a-z]/);
  // They are nine tenths of a season.
  expect(episodes[3]).not.toHaveProperty('guest_stars');
  expect((await read('/tv/9000002/season/1/episode/4')).overview).toBe(episodes[3].overview);
  expect((await read('/person/7000002')).biography).toMatch(/[a-z]/);
  expect((await read('/tv/9000003/season/1')).episodes[3].overview).toMatch(/^[^a-z]+$/);
});

test('a series has the people of all its seasons, in its details as in its credits', async () => {
  const { client } = await newMember();
  const read = async (path: string) => (await call(client, 'tmdb-proxy', { path })).data;
  const { credits, ...details } = await read('/tv/9000001?append_to_response=credits');
  expect(credits.cast).toHaveLength(15);
  expect(credits.crew).toMatchObject([{ job: 'Director' }]);
  expect(details).not.toHaveProperty('aggregate_credits');
  expect(await read('/tv/9000001/credits')).toEqual(credits);
});

test('each season is counted from 1, also where TMDB counts on from the first', async () => {
  const { client } = await newMember();
  const read = async (path: string) =>
    (await call(client, 'tmdb-proxy', { path: `${path}?language=fa-IR` })).data;
  const series = '/tv/9000036';
  const still = (episode: number, number: number) =>
    `/s-9000036-${200_000 + episode * 100 + number}.jpg`;
  // Asked for first, when the proxy has not seen the season yet.
  const { stills } = await read(`${series}/season/2/episode/4/images`);
  expect(stills[2].file_path).toBe(still(4, 3));

  const last = { season_number: 2, episode_number: 13, still_path: still(13, 1) };
  expect((await read(series)).last_episode_to_air).toMatchObject(last);
  expect(await read(`${series}/season/2/episode/13`)).toMatchObject(last);
  const season = await read(`${series}/season/2`);
  expect(season.episodes[12]).toMatchObject(last);
  expect([season.episodes[0].episode_number, season.first_tmdb_number]).toEqual([1, 13]);
  const path = '/find/tt990000360213?external_source=imdb_id';
  const { tv_episode_results } = (await call(client, 'tmdb-proxy', { path })).data;
  expect(tv_episode_results).toMatchObject([{ season_number: 2, episode_number: 13 }]);
});

test('a request that TMDB refuses for its rate limit is sent again', async () => {
  const { client } = await newMember();
  // The stand-in refuses every other request for this series.
  for (let time = 0; time < 2; time += 1) {
    const { data } = await call(client, 'tmdb-proxy', { path: `/tv/8000777?${UNKEPT}` });
    expect(data).toMatchObject({ name: 'Second Harvest' });
  }
});

test('any details of a series store its genre ids and leave its ratings alone', async () => {
  const { client } = await newMember();
  const rows = () => serviceClient().from('ratings_cache');
  const series = { media_type: 'tv', tmdb_id: 9000027 };
  const read = async () => {
    const columns = 'genre_ids, imdb_rating, sync_status, updated_at';
    return (await rows().select(columns).match(series).single().throwOnError()).data;
  };
  const seeded = await read();
  await rows().update({ genre_ids: null }).match(series).throwOnError();
  await call(client, 'tmdb-proxy', { path: `/tv/9000027?language=fa-IR&${UNKEPT}` });
  await eventually(async () => expect(await read()).toEqual(seeded));
});

test('outside ratings are looked up again after a day', async () => {
  const { client } = await newMember();
  const title = { tmdb_id: 9000028, media_type: 'tv' };
  const ratings = async (updated: number) => {
    const stored = { ...title, imdb_rating: 1, letterboxd: 4.6, sync_status: 'ok' };
    await serviceClient()
      .from('ratings_cache')
      .upsert({ ...stored, updated_at: new Date(updated).toISOString() })
      .throwOnError();
    return (await call(client, 'get-ratings', title)).data;
  };
  const hour = 3_600_000;
  expect(await ratings(Date.now() - 23 * hour)).toMatchObject({ imdb_rating: 1, letterboxd: 2.3 });
  expect((await ratings(Date.now() - 25 * hour)).imdb_rating).not.toBe(1);
});

test('a series that AniList splits comes back in its parts, whatever name the member sends', async () => {
  const { client } = await newMember();
  const series = { tmdb_id: 9000027, media_type: 'tv', title: 'Clockwork Tanuki', genre_ids: [16] };
  const { data } = await call(client, 'get-anilist-seasons', series);
  expect(data).toMatchObject({ matched: true, parts: [{ episodes: 12 }, { episodes: 12 }] });
  const drama = { ...series, genre_ids: [18] };
  expect((await call(client, 'get-anilist-rating', drama)).data.skipped).toBe(true);
});

test('while AniList refuses, its last answer serves, and it is left alone for some minutes', async () => {
  const { client } = await newMember();
  const refused = { tmdb_id: 9000142, media_type: 'tv' };
  const read = () => call(client, 'get-anilist-rating', refused);
  expect(await read()).toMatchObject({ status: 502 });

  const answers = () => serviceClient().from('anilist_answers');
  const answer = { matched: true, average_score: 80 };
  const due = { answer, due_at: new Date(0).toISOString() };
  await answers().update(due).match(refused).throwOnError();
  expect((await read()).data).toMatchObject(answer);
  const { data: stored } = await answers().select().match(refused).single().throwOnError();
  expect(Date.parse(stored.due_at)).toBeGreaterThan(Date.now() + 5 * 60_000);
});

test('a season is matched to TMDB, stored whole and served in any page size', async () => {
  const { client } = await newMember();
  const service = serviceClient();
  const { data: seeded } = await service
    .from('anime_seasonal_page_cache')
    .select()
    .limit(1)
    .single()
    .throwOnError();
  const read = async (fields: object) =>
    call(client, 'get-anilist-seasonal', {
      season: seeded.season,
      year: seeded.season_year,
      ...fields,
    });
  const idsOf = (items: unknown) =>
    (items as { tmdb_id: number | null }[]).map((item) => item.tmdb_id);

  const ageBy = (minutes: number) =>
    service
      .from('anime_seasonal_page_cache')
      .update({ updated_at: new Date(Date.now() - minutes * 60_000).toISOString() })
      .gt('page', 0)
      .throwOnError();
  let small;
  // Another test may load the same season in between.
  do {
    await ageBy(2);
    small = (await read({ page: 2, per_page: 2, force_refresh: true })).data;
  } while (small.from_cache);
  const whole = (await read({ per_page: 50, force_refresh: true })).data;
  expect(small).toMatchObject({
    from_cache: false,
    has_next_page: true,
    items: whole.items.slice(2, 4),
  });
  expect(whole).toMatchObject({ from_cache: true, has_next_page: false, total: seeded.total });
  expect(idsOf(whole.items).sort()).toEqual(idsOf(seeded.items).sort());

  // From nothing, a later season too leads to its series.
  await service.from('seasonal_matches').delete().gt('anilist_id', 0).throwOnError();
  await ageBy(2);
  const matched = (await read({ per_page: 50, force_refresh: true })).data;
  expect(idsOf(matched.items)).toEqual(idsOf(whole.items));
  expect(await read({ season: 'winter' })).toMatchObject({ status: 400 });

  // A page without entries is asked for again, but not at every call.
  const readEmpty = async () => (await read({ page: 9 })).data;
  const empty = [await readEmpty(), await readEmpty()];
  await ageBy(2);
  empty.push(await readEmpty());
  expect(empty.map((page) => [page.items.length, page.from_cache])).toEqual([
    [0, false],
    [0, true],
    [0, false],
  ]);
});
