import { getTmdbCacheTtl, tmdbFetch } from './tmdbRequest';

jest.mock('@/core/backend/supabase', () => ({
  supabase: {
    auth: {
      onAuthStateChange: jest.fn(),
      getSession: async () => ({ data: { session: { access_token: 'token' } } }),
    },
  },
}));

test.each([
  ['/search/person?query=a', 0.5],
  ['/trending/tv/week?page=1', 10],
  ['/discover/movie?page=1', 10],
  ['/person/popular?language=fa-IR&page=1', 10],
  ['/movie/popular?page=1', 10],
  ['/TV/42?language=fa-IR', 30],
  // A title's own parts live as long as the title.
  ['/tv/42/season/1?language=fa-IR', 30],
  ['/movie/42/images?include_image_language=en,null', 30],
  ['/tv/42/external_ids', 30],
  ['/find/tt1?external_source=imdb_id', 360],
  ['/person/42?append_to_response=combined_credits,images', 360],
  ['/collection/42', 360],
  ['/watch/providers/movie?watch_region=US', 10],
])('the answer to %s counts for %d minutes', (path, minutes) => {
  expect(getTmdbCacheTtl(path)).toBe(minutes * 60_000);
});

test('a timeout has its own text, whatever the platform calls an aborted request', async () => {
  jest.useFakeTimers();
  jest
    .spyOn(globalThis, 'fetch')
    .mockImplementation(
      (_, init) =>
        new Promise((_, reject) =>
          init?.signal?.addEventListener('abort', () =>
            reject(new Error('fetch failed: Fetch request has been canceled')),
          ),
        ),
    );
  const failure = tmdbFetch('/tv/1').catch((error: Error) => error.message);
  await jest.advanceTimersByTimeAsync(10_000);
  expect(await failure).toBe('No response from the TMDB proxy. Check your connection.');
  jest.useRealTimers();
});
