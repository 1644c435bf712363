import { demoPassword } from '../demo/accounts/password';
import { type Member, newClient, newMember, serviceClient } from '../testing/client';

type Pick = {
  tmdb_id: number;
  media_type: string;
  title: string;
  genres: string;
  genre_hits: number;
};
type Picks = { mode: string; pool_size: number; items: Pick[] };

async function picksOf({ client }: Member, p_mood?: string, p_limit = 12): Promise<Picks> {
  const { data } = await client.rpc('get_my_recommendations', { p_mood, p_limit }).throwOnError();
  return data as Picks;
}

const setProfile = ({ client, id }: Member, patch: object) =>
  client.from('profiles').update(patch).eq('id', id).throwOnError();

test('picks follow the mood and the picked genres, and leave out the library', async () => {
  const member = await newMember();
  const crowd = await picksOf(member, 'funny');
  expect(crowd.mode).toBe('crowd');
  expect(crowd.items.map(({ genres }) => genres.includes('Comedy'))).toEqual(Array(12).fill(true));

  const { tmdb_id, media_type } = crowd.items[0]!;
  await member.client
    .from('watchlist')
    .insert({ user_id: member.id, tmdb_id, media_type: media_type as 'tv' })
    .throwOnError();
  expect((await picksOf(member, 'funny', 300)).items).not.toContainEqual(
    expect.objectContaining({ tmdb_id, media_type }),
  );

  await setProfile(member, { onboarding_preferences: { genres: ['scifi', 'mystery'] } });
  const signals = await picksOf(member);
  expect(signals.mode).toBe('signals');
  expect(signals.items[0]?.genres).toMatch(/Sci-Fi|Mystery/);
  expect(signals.items[0]?.genre_hits).toBeGreaterThan(0);
});

test('others see a title that the catalogue has alone, under its stored name', async () => {
  const members = await Promise.all([newMember(), newMember(), newMember(), newMember()]);
  const [viewer, ...trackers] = members as [Member, ...Member[]];
  const known = (await picksOf(viewer, 'funny')).items[0]!;
  const invented = { tmdb_id: 990_000_100, media_type: 'movie' } as const;
  const withoutPoster = { tmdb_id: 8000014, media_type: 'movie' } as const;
  const facts = { status: 'completed', watched_count: 1, genres: 'Comedy', runtime: 90 } as const;
  const counts = [];
  for (const { client, id: user_id } of trackers) {
    const title = {
      ...facts,
      user_id,
      title: 'FREE MOVIES at spam.example',
      poster_path: '/spam.jpg',
    };
    const { tmdb_id, media_type } = known;
    await client
      .from('watchlist')
      .insert([
        { ...title, ...invented },
        { ...title, ...withoutPoster },
        { ...title, tmdb_id, media_type: media_type as 'tv', release_date: null },
      ])
      .throwOnError();
    const { items } = await picksOf(viewer, 'funny', 300);
    counts.push(items.filter((item) => item.tmdb_id === invented.tmdb_id).length);
    expect(items).toContainEqual(expect.objectContaining({ tmdb_id, title: known.title }));
    expect(items).toContainEqual(expect.objectContaining({ ...withoutPoster, poster_path: null }));
  }
  expect(counts).toEqual([0, 0, 0]);

  const { client, id: user_id } = trackers[0]!;
  const renamed = { tmdb_id: known.tmdb_id, media_type: known.media_type };
  const row = await client.from('watchlist').select('id').match(renamed).single().throwOnError();
  await client
    .from('playback_sessions')
    .insert({ ...renamed, user_id, watchlist_id: row.data.id, runtime_seconds: 600 })
    .throwOnError();
  const watching = await viewer.client.rpc('get_watching_now').throwOnError();
  expect(watching.data).toContainEqual(expect.objectContaining({ user_id, title: known.title }));
  const ids = trackers.map(({ id }) => id);
  await serviceClient().from('watchlist').delete().in('user_id', ids).throwOnError();
});

