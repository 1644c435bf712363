import { expectWarning } from '@backend/testing/warnings';

import { getTvdbEpisodeStill } from './thetvdb';

afterEach(() => {
  jest.useRealTimers();
  jest.restoreAllMocks();
});

test.each([
  ['/login', '[tvdb] login failed'],
  ['/episodes', '[tvdb] request failed'],
])('a request to %s that hangs ends without a still', async (path, warning) => {
  expectWarning(warning);
  jest.useFakeTimers();
  jest
    .spyOn(globalThis, 'fetch')
    .mockImplementation(async (address) =>
      String(address).includes(path)
        ? new Promise<Response>(() => {})
        : new Response(JSON.stringify({ data: { token: 'token' } })),
    );
  const still = getTvdbEpisodeStill(7, 1, 1);
  await jest.advanceTimersByTimeAsync(10_000);
  expect(await still).toBeNull();
});

test('another episode that has the same number at TheTVDB lends no still', async () => {
  const listed = { seasonNumber: 2, number: 1, aired: '1999-12-29', image: 'https://other.test/1' };
  jest
    .spyOn(globalThis, 'fetch')
    .mockImplementation(async () =>
      Response.json({ data: { token: 'token', episodes: [listed] } }),
    );
  expect(await getTvdbEpisodeStill(7, 2, 1, '2001-03-21')).toBeNull();
  expect(await getTvdbEpisodeStill(7, 2, 1, '1999-12-30')).toBe(listed.image);
});
