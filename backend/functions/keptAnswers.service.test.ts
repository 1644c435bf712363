import { newMember, serviceClient } from '../testing/client';

test('an answer serves all members for as long as TMDB says that it stays the same', async () => {
  const variables: Record<string, string | undefined> = {
    SUPABASE_URL: process.env.BACKEND_URL,
    SUPABASE_SERVICE_ROLE_KEY: process.env.BACKEND_SERVICE_KEY,
  };
  Object.assign(globalThis, { Deno: { env: { get: (name: string) => variables[name] } } });
  const { keepAnswer } = await import('../../supabase/functions/tmdb-proxy/keptAnswers.ts');

  const { client } = await newMember();
  const read = async (path: string) =>
    (await client.functions.invoke('tmdb-proxy', { body: { path } })).data;
  const kept = { name: 'Kept' };
  const keep = (path: string, seconds: number) => {
    const headers = new Headers({ 'cache-control': `public, max-age=${seconds}` });
    return keepAnswer(path, JSON.stringify(kept), headers);
  };
  const answers = () => serviceClient().from('tmdb_answers');
  // TMDB lets nobody keep the first, and the second holds a member's words.
  const unkept = ['/tv/2', '/search/tv?query=kept'];
  await keep(unkept[0]!, 0);
  await keep(unkept[1]!, 600);
  expect((await answers().select().in('path', unkept).throwOnError()).data).toEqual([]);

  // The stand-in doesn't know this series. Another path takes its slot, then its answer grows old.
  for (const change of [{ path: '/tv/3' }, { fresh_until: new Date().toISOString() }]) {
    await keep('/tv/1', 600);
    expect(await read('/tv/1')).toEqual(kept);
    await answers().update(change).eq('path', '/tv/1').throwOnError();
    expect(await read('/tv/1')).toBeNull();
  }
});
