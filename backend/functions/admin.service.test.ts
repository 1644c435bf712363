import { demoPassword } from '../demo/accounts/password';
import { type Member, newClient, newMember, serviceClient } from '../testing/client';

type Client = Member['client'];

const call = (client: Client, name: string, body: object) =>
  client.functions.invoke(name, { body });

const admin = newClient();
const importVideo = async (body: object) => (await call(admin, 'import-featured-video', body)).data;

beforeAll(async () => {
  await admin.auth.signInWithPassword({ email: 'admin@vondrel.test', password: demoPassword() });
});

const episode = { tmdb_id: 7, season_number: 1, episode_number: 1, air_date: '2030-01-01' };
const video = { tmdb_id: 7, media_type: 'tv', youtube_key: 'notAnAdmin1' };

const ADMIN_ONLY: Record<
  string,
  (client: Client) => PromiseLike<{ data: unknown; error: unknown }>
> = {
  statistics: (client) => client.rpc('get_platform_stats'),
  broadcast: (client) => client.rpc('admin_broadcast_notification', { p_title: 'a', p_body: 'b' }),
  'the diagnostics switch': (client) =>
    client.rpc('admin_set_performance_diagnostics_by_email', {
      p_email: 'empty@vondrel.test',
      p_enabled: true,
    }),
  'invalidating a schedule': (client) =>
    client.rpc('admin_invalidate_show_air_schedule', { p_tmdb_id: 7 }),
  'an air time': (client) => client.from('tmdb_episode_air_overrides').upsert(episode),
  'a video row': (client) => client.from('featured_videos').insert(video),
  'a review row': (client) =>
    client.from('featured_videos_needs_review').insert({ youtube_key: 'x' }),
  'the admin flag': (client) =>
    client.from('profiles').update({ is_admin: true }).not('id', 'is', null),
  'the video import': (client) =>
    call(client, 'import-featured-video', {
      action: 'import',
      youtube_url: 'youtu.be/demoMatch01',
    }),
  'match problems': (client) =>
    call(client, 'admin-match-problems', { action: 'list_seasonal_unmatched' }),
};

test.each(Object.entries(ADMIN_ONLY))(
  '%s is refused to members and visitors',
  async (_name, send) => {
    for (const client of [(await newMember()).client, newClient()]) {
      const { data, error } = await send(client);
      expect(error ?? (data as { error?: string } | null)?.error).toBeTruthy();
    }
  },
);

test('a sure video is featured, and keeps its switches when it is imported again', async () => {
  const request = { action: 'import', youtube_url: 'https://www.youtube.com/watch?v=demoMatch01' };
  const { status, record } = await importVideo(request);
  expect([status, record.media_type, record.duration]).toEqual(['matched', 'movie', 134]);

  const update = (patch: object) =>
    importVideo({ action: 'update_video', video_id: record.id, patch });
  expect(await update({ title: true })).toHaveProperty('error');
  await update({ is_active: false });
  expect((await importVideo(request)).record).toMatchObject({ id: record.id, is_active: false });
  await serviceClient().from('featured_videos').delete().eq('id', record.id);
});

test('an unsure video waits for review until a real title is chosen', async () => {
  const { status, record } = await importVideo({
    action: 'import',
    youtube_url: 'youtu.be/demoReview1',
  });
  expect([status, record.reason]).toEqual(['needs_review', 'low_confidence']);

  const resolve = (title: object) =>
    importVideo({ action: 'resolve_review', review_id: record.id, ...title });
  expect(await resolve({ media_type: '../person', tmdb_id: 1 })).toHaveProperty('error');
  const { record: featured } = await resolve(record.candidate_matches[0]);
  expect(featured).toMatchObject({ youtube_key: 'demoReview1', category: 'teaser' });
  expect(
    (await admin.from('featured_videos_needs_review').select().eq('id', record.id)).data,
  ).toEqual([]);
  await serviceClient().from('featured_videos').delete().eq('id', featured.id);
});

test.each([
  ['https://youtu.be/demoRefuse1', 'YouTube has no such video'],
  ['https://youtube.com.example.org/watch?v=demoMatch01', 'not a link'],
  ['https://youtube.com@localhost/watch?v=demoMatch01', 'not a link'],
  ['https://youtube.com/watch?v=demoMatch01%26id=1', 'not a link'],
])('the link %s is refused', async (youtube_url, text) => {
  expect((await importVideo({ action: 'import', youtube_url })).error).toContain(text);
});

test('a film that an admin matches gets its grade and is listed no more', async () => {
  const film = { cinemascore_id: 'test-film', title: 'A Film', grade: 'B-' };
  const films = () => serviceClient().from('cinemascore_films');
  const automatic = { ...film, cinemascore_id: 'automatic', grade: 'D', tmdb_id: 1368337 };
  await films().insert([film, automatic]).throwOnError();
  const listed = async () =>
    (await call(admin, 'admin-match-problems', { action: 'list_cinemascore_unmatched' })).data
      .items;
  expect(await listed()).toContainEqual({ ...film, year: null });

  const match = { action: 'resolve_cinemascore', cinemascore_id: 'test-film', tmdb_id: 1368337 };
  expect((await call(admin, 'admin-match-problems', match)).data).toEqual({});
  expect(await listed()).not.toContainEqual({ ...film, year: null });
  expect((await admin.rpc('get_cinemascore_grade', { p_tmdb_id: 1368337 })).data).toBe('B-');
  await films().delete().in('cinemascore_id', ['test-film', 'automatic']);
});
