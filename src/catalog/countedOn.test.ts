import { getEpisodeCredits, getSeasonEpisodes, getTvShowDetails, getTvShowRecord } from './tmdb';
import { tmdbFetch } from './tmdbRequest';

jest.mock('@/core/backend/supabase', () => ({ supabase: {} }));
jest.mock('./tmdbRequest', () => ({ tmdbFetch: jest.fn() }));
jest.mock('./airOverrides', () => ({
  applyEpisodeAirOverrides: async (_id: number, episodes: object[]) => episodes,
  applyTvDetailsAirOverrides: async (_id: number, details: object) => details,
}));

const season = (first: number, count: number) =>
  Array.from({ length: count }, (_, index) => ({
    season_number: 2,
    episode_number: first + index,
  }));

test.each([
  ['counted on from the first one', 62, 16, 77, 16, '/tv/1/season/2/episode/63/credits'],
  ['counted on from a shorter one', 63, 74, 136, 74, '/tv/1/season/2/episode/64/credits'],
  ['whose newest episode TMDB has not counted yet', 1, 8, 9, 9, '/tv/1/season/2/episode/2/credits'],
])('a season %s begins with 1', async (_case, first, count, last, counted, path) => {
  const episodes = season(first, count);
  jest.mocked(tmdbFetch).mockImplementation(async (asked) =>
    asked.includes('/season/2?')
      ? { episodes }
      : {
          seasons: [{ season_number: 2, episode_count: count }],
          last_episode_to_air: { season_number: 2, episode_number: last },
        },
  );
  expect((await getSeasonEpisodes(1, 2))[0]?.episode_number).toBe(1);
  expect((await getTvShowRecord(1)).last_episode_to_air?.episode_number).toBe(counted);
  await getEpisodeCredits(1, 2, 2);
  expect(tmdbFetch).toHaveBeenLastCalledWith(path);
});

test('a series opens while the season that its last episode is counted in cannot be read', async () => {
  const last_episode_to_air = { season_number: 2, episode_number: 77 };
  const series = { seasons: [{ season_number: 2, episode_count: 16 }], last_episode_to_air };
  jest.mocked(tmdbFetch).mockImplementation(async (asked) => {
    if (asked.includes('/season/')) throw new Error('unreachable');
    return series;
  });
  expect(await getTvShowDetails(1)).toEqual({ ...series, lacks_air_overrides: true });
  await expect(getTvShowRecord(1)).rejects.toThrow('unreachable');
});