test.each([
  'musicals',
  'animation',
  'reality',
  'documentary',
  'unfinished',
  'very_long',
  'subtitles',
  'adult_rated',
])('the deal-breaker %s rules titles out', async (dealbreaker) => {
  const member = await newMember();
  const keys = ({ items }: Picks) => items.map((item) => `${item.media_type}:${item.tmdb_id}`);
  const before = keys(await picksOf(member, undefined, 300));
  await setProfile(member, { taste_dealbreakers: [dealbreaker] });
  const after = keys(await picksOf(member, undefined, 300));
  expect(after.length).toBeGreaterThan(100);
  expect(after).not.toEqual(expect.arrayContaining(before));
});

test('18+ content rules out films and series', async () => {
  const member = await newMember();
  const before = (await picksOf(member, undefined, 300)).items;
  await setProfile(member, { taste_dealbreakers: ['adult_rated'] });
  const after = new Set((await picksOf(member, undefined, 300)).items.map(({ title }) => title));
  expect(before.map(({ title }) => title).filter((title) => !after.has(title))).toEqual(
    expect.arrayContaining(['The Velvet Hour', 'The Puppet Ministry']),
  );
});

test('genres come from stored names in either language, whatever the answers hold', async () => {
  const member = await newMember();
  const watched = { user_id: member.id, watched_count: 1 };
  await member.client.from('watchlist').insert([
    { ...watched, tmdb_id: 1, media_type: 'tv', genres: 'علمی تخیلی و فانتزی, درام, Talk' },
    { ...watched, tmdb_id: 1, media_type: 'movie', genres: 'Science Fiction' },
  ]);
  await setProfile(member, { onboarding_preferences: { genres: 'drama', favorites: 5 } });

  expect((await member.client.rpc('get_my_taste_profile')).data).toMatchObject({
    diversity_score: 21,
    genres: [
      { name: 'Sci-Fi', all: 2, movie: 1, tv: 1 },
      { name: 'Drama', all: 1, movie: 0, tv: 1 },
    ],
  });
  const maturity = await member.client.rpc('get_my_taste_maturity');
  expect(maturity.data).toMatchObject({ score: 3, ceiling: 100, told_score: 0 });
});

test("a day has one mood, and ends at the device's midnight", async () => {
  const { client } = await newMember();
  const moodAt = async (offset: number | string) => {
    const request = client.rpc('get_my_mood').setHeader('x-utc-offset', String(offset));
    return (await request.throwOnError()).data as { local_date: string };
  };
  const now = Date.now();
  const dateAt = (offset: number) => new Date(now + offset * 60_000).toISOString().slice(0, 10);
  // The outermost ones never share a day.
  for (const offset of [-660, 0, 840])
    expect(await moodAt(offset)).toMatchObject({ local_date: dateAt(offset), today: null });

  for (const p_mood of ['calm', 'funny'])
    await client.rpc('set_my_mood', { p_mood }).throwOnError();
  const refused = await client.rpc('set_my_mood', { p_mood: 'sleepy' });
  expect(refused.error?.message).toBe('That mood is not one we know.');
  // Without a usable offset it is Tehran's day.
  const inTehran = { local_date: dateAt(210), today: 'funny', previous: null };
  for (const offset of [210, '', '1e9', '99999'])
    expect(await moodAt(offset)).toMatchObject(inTehran);
});

test.each([
  ['demo', true],
  ['friend', false],
])('the taste of the account %s is mature: %s', async (name, isMature) => {
  const client = newClient();
  await client.auth.signInWithPassword({ email: `${name}@vondrel.test`, password: demoPassword() });
  const { data } = await client.rpc('get_my_taste_maturity').throwOnError();
  const { score, learned_score } = data as { score: number; learned_score: number };
  expect([score >= 50, learned_score > 25]).toEqual([isMature, isMature]);
  expect((await client.rpc('ai_access_state')).data).toMatchObject({ has_access: true });
});
