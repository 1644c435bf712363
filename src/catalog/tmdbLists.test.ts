import { tmdbList } from './tmdbLists';
import { tmdbFetch } from './tmdbRequest';

jest.mock('./tmdbRequest', () => ({ TMDB_LANGUAGE: 'fa-IR', tmdbFetch: jest.fn() }));

test('popular series are asked for without news, talk shows and soaps', async () => {
  jest.mocked(tmdbFetch).mockResolvedValue({ results: [{ id: 1 }], total_results: 1 });
  expect([...(await tmdbList('tv', 'popular', 2))]).toEqual([{ id: 1, media_type: 'tv' }]);
  await tmdbList('movie', 'popular');
  expect(jest.mocked(tmdbFetch).mock.calls).toEqual([
    [expect.stringMatching(/^\/discover\/tv\?.*without_genres=.*&language=fa-IR&page=2$/)],
    ['/movie/popular?language=fa-IR&page=1'],
  ]);
});
