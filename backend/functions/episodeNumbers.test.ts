import { countInSeasons } from '../../supabase/functions/tmdb-proxy/episodeNumbers.ts';

const send = jest.spyOn(globalThis, 'fetch');

beforeAll(() => {
  Object.assign(globalThis, { Deno: { env: { get: () => undefined } } });
});
beforeEach(() => send.mockReset());
afterAll(() => send.mockRestore());

const listBeginningWith = (episode_number: number) => async () =>
  Response.json({ episodes: [{ season_number: 2, episode_number }] });

let series = 0;

/** A series whose second season is on, with the numbers of its last and its next episode. */
async function countAiring(
  lengths: number[],
  numbers: (number | null)[],
  path = `/tv/${++series}`,
) {
  const [last, next] = numbers.map(
    (episode_number) => episode_number && { season_number: 2, episode_number },
  );
  const seasons = [3, ...lengths].map((episode_count, season_number) => ({
    season_number,
    episode_count,
  }));
  const details = { seasons, last_episode_to_air: last || null, next_episode_to_air: next || null };
  await countInSeasons(`${path}?language=fa-IR`, details, Date.now() + 5000);
  const { last_episode_to_air, next_episode_to_air } = details;
  return [last_episode_to_air, next_episode_to_air].map((one) => one && one.episode_number);
}

test.each([
  ['that TMDB has counted on', [61, 16], 62, [77, null], [16, null], 1],
  ['counted on and longer than the first', [13, 25], 14, [25, 26], [12, 13], 1],
  ['with an episode that is not in its count yet', [8, 8], 1, [9, null], [9, null], 1],
  ['that ended and was longer than the first', [6, 10], 1, [10, null], [10, null], 0],
  ['that is on', [10, 10], 1, [5, 6], [5, 6], 0],
])('the last episode of a season %s', async (_case, lengths, first, numbers, counted, requests) => {
  send.mockImplementation(listBeginningWith(first));
  expect(await countAiring(lengths, numbers)).toEqual(counted);
  expect(send).toHaveBeenCalledTimes(requests);
});

test('no number is guessed while the season cannot be read, nor for one that is gone', async () => {
  const path = '/tv/7000';
  send.mockImplementation(async () => new Response('', { status: 500 }));
  await expect(countAiring([61, 16], [77, null], path)).rejects.toThrow('500');
  send.mockImplementation(listBeginningWith(62));
  expect(await countAiring([61, 16], [77, null], path)).toEqual([16, null]);
  send.mockImplementation(async () => new Response('', { status: 404 }));
  expect(await countAiring([61, 16], [77, 78])).toEqual([null, null]);
});

test('a season that was announced without episodes is read again', async () => {
  await countInSeasons('/tv/7002/season/2?language=fa-IR', { episodes: [] }, Date.now() + 5000);
  send.mockImplementation(listBeginningWith(62));
  expect(await countAiring([61, 16], [77, null], '/tv/7002')).toEqual([16, null]);
});

test('an episode that has only its number for a name is renamed with it', async () => {
  const names = ['قسمت ۶۲', 'Episode 63', 'Area 51'];
  const episodes = names.map((name, index) => ({
    ...{ season_number: 2, episode_number: 62 + index },
    name,
  }));
  await countInSeasons('/tv/7001/season/2?language=fa-IR', { episodes }, Date.now() + 5000);
  expect(episodes.map(({ name }) => name)).toEqual(['قسمت ۱', 'Episode 2', 'Area 51']);
});
