import { serviceClient } from '../testing/client';

test('a name in the original language is stored only where there is no other', async () => {
  const variables: Record<string, string | undefined> = {
    SUPABASE_URL: process.env.BACKEND_URL,
    SUPABASE_SERVICE_ROLE_KEY: process.env.BACKEND_SERVICE_KEY,
  };
  Object.assign(globalThis, { Deno: { env: { get: (name: string) => variables[name] } } });
  const { saveNames } = await import('../../supabase/functions/_shared/saveNames.ts');

  const film = serviceClient().from('movies').select('title, runtime').eq('tmdb_id', 1_900_000_007);
  const read = async (title: string, runtime: number) => {
    const details = { title, runtime, original_title: '자두', original_language: 'ko' };
    await saveNames('/movie/1900000007?language=fa-IR', details);
    return (await film.single().throwOnError()).data;
  };
  expect(await read('자두', 90)).toEqual({ title: '자두', runtime: 90 });
  expect(await read('Plum', 90)).toEqual({ title: 'Plum', runtime: 90 });
  // English could not be read this time.
  expect(await read('자두', 95)).toEqual({ title: 'Plum', runtime: 95 });
});
