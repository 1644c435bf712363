import type * as Client from '@/core/backend/supabase';

const mockCrypto = globalThis.crypto;
jest.mock('expo-crypto', () => ({
  getRandomValues: (array: Uint32Array<ArrayBuffer>) => mockCrypto.getRandomValues(array),
  digest: (algorithm: string, data: BufferSource) => mockCrypto.subtle.digest(algorithm, data),
}));

test('where there is no Web Crypto, a Google sign-in still sends only the hash of its secret', async () => {
  Reflect.deleteProperty(globalThis, 'crypto');
  const { supabase } = jest.requireActual<typeof Client>('@/core/backend/supabase');
  const { data } = await supabase.auth.signInWithOAuth({
    provider: 'google',
    options: { skipBrowserRedirect: true },
  });
  const query = new URL(data.url!).searchParams;
  expect(query.get('code_challenge_method')).toBe('s256');
  expect(query.get('code_challenge')).toHaveLength(43);
});
