import { clearEpisodeAirOverrideCache } from '@/catalog/airOverrides';
import { getSeasonalAnime } from '@/catalog/seasonalAnime';
import { getTvShowDetails } from '@/catalog/tmdb';
import type { NewRow } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { getEpoch } from '@/core/loading/epochs';
import { addToLibrary, libraryRow, signInApp } from '@backend/testing/appMember';
import {
  badRequest,
  holdResponses,
  interceptRequests,
  loseResponses,
} from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { librarySeries } from './libraryStore';
import { removeUnusedRow } from './libraryWrites';
import { addTitleToPlanToWatch, removeTitleFromPlanToWatch } from './planToWatch';
import {
  addSeasonalToWatchlist,
  getTrackedSeasonalIds,
  removeSeasonalFromWatchlist,
} from './seasonalWatchlist';
import { getTrackedTmdbIds } from './trackedTitles';

const library = async () => (await supabase.from('watchlist').select().throwOnError()).data;

test('a title is planned once and taken out again', async () => {
  await signInApp();
  const series = { tmdbId: 9000001, mediaType: 'tv', title: '', releaseDate: '2021-03-04' };
  expect(await addTitleToPlanToWatch(series)).toEqual({ ok: true, duplicate: false });
  expect(await addTitleToPlanToWatch(series)).toEqual({ ok: true, duplicate: true });
  const [row] = await library();
  expect(row).toMatchObject({ status: 'planned', title: 'Untitled', first_air_year: 2021 });
  expect(row?.total_episodes).toBeGreaterThan(1);
  expect(row?.poster_path).toEqual(expect.any(String));

  expect([...(await getTrackedTmdbIds([9000001, 9000002]))]).toEqual([9000001]);
  // The film of the same id is another title.
  expect((await getTrackedTmdbIds([9000001], 'movie')).size).toBe(0);
  expectWarning('[progress] watchlist load failed: refused');
  librarySeries.invalidate();
  const restore = interceptRequests('GET', '/watchlist', badRequest);
  await expect(getTrackedTmdbIds([9000001]).finally(restore)).rejects.toBeDefined();

  expect(await removeTitleFromPlanToWatch(9000001, 'tv')).toEqual({ ok: true, duplicate: false });
  expect(await library()).toEqual([]);
  expect(await removeTitleFromPlanToWatch(9000001, 'tv')).toEqual({ ok: true, duplicate: false });
});

