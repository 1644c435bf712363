import { getSeasonEpisodes, getTvShowRecord } from '@/catalog/tmdb';
import type { NewRow } from '@/core/backend/database';
import { HOUR_MS, localDatePlusDays as day } from '@/core/values/calendarDay';
import { addToLibrary, libraryRow, signInApp } from '@backend/testing/appMember';
import { serviceClient } from '@backend/testing/client';
import { eventually } from '@backend/testing/eventually';

import { fetchUpcomingMovies, fetchUpcomingShows, fetchUpNext } from './upcoming';

jest.mock('@/catalog/tmdb');

let userId: string;
const add = (columns: Partial<NewRow<'watchlist'>>) => addToLibrary(userId, columns);
const episode = (number: number, days: number) => ({
  season_number: 2,
  episode_number: number,
  name: `Episode ${number}`,
  air_date: day(days),
});

beforeEach(async () => {
  userId = await signInApp();
  jest.mocked(getSeasonEpisodes).mockResolvedValue([]);
  jest.mocked(getTvShowRecord).mockResolvedValue({ id: 1 });
});

test('an episode is upcoming until its instant, or without one until its day', async () => {
  const soon = new Date(Date.now() + HOUR_MS).toISOString().replace('12:00:00', '12:00:01');
  await add({ next_air_date: day(4), next_season: 12, next_episode: 1 });
  await add({ next_air_date: day(-1), next_air_stamp: soon, next_season: 3 });
  await add({ next_air_date: day(0) });
  await add({ next_air_date: day(2), status: 'on_hold' });
  await add({ next_air_date: day(2), status: null, is_favorite: true });
  expect(await fetchUpcomingShows()).toMatchObject([
    { dateISO: day(-1), subtitle: 'New Episode', badge: 'New Episode' },
    { dateISO: day(4), subtitle: 'S12E01', badge: 'Season Premiere' },
  ]);
});

test('a film is dated by its earliest coming release, and pages end', async () => {
  const tmdb_id = 771_001;
  await serviceClient().from('movies').upsert({ tmdb_id }).throwOnError();
  const releases = [-2, 9, 3].map((days) => ({
    tmdb_id,
    release_date: day(days),
    provider: 'Reel',
  }));
  await serviceClient().from('digital_releases').insert(releases).throwOnError();
  await add({ media_type: 'movie', tmdb_id, release_date: day(-40) });
  await add({ media_type: 'movie', release_date: day(5) });
  await add({ media_type: 'movie', release_date: day(0) });
  await add({ media_type: 'movie', release_date: day(1), status: 'completed' });
  await add({ media_type: 'movie', release_date: day(1), status: null, is_favorite: true });

  expect(await fetchUpcomingMovies({ limit: 1 })).toMatchObject({
    items: [{ dateISO: day(3), releaseKind: 'digital', provider: 'Reel' }],
    hasMore: true,
  });
  const rest = await fetchUpcomingMovies({ limit: 0, offset: 1 });
  expect(rest).toMatchObject({ items: [{ dateISO: day(5) }], hasMore: false });
  expect(rest.items[0]).not.toHaveProperty('releaseKind');
});

test('up next keeps a series ahead of a film of its day and saves its air instant', async () => {
  const airstamp = `${day(2)}T18:00:00.000Z`;
  jest.mocked(getSeasonEpisodes).mockResolvedValue([{ ...episode(4, 2), airstamp }]);
  const next_checked_at = new Date().toISOString();
  const dated = { next_air_date: day(2), next_season: 2, next_episode: 4 };
  const series = await add({ ...dated, next_checked_at });
  await add({ media_type: 'movie', release_date: day(2) });
  await add({ media_type: 'movie', release_date: day(3) });
  expect(await fetchUpNext({ limit: 2 })).toMatchObject([{ airstamp }, { badge: 'Release' }]);
  await eventually(async () => expect((await libraryRow(series.id)).next_air_stamp).not.toBeNull());
});
