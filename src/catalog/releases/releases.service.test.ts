import { localDatePlusDays, utcDate } from '@/core/values/calendarDay';
import { signInApp } from '@backend/testing/appMember';
import { serviceClient } from '@backend/testing/client';
import { badRequest, interceptRequests } from '@backend/testing/requests';

import {
  formatGross,
  getBoxOfficeHeroStats,
  getBoxOfficeMonth,
  getBoxOfficePeriods,
  getBoxOfficeWeek,
  hydrateMovies,
} from './boxOffice';
import {
  getDigitalReleases,
  getTrendingDigitalCount,
  getTrendingDigitalReleases,
} from './digitalReleases';
import { formatMovieScoresLine } from './movieScores';
import { getTheatricalReleases, hydrateTheatricalPopularity } from './theatricalReleases';

const BLOCKED = 1368337;
const service = serviceClient();

beforeAll(signInApp);

test('a blocked, doubtful or coming release is left out without ending the paging', async () => {
  const released = await getTrendingDigitalCount();
  const films = [
    { tmdb_id: BLOCKED, imdb_votes: 9000, imdb_rating: 8, match_confidence: 1 },
    { tmdb_id: 772_001, imdb_votes: 9000, imdb_rating: 8, match_confidence: 0.69 },
    { tmdb_id: 772_002, imdb_votes: 2999, imdb_rating: 7, match_confidence: 0.7 },
    { tmdb_id: 772_003, imdb_votes: 999, imdb_rating: 9, match_confidence: 1 },
    { tmdb_id: 772_004, imdb_votes: 3000, imdb_rating: 4, match_confidence: 1 },
    { tmdb_id: 772_005, imdb_votes: 9000, imdb_rating: 8, release_date: '2099-01-01' },
  ];
  const today = utcDate(new Date());
  for (const film of films) {
    const { tmdb_id, match_confidence = 1, release_date = today, ...rating } = film;
    await service.from('movies').upsert({ tmdb_id }).throwOnError();
    const scores = { tmdb_id, media_type: 'movie', rt_critic: 91, ...rating };
    await service.from('ratings_cache').upsert(scores).throwOnError();
    const release = { tmdb_id, match_confidence, release_date };
    await service.from('digital_releases').insert(release).throwOnError();
  }

  const { items, hasMore } = await getDigitalReleases({ limit: 3 });
  expect([items.map((item) => item.tmdb_id), hasMore]).toEqual([[772_004, 772_003, 772_002], true]);
  expect(formatMovieScoresLine(items[2]!)).toBe('Rotten 91% · IMDb 7.0');
  const trending = await getTrendingDigitalReleases({ limit: 2 });
  expect(trending.map((item) => item.tmdb_id)).toEqual([772_004, 772_002]);
  expect(await getTrendingDigitalCount()).toBe(released + 2);
});

test('cinema releases start today, and a missing popularity is filled in', async () => {
  const { items, hasMore } = await getTheatricalReleases();
  expect([items.length, hasMore]).toEqual([9, true]);
  expect(items.filter((item) => item.release_date! < localDatePlusDays(0))).toEqual([]);

  const [filled] = await hydrateTheatricalPopularity([{ ...items[0]!, popularity: null }]);
  expect(filled?.popularity).toBeGreaterThan(0);
});

test('a week is compared with the one before, and a month sums its weeks', async () => {
  const [stayer, newcomer] = (await getTheatricalReleases()).items.map((item) => item.tmdb_id);
  const line = (tmdb_id: number, week: number, rank: number, weekly: number, world: number) => ({
    ...{ tmdb_id, year: 1999, week, rank, weekly_gross: weekly, worldwide_gross: world },
    created_at: `1999-03-0${week}T00:30:00Z`,
  });
  await service
    .from('box_office_weekly')
    .insert([
      line(stayer!, 1, 1, 10, 50),
      line(stayer!, 2, 2, 20, 80),
      line(newcomer!, 2, 1, 40, 40),
    ])
    .throwOnError();

  const week = { year: 1999, week: 2 };
  expect(await getBoxOfficeWeek(week)).toMatchObject([{ tmdb_id: newcomer }, { tmdb_id: stayer }]);
  expect(await getBoxOfficeHeroStats(week, { year: 1999, week: 1 })).toMatchObject({
    totalWorldwide: 120,
    inTheaters: 2,
    newReleases: 1,
    avgOpening: 30,
  });
  expect(await getBoxOfficeMonth({ year: 1999, month: 3 })).toMatchObject([
    { tmdb_id: stayer, rank: 1, weekly_gross: 30, worldwide_gross: 80 },
    { tmdb_id: newcomer, rank: 2 },
  ]);
});

test('a bare film of the chart is completed, without changing the given rows', async () => {
  const [period] = await getBoxOfficePeriods(1);
  const [top] = await getBoxOfficeWeek(period!);
  const bare = { ...top!, movies: { ...top!.movies!, title: '', imdb_rating: null } };
  const [completed] = await hydrateMovies([bare]);
  expect(completed?.movies?.title).toBeTruthy();
  expect(completed?.movies?.imdb_rating).toBeGreaterThan(0);
  expect(bare.movies.title).toBe('');
});

test('a chart that cannot be read is a failure, not an empty chart', async () => {
  const restore = interceptRequests('GET', '/box_office_weekly', badRequest);
  await expect(getBoxOfficePeriods()).rejects.toThrow('refused');
  await expect(getBoxOfficeWeek({ year: 1999, week: 2 })).rejects.toThrow('refused');
  restore();
});

test('a gross is rounded within its unit', () => {
  const amounts = [null, 0, 950, 1500, 45.6e6, 1e9 - 1, 1e9];
  expect(amounts.map(formatGross)).toEqual([
    null,
    '$0',
    '$950',
    '$1.5K',
    '$45.6M',
    '$1000.0M',
    '$1.0B',
  ]);
});