test('a series that is planned from a list is in Upcoming at once, under a poster of TMDB', async () => {
  await signInApp();
  const { next_episode_to_air: next } = await getTvShowDetails(9000007);
  const posterPath = 'https://streaming.test/poster.jpg';
  await addTitleToPlanToWatch({ tmdbId: 9000007, mediaType: 'tv', title: '', posterPath });
  expect(await library()).toMatchObject([
    { next_air_date: next!.air_date, poster_path: expect.stringMatching(/^\//) },
  ]);
});

test("a series planned while the admins' air dates cannot be read waits for its schedule", async () => {
  await signInApp();
  clearEpisodeAirOverrideCache();
  const restore = interceptRequests('GET', '/tmdb_episode_air_overrides', badRequest);
  await addTitleToPlanToWatch({ tmdbId: 9000012, mediaType: 'tv', title: '' }).finally(restore);
  const unknown = { next_air_date: null, next_checked_at: null };
  expect(await library()).toMatchObject([{ ...unknown, total_episodes: 18 }]);
});

test('a slow read of the library does not take back the mark of a title added meanwhile', async () => {
  await signInApp();
  const title = { tmdbId: 9000001, mediaType: 'tv' } as const;
  const reads = holdResponses('GET', '/watchlist');
  const ids = getTrackedTmdbIds([title.tmdbId]);
  await reads.arrival;
  await addTitleToPlanToWatch({ ...title, title: '' });
  reads.release();
  expect([...(await ids)]).toEqual([9000001]);
});

test('an add or remove whose response is lost counts, and makes the lists reload', async () => {
  await signInApp();
  const epoch = getEpoch('watchlist');
  const add = () => addTitleToPlanToWatch({ tmdbId: 9000001, mediaType: 'tv', title: '' });
  let restore = loseResponses('POST', '/watchlist');
  expect(await add()).toEqual({ ok: true, duplicate: false });
  expect(await add().finally(restore)).toEqual({ ok: true, duplicate: true });
  expect(await library()).toHaveLength(1);
  expect(getEpoch('watchlist')).toBeGreaterThan(epoch);

  restore = loseResponses('DELETE', '/watchlist');
  const removed = await removeTitleFromPlanToWatch(9000001, 'tv').finally(restore);
  expect(removed).toEqual({ ok: true, duplicate: false });
});

test('no remove deletes a title that is being watched', async () => {
  const row = await addToLibrary(await signInApp(), { status: 'watching', watched_count: 100 });
  expect(await removeTitleFromPlanToWatch(row.tmdb_id, 'tv')).toEqual({
    ok: true,
    duplicate: true,
  });
  expect(await removeSeasonalFromWatchlist({ tmdb_id: row.tmdb_id })).toMatchObject({
    duplicate: true,
  });
  for (const use of ['planned', 'favorite'] as const)
    expect(await removeUnusedRow(row, use)).toBe(false);
  expect(await libraryRow(row.id)).toEqual(row);
});

test('a favourite goes on and off the plan although the responses are lost', async () => {
  const columns = { tmdb_id: 9000001, is_favorite: true, status: 'planned' } as const;
  const row = await addToLibrary(await signInApp(), columns);
  const title = { tmdbId: row.tmdb_id, mediaType: row.media_type, title: '' };
  const restore = loseResponses('PATCH', '/watchlist');
  const off = await removeTitleFromPlanToWatch(title.tmdbId, title.mediaType);
  const on = await addTitleToPlanToWatch(title).finally(restore);
  expect([off, on]).toEqual(Array(2).fill({ ok: true, duplicate: false }));
  expect(await libraryRow(row.id)).toMatchObject({ is_favorite: true, status: 'planned' });
});

test.each<[string, Partial<NewRow<'watchlist'>>]>([
  ['is left alone', { is_favorite: true, media_type: 'movie', watched_count: 1 }],
  ['is left alone', { rewatch_count: 1 }],
  ['is left alone', { watched_episodes: ['S0E1'] }],
  ['stays a favourite', { is_favorite: true }],
])('a planned title %s when it is taken off the plan: %o', async (outcome, columns) => {
  const planned = { tmdb_id: 9000001, status: 'planned' } as const;
  const row = await addToLibrary(await signInApp(), { ...planned, ...columns });
  const { id, revision, changed_at, progress_started_at, ...stored } = row;
  const title = { tmdbId: row.tmdb_id, mediaType: row.media_type };
  const isKept = outcome === 'is left alone';
  const result = { ok: true, duplicate: isKept };

  for (let tap = 0; tap < 2; tap += 1)
    expect(await removeTitleFromPlanToWatch(title.tmdbId, title.mediaType)).toEqual(result);
  const status = isKept ? 'planned' : null;
  expect(await libraryRow(id)).toMatchObject({ ...stored, status });
  const isTracked = async () => (await getTrackedTmdbIds([title.tmdbId], title.mediaType)).size;
  expect(await isTracked()).toBe(Number(isKept));

  expect(await addTitleToPlanToWatch({ ...title, title: '', posterPath: null })).toEqual(result);
  expect(await libraryRow(id)).toMatchObject(stored);
  expect(await isTracked()).toBe(1);
});

test('the stored season stands in for the function, and an entry is matched before it is added', async () => {
  await signInApp();
  // The season may have turned since the demo data was made; a first read stores its page.
  const { season, year } = await getSeasonalAnime();
  const restore = interceptRequests('POST', 'get-anilist-seasonal', badRequest);
  const page = await getSeasonalAnime({ season, year });
  await expect(getSeasonalAnime({ year: 1950 })).rejects.toThrow();
  restore();
  expect(page.fromCache).toBe(true);

  const entry = page.items.find((item) => item.tmdb_id && item.episodes)!;
  const unmatched = { title: entry.title, episodes: entry.episodes };
  expect(await addSeasonalToWatchlist(unmatched)).toMatchObject({
    ok: true,
    item: { tmdb_id: entry.tmdb_id },
  });
  expect(await library()).toMatchObject([{ status: 'planned', total_episodes: entry.episodes }]);
  expect([...(await getTrackedSeasonalIds(page.items))]).toEqual([entry.tmdb_id]);
  expect(await addSeasonalToWatchlist({ title: 'zzzz qqqq' })).toMatchObject({ ok: false });
});
