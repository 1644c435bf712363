import { getMovieDetails } from '@/catalog/tmdb';
import { supabase } from '@/core/backend/supabase';
import { localDatePlusDays } from '@/core/values/calendarDay';
import { updateLibraryRow } from '@/tracking/libraryWrites';
import { addToLibrary, libraryRow, signInApp } from '@backend/testing/appMember';
import { serviceClient } from '@backend/testing/client';
import { eventually } from '@backend/testing/eventually';
import { badRequest, interceptRequests } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { fetchHomeDashboard, fetchNowAvailableItems, readReleaseCounts } from './dashboard';

jest.mock('@/catalog/tmdb');

let userId: string;
beforeEach(async () => {
  jest.mocked(getMovieDetails).mockReset().mockResolvedValue({ id: 1 });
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

test('missing release dates are looked up twelve at a time, and each only once', async () => {
  const lookUp = jest.mocked(getMovieDetails);
  lookUp.mockResolvedValue({ id: 1 }).mockResolvedValueOnce({ id: 1, release_date: '2020-02-02' });
  const add = () => addToLibrary(userId, { media_type: 'movie', status: 'planned' });
  const films = await Promise.all(Array.from({ length: 15 }, add));
  for (const lookups of [12, 15, 15]) {
    await fetchNowAvailableItems();
    expect(lookUp).toHaveBeenCalledTimes(lookups);
  }
  const first = films.find((film) => film.tmdb_id === lookUp.mock.calls[0]?.[0]);
  await eventually(async () =>
    expect((await libraryRow(first!.id)).release_date).toBe('2020-02-02'),
  );
});

test('a planned film follows its release or loses its date, but keeps its own date of a release catalogue', async () => {
  const moves = [
    [-3, 60],
    [20, 60],
    [150, 5],
  ].map((days) => days.map((day) => localDatePlusDays(day)));
  moves.push([localDatePlusDays(10), '']);
  const listed = localDatePlusDays(20);
  const dates = new Map<number, string>();
  const add = async ([release_date, moved]: string[]) => {
    const film = await addToLibrary(userId, {
      media_type: 'movie',
      status: 'planned',
      release_date,
    });
    dates.set(film.tmdb_id, moved!);
    return film;
  };
  const films = await Promise.all(moves.map(add));
  const { id, tmdb_id } = await add([listed, localDatePlusDays(-90)]);
  const service = serviceClient();
  await service.from('movies').upsert({ tmdb_id }).throwOnError();
  await service
    .from('theatrical_releases')
    .insert({ tmdb_id, release_date: listed })
    .throwOnError();
  jest.mocked(getMovieDetails).mockImplementation(async (film) => ({
    id: 1,
    release_date: dates.get(Number(film)),
  }));
  const checks = jest.spyOn(globalThis, 'fetch');
  await fetchHomeDashboard();
  for (const film of films) {
    await eventually(async () =>
      expect((await libraryRow(film.id)).release_date).toBe(dates.get(film.tmdb_id) || null),
    );
  }
  await eventually(async () =>
    expect(checks.mock.calls.join()).toContain(
      `theatrical_releases?select=id&tmdb_id=eq.${tmdb_id}`,
    ),
  );
  expect((await libraryRow(id)).release_date).toBe(listed);
});
