/*
 * Runs getAverageRating against a real backend: the service client writes the ratings, and the
 * signed-in app reads them back.
 */
import { signInApp } from '@backend/testing/appMember';
import { serviceClient } from '@backend/testing/client';

import { getAverageRating } from './averageRating';

test('the average counts each rated title of the first 200 once, by type and id', async () => {
  await signInApp();
  await serviceClient()
    .from('ratings_cache')
    .upsert([
      { tmdb_id: 770001, media_type: 'movie', imdb_rating: 8 },
      { tmdb_id: 770001, media_type: 'tv', imdb_rating: 1 },
      { tmdb_id: 770002, media_type: 'movie', imdb_rating: 6 },
      { tmdb_id: 770003, media_type: 'movie', imdb_rating: 0 },
    ])
    .throwOnError();
  const averageOf = (ids: number[]) =>
    getAverageRating(ids.map((tmdbId) => ({ tmdbId, mediaType: 'movie' })));
  // Counted are 8 and 6, so 14 / 2 = 7.0. The repeated id, the series sharing it, the zero and the
  // id with no row written here add nothing.
  expect(await averageOf([770001, 770001, 770002, 770003, 770004])).toBe('7.0');
  // The rated title is number 201, past the limit.
  expect(await averageOf([...Array<number>(200).fill(770003), 770001])).toBeNull();
});
