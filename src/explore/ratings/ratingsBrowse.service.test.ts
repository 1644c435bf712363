import { signInApp } from '@backend/testing/appMember';
import { badRequest, interceptRequests } from '@backend/testing/requests';

import { browseRatingsLocal, fetchMissingPosters } from './ratingsBrowse';

beforeAll(signInApp);

test('titles match every filter, most voted first, with posters despite a failing table', async () => {
  const restore = interceptRequests('GET', '/movies', badRequest);
  const items = await browseRatingsLocal({ genreId: 'action', minImdb: 6, minRt: NaN });
  restore();
  expect(new Set(items.map((item) => item.media_type))).toEqual(new Set(['movie', 'tv']));
  for (const item of items) {
    expect(item.imdb_rating).toBeGreaterThanOrEqual(6);
    expect(item.genre_ids).toContain(item.media_type === 'tv' ? 10759 : 28);
  }
  const votes = items.map((item) => item.imdb_votes ?? 0);
  expect(votes).toEqual([...votes].sort((a, b) => b - a));

  const film = items.find((item) => item.media_type === 'movie');
  expect(film?.poster_path).toBeUndefined();
  const onPoster = jest.fn();
  await fetchMissingPosters(items, onPoster);
  expect(onPoster).toHaveBeenCalledWith(film, expect.any(String));
});

test('a backend error is thrown, and a genre that series lack asks nothing', async () => {
  const restore = interceptRequests('GET', '/ratings_cache', badRequest);
  await expect(browseRatingsLocal({ year: 2024 })).rejects.toMatchObject({ message: 'refused' });
  expect(await browseRatingsLocal({ genreId: 'horror', mediaType: 'tv' })).toEqual([]);
  restore();
});
