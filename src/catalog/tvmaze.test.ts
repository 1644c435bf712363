import { getEpisodeAirInfo } from './tvmaze';

jest.mock('./airOverrides', () => ({
  applyEpisodeAirOverrideRows: (episodes: object[]) => episodes,
}));
jest.mock('./tmdb', () => ({}));
jest.mock('@/core/async/pause', () => ({ pause: async () => {} }));

test('an air time is asked for again after TVmaze has refused so many requests at once', async () => {
  const refused = () => new Response(null, { status: 429 });
  const airstamp = '2024-01-09T02:00:00+00:00';
  const previousepisode = {
    season: 1,
    number: 2,
    airdate: '2024-01-08',
    airtime: '21:00',
    airstamp,
  };
  const requests = jest
    .spyOn(globalThis, 'fetch')
    .mockResolvedValueOnce(refused())
    .mockResolvedValueOnce(Response.json({ id: 7 }))
    .mockResolvedValueOnce(refused())
    .mockResolvedValueOnce(Response.json({ id: 7, _embedded: { previousepisode } }));
  expect(await getEpisodeAirInfo('tt7', [])).toMatchObject({ last: { airstamp } });
  expect(requests).toHaveBeenCalledTimes(4);
});
