/*
 * Tests which rows need catalogue data, in what order and batches it is fetched, and what is kept
 * of it. The catalogue call is mocked throughout, while the last test works on a real library row
 * and cached genre ids in a test backend.
 */
import { getTvClassifyMeta } from '@/catalog/tmdb';
import type { ShowRow } from '@/library/showRow';
import { addToLibrary, libraryRow, signInApp } from '@backend/testing/appMember';
import { serviceClient } from '@backend/testing/client';
import { expectWarning } from '@backend/testing/warnings';

import {
  attachGenreIdsFromRatingsCache,
  enrichWatchlistClassifyMeta,
  needsClassifyMeta,
} from './classifyRows';

// Jest lifts this call above the imports, so the code under test receives the mock as well.
jest.mock('@/catalog/tmdb', () => ({ getTvClassifyMeta: jest.fn() }));
const fetchMeta = jest.mocked(getTvClassifyMeta);

const row = (tmdb_id: number, columns: Partial<ShowRow> = {}) =>
  ({ id: `row ${tmdb_id}`, tmdb_id, status: 'planned', ...columns }) as ShowRow;

// The reset also drops recorded calls and queued results, which matters because the tests count
// calls.
beforeEach(() => {
  fetchMeta.mockReset().mockResolvedValue({
    original_language: 'ja',
    origin_country: [],
    genres: null,
    genre_ids: [16],
  });
});

// A missing language needs a fetch. Japanese, Chinese and Korean, in either case, also need one
// when there are neither genre ids nor genres, and a blank genre text counts as none. Without a
// catalogue id there is nothing to look up.
test.each<[boolean, Partial<ShowRow>]>([
  [true, {}],
  [true, { original_language: 'KO', genres: ' ' }],
  [false, { original_language: 'ko', genres: 'Drama' }],
  [false, { original_language: 'ja', genre_ids: [16] }],
  [false, { original_language: 'fr' }],
  [false, { tmdb_id: 0 }],
])('needs catalogue data to be classified: %s for %j', (needs, columns) => {
  expect(needsClassifyMeta(row(1, columns))).toBe(needs);
});

test('fetches what is being watched first, in batches, and goes on after a failure', async () => {
  const recent = new Date().toISOString();
  const rows = Array.from({ length: 9 }, (_, index) => row(index + 1));
  // Last in the list but first in priority, because it is being watched and has recent progress.
  // Its genres do not spare it the fetch, as the language is missing.
  rows.push(row(10, { status: 'watching', last_progress_at: recent, genres: 'Comedy' }));
  expectWarning('[showCategory] classify meta failed for 10: offline');
  fetchMeta.mockRejectedValueOnce(new Error('offline'));
  const batches: number[] = [];
  const { enriched, patches } = await enrichWatchlistClassifyMeta(rows, {
    limit: 7,
    onBatch: (batch) => batches.push(Object.keys(batch).length),
  });
  // The limit of 7 cuts the ten rows after sorting. Rows of equal priority keep their order.
  expect(fetchMeta.mock.calls.flat()).toEqual([10, 1, 2, 3, 4, 5, 6]);
  // The first batch holds 10, 1, 2, 3 and 4 and loses 10 to the failure, which leaves 4 patches;
  // the second holds 5 and 6.
  expect([enriched, batches]).toEqual([6, [4, 2]]);
  expect(patches['row 1']).toMatchObject({ original_language: 'ja', genre_ids: [16] });
});

test('reports nothing once the run is stale', async () => {
  const onBatch = jest.fn();
  // Turns true with the first fetch, so the five calls of the first batch still go out but their
  // results are dropped.
  const isStale = () => fetchMeta.mock.calls.length > 0;
  const result = await enrichWatchlistClassifyMeta(
    Array.from({ length: 12 }, (_, index) => row(index + 1)),
    { isStale, onBatch },
  );
  expect(result).toEqual({ enriched: 0, patches: {} });
  expect(fetchMeta).toHaveBeenCalledTimes(5);
  expect(onBatch).not.toHaveBeenCalled();
});

test('saves the fetched fields, and uses genre ids that the backend has cached', async () => {
  const show = { tmdb_id: 900_001, title: 'Mushishi', genres: 'Drama' };
  const added = await addToLibrary(await signInApp(), show);
  await enrichWatchlistClassifyMeta([added]);
  // The mock returns null genres, so the row's own "Drama" stays while the language is filled in.
  expect(await libraryRow(added.id)).toMatchObject({ original_language: 'ja', genres: 'Drama' });

  const known = { tmdb_id: 900_001, media_type: 'tv', genre_ids: [16, 18] };
  await serviceClient().from('ratings_cache').upsert(known).throwOnError();
  const unknown = row(900_002);
  const [filled, untouched] = await attachGenreIdsFromRatingsCache([added, unknown]);
  expect(filled).toMatchObject({ title: 'Mushishi', genre_ids: [16, 18] });
  // A row without cached ids is passed on as the same object, not as a copy.
  expect(untouched).toBe(unknown);
  const nothingToFill = [unknown];
  expect(await attachGenreIdsFromRatingsCache(nothingToFill)).toBe(nothingToFill);
});
