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
