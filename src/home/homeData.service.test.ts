import { tmdbFetch } from '@/catalog/tmdbRequest';
import type { NewRow } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { DAY_MS, HOUR_MS } from '@/core/values/calendarDay';
import { checkDueSeries } from '@/tracking/refresh/dueSeries';
import { libraryOf } from '@backend/bench/data/libraryOf';
import { addToLibrary, signInApp } from '@backend/testing/appMember';
import { expectWarning } from '@backend/testing/warnings';

import { fetchHomeData, readRecentlyReleased } from './homeData';

jest.mock('@/catalog/tmdbRequest', () => ({
  ...jest.requireActual('@/catalog/tmdbRequest'),
  tmdbFetch: jest.fn(async () => ({ id: 1 })),
}));

async function visitHome() {
  await fetchHomeData(0);
  // A visit during the checks of the one before hears of what they have brought.
  const found = await Promise.all([checkDueSeries(), checkDueSeries()]);
  expect(found[1]).toBe(found[0]);
  await readRecentlyReleased();
}

test('with 2,000 series, a second visit within the hour asks the catalogue nothing and writes nothing', async () => {
  const user_id = await signInApp();
  const lastMonth = new Date(Date.now() - 30 * DAY_MS);
  const series = libraryOf(2000, lastMonth).map((row) => ({ ...row, user_id }));
  await supabase
    .from('watchlist')
    .insert(series as NewRow<'watchlist'>[])
    .throwOnError();
  await addToLibrary(user_id, { media_type: 'movie', status: 'planned' });

  await visitHome();
  expect(tmdbFetch).toHaveBeenCalled();

  jest.mocked(tmdbFetch).mockClear();
  const requests = jest.spyOn(globalThis, 'fetch');
  const later = Date.now() + HOUR_MS / 2;
  jest.spyOn(Date, 'now').mockReturnValue(later);
  await visitHome();
  expect(tmdbFetch).not.toHaveBeenCalled();
  const sent = requests.mock.calls.map(([url, options]) => `${options?.method ?? 'GET'} ${url}`);
  expect(sent.filter((request) => /^PATCH|\/functions\//.test(request))).toEqual([]);
  jest.restoreAllMocks();
});

test('a catalogue that fails is asked about a few series only, and again at the next visit', async () => {
  const user_id = await signInApp();
  const series = libraryOf(20, new Date()).map((row) => ({
    ...row,
    user_id,
    next_checked_at: null,
  }));
  await supabase
    .from('watchlist')
    .insert(series as NewRow<'watchlist'>[])
    .throwOnError();
  expectWarning('refreshUpcoming failed');
  jest.mocked(tmdbFetch).mockRejectedValue(new Error('Out of order'));
  for (let visit = 0; visit < 2; visit += 1) {
    jest.mocked(tmdbFetch).mockClear();
    await visitHome();
    expect(tmdbFetch).toHaveBeenCalledTimes(8);
  }
});
