import { buildCatalogue } from '@backend/demo/catalogue/catalogue';
import { createOutside } from '@backend/outside/outside';

import { getEpisodeAirInfo, getShowEpisodeAirstamps, untilTvMazeHasRoom } from './tvmaze';

jest.mock('./tmdb', () => ({}));

const start = new Date('2026-03-10T09:00:00Z');
let clock = start.getTime();
jest.mock('@/core/async/pause', () => ({
  pause: async (ms: number) => {
    clock += ms;
  },
}));

const catalogue = buildCatalogue(start);
const imdbIds = catalogue.allSeries.flatMap(({ isAtTvmaze, imdbId }) =>
  isAtTvmaze && imdbId ? imdbId : [],
);
let statuses: number[] = [];

beforeEach(() => {
  const outside = createOutside({ catalogue, limitsCalls: true, now: () => new Date(clock) });
  statuses = [];
  jest.spyOn(Date, 'now').mockImplementation(() => clock);
  jest.spyOn(globalThis, 'fetch').mockImplementation(async (address) => {
    const response = await outside.handle(new Request(String(address)));
    statuses.push(response!.status);
    return response!;
  });
});

/** Asks for the series at once, and then again for those without an answer. */
async function checkInBackground(ids: string[]): Promise<void> {
  const found = await Promise.all(ids.map((id) => getEpisodeAirInfo(id, [])));
  const left = ids.filter((_, index) => found[index] === undefined);
  if (left.length === ids.length) await untilTvMazeHasRoom();
  if (left.length > 0) await checkInBackground(left);
}

test('checks of many series are never refused, and a page meanwhile has its times at once', async () => {
  const [page, ...checked] = imdbIds;
  const times = checkInBackground([...checked, ...checked, ...checked]);
  expect((await getShowEpisodeAirstamps(page)).size).toBeGreaterThan(0);
  await times;
  expect(new Set(statuses)).toEqual(new Set([200]));

  // Each id was looked up once, and is known from now on.
  statuses = [];
  await checkInBackground(checked);
  expect(statuses).toHaveLength(checked.length);
});

test('a page that was refused has its times when it opens again', async () => {
  for (let call = 0; call < 30; call += 1) await fetch('http://localhost/outside/tvmaze/shows/1');
  const [, id] = imdbIds;
  expect((await getShowEpisodeAirstamps(id)).size).toBe(0);
  clock += 2000;
  expect((await getShowEpisodeAirstamps(id)).size).toBeGreaterThan(0);
});
