import { getTvShowRecord } from '@/catalog/tmdb';
import { supabase } from '@/core/backend/supabase';
import { localDatePlusDays } from '@/core/values/calendarDay';
import { updateLibraryRow } from '@/tracking/libraryWrites';
import { addToLibrary, libraryRow, signInApp } from '@backend/testing/appMember';
import { serviceClient } from '@backend/testing/client';
import { eventually } from '@backend/testing/eventually';
import { badRequest, interceptRequests } from '@backend/testing/requests';
import { awaitWarnings, expectWarning } from '@backend/testing/warnings';

import { fetchHomeDashboard, readReleaseCounts } from './dashboard';

jest.mock('@/catalog/tmdb');

let userId: string;
beforeEach(async () => {
  jest.mocked(getTvShowRecord).mockReset().mockResolvedValue({ id: 1 });
  userId = await signInApp();
});
afterEach(() => {
  jest.restoreAllMocks();
});

const addSeries = () =>
  addToLibrary(userId, {
    total_episodes: 8,
    aired_episodes: 3,
    behind_count: 2,
    watched_count: 1,
    watched_episodes: ['S1E1'],
    up_next_season: 1,
    up_next_episode: 2,
    last_progress_at: new Date().toISOString(),
    next_air_date: localDatePlusDays(3),
    next_checked_at: new Date().toISOString(),
  });

test('the dashboard fills its lists, and after a write reads only the written row', async () => {
  const series = await addSeries();
  await addToLibrary(userId, {
    media_type: 'movie',
    status: 'planned',
    created_at: localDatePlusDays(-30),
    release_date: localDatePlusDays(-5),
  });
  await supabase.from('profiles').update({ last_seen_trailers_at: '2000-01-01' }).eq('id', userId);

  expect(await fetchHomeDashboard()).toMatchObject({
    continueItems: [{ key: `tv-${series.id}`, aired: 3, watched: 1 }],
    nowAvailableItems: [{ badge: 'In Theaters' }],
    upNextItems: [{ id: series.id }],
    cutShort: false,
  });
  const { theaterCount, trailerCount, digitalCount } = readReleaseCounts();
  expect(await theaterCount).toBe(3);
  expect(Math.min(await trailerCount, await digitalCount)).toBeGreaterThan(0);

  await updateLibraryRow(series.id, { title: 'Renamed' });
  const requests = jest.spyOn(globalThis, 'fetch');
  expect((await fetchHomeDashboard()).continueItems).toMatchObject([{ title: 'Renamed' }]);
  const urls = requests.mock.calls.map(([url]) => String(url));
  expect(urls.filter((url) => url.includes('/watchlist?') && !url.includes('&id=in.'))).toEqual([]);
});

test.each([
  [
    '/digital_releases',
    ['[homeDashboard] digital query failed', '[upcoming] digital dates failed'],
    { continueCount: 1, cutShort: false, lacksDigitalDates: true },
  ],
  ['/watchlist', ['[progress] watchlist load failed'], { continueCount: 0, cutShort: true }],
])('a failed read of %s leaves the rest intact', async (path, warnings, expected) => {
  expectWarning(...warnings);
  await addSeries();
  await addToLibrary(userId, {
    media_type: 'movie',
    status: 'planned',
    release_date: localDatePlusDays(-5),
  });
  interceptRequests('GET', path, badRequest);
  expect(await fetchHomeDashboard()).toMatchObject(expected);
});

test('a planned film follows its release, but keeps a later one that is listed or has come', async () => {
  type Days = number | null;
  // In days from today: the stored date, TMDB's, what it becomes, and the listed cinema and digital releases.
  const cases: [Days, Days, Days, Days?, Days?][] = [
    [20, 10, 20, 20],
    [20, 18, 18, null, 60],
    [20, -90, 20, 15, 20],
    [-5, null, -5, -5],
    [20, 40, 40, 20],
    [20, -90, 35, 35],
    [-5, -90, -5],
    [null, 60, 60],
    [-90, 60, 60],
    [150, 5, 5],
    [10, null, null],
    [-5, null, null],
  ];
  const service = serviceClient();
  const day = (days: Days) => (days === null ? null : localDatePlusDays(days));
  const films = cases.map(async ([stored, first, , cinema, digital], index) => {
    const tmdb_id = 775_001 + index;
    const film = { tmdb_id, release_date: day(first), last_tmdb_sync: new Date().toISOString() };
    await service.from('movies').upsert(film).throwOnError();
    const listed = { theatrical_releases: cinema, digital_releases: digital };
    for (const table of ['theatrical_releases', 'digital_releases'] as const) {
      const release = { tmdb_id, release_date: day(listed[table] ?? null) };
      if (release.release_date) await service.from(table).insert(release).throwOnError();
    }
    const columns = { media_type: 'movie', status: 'planned', release_date: day(stored) } as const;
    return addToLibrary(userId, { tmdb_id, created_at: localDatePlusDays(-200), ...columns });
  });
  const rows = await Promise.all(films);
  expectWarning('[homeDashboard] backfill failed');
  const restore = interceptRequests('POST', '/functions/', badRequest);
  await fetchHomeDashboard();
  await awaitWarnings();
  restore();
  await fetchHomeDashboard();
  await eventually(async () => {
    const read = await Promise.all(rows.map(({ id }) => libraryRow(id)));
    expect(read.map((row) => row.release_date)).toEqual(cases.map(([, , date]) => day(date)));
  });

  const requests = jest.spyOn(globalThis, 'fetch');
  await fetchHomeDashboard();
  expect(requests.mock.calls.join()).not.toContain('/functions/');
});
