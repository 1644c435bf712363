import { createClient } from '@supabase/supabase-js';

jest.mock('@supabase/supabase-js', () => ({ createClient: jest.fn() }));

/** The key that the functions use with these variables. */
async function keyFrom(variables: Record<string, string>): Promise<unknown> {
  Object.assign(globalThis, { Deno: { env: { get: (name: string) => variables[name] } } });
  await jest.isolateModulesAsync(async () => {
    await import('../../supabase/functions/_shared/backend.ts');
  });
  return jest.mocked(createClient).mock.lastCall?.[1];
}

test('functions use the new secret key, else the old one, and do not start without any', async () => {
  const old = { SUPABASE_SERVICE_ROLE_KEY: 'old' };
  const both = { ...old, SUPABASE_SECRET_KEYS: '{"default":"new","other":"another"}' };
  expect(await keyFrom(both)).toBe('new');
  expect(await keyFrom(old)).toBe('old');
  await expect(keyFrom({})).rejects.toThrow('SUPABASE_SECRET_KEYS');
});
