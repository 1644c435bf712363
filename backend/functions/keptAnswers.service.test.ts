import { newMember, serviceClient } from '../testing/client';
import { eventually } from '../testing/eventually';

const answers = () => serviceClient().from('tmdb_answers');
const HOUR_MS = 3_600_000;

/** What the proxy answers a new member. */
async function read(path: string) {
  const { client } = await newMember();
  return (await client.functions.invoke('tmdb-proxy', { body: { path } })).data;
}

test('members get the answer that another one got within the hour, and TMDB is asked after it', async () => {
  // No other test asks for this page.
  const path = '/tv/9000019?language=fa-IR&page=1';
  const { name } = await read(path);
  const stored = () => answers().select().eq('path', path).single().throwOnError();
  await eventually(async () => void (await stored()));
  const { data: kept } = await stored();

  const changes = [
    [{}, 'Kept'],
    [{ path: '/tv/2' }, name],
    [{ fresh_until: new Date().toISOString() }, name],
    // The clock was set back since.
    [{ fresh_until: new Date(Date.now() + 2 * HOUR_MS).toISOString() }, name],
  ] as const;
  for (const [change, expected] of changes) {
    const changed = { ...kept, answer: '{"name":"Kept"}', ...change };
    await answers().upsert(changed).throwOnError();
    expect((await read(path)).name).toBe(expected);
  }
});

test('nothing is kept that one member asks for, or longer than TMDB allows', async () => {
  const variables: Record<string, string | undefined> = {
    SUPABASE_URL: process.env.BACKEND_URL,
    SUPABASE_SERVICE_ROLE_KEY: process.env.BACKEND_SERVICE_KEY,
  };
  Object.assign(globalThis, { Deno: { env: { get: (name: string) => variables[name] } } });
  const { keepAnswer } = await import('../../supabase/functions/tmdb-proxy/keptAnswers.ts');

  const shared = [
    '/movie/1?language=fa-IR&append_to_response=videos,credits&include_image_language=fa,en,null',
    '/tv/1/season/2/episode/3/credits',
    '/discover/tv?sort_by=popularity.desc&without_genres=10763%2C10766&vote_count.gte=200&page=1',
  ];
  const own = [
    '/search/tv?query=kept',
    '/find/tt1?external_source=imdb_id&language=fa-IR',
    '/movie/1/account_states?session_id=1',
    `/movie/1?language=${'fa'.repeat(200)}`,
  ];
  const keep = (path: string, control: string, age = '0') =>
    keepAnswer(path, '{}', new Headers({ 'cache-control': control, age }));
  await keep('/tv/4', 'public, max-age=600');
  await answers().update({ fresh_until: '2020-01-01' }).eq('path', '/tv/4').throwOnError();
  for (const path of [...shared, ...own]) await keep(path, 'public, max-age=600');
  await keep('/tv/2', 'no-store');
  await keep('/tv/3', 'public, max-age=600', '600');

  const paths = [...shared, ...own, '/tv/2', '/tv/3', '/tv/4'];
  const { data } = await answers().select('path').in('path', paths).throwOnError();
  expect(data.map(({ path }) => path).sort()).toEqual(shared.sort());
  const { client } = await newMember();
  expect((await client.from('tmdb_answers').select()).error?.code).toBe('42501');
});
