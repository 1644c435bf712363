import { getExternalIds, getSeasonEpisodes, getTvShowRecord } from '@/catalog/tmdb';
import { getEpisodeAirInfo, untilTvMazeHasRoom } from '@/catalog/tvmaze';
import { pause } from '@/core/async/pause';
import { supabase } from '@/core/backend/supabase';
import { DAY_MS, HOUR_MS, localDatePlusDays as day } from '@/core/values/calendarDay';
import { selectActiveWatching } from '@/tracking/continue/selection';
import type { LibraryPatch, LibraryTvRow } from '@/tracking/libraryRow';
import { librarySeries } from '@/tracking/libraryStore';
import { addToLibrary, libraryRow, signInApp } from '@backend/testing/appMember';
import { eventually } from '@backend/testing/eventually';
import { keys } from '@backend/testing/firstSeason';
import { expectWarning } from '@backend/testing/warnings';

import { checkDueSeries, dueSeries, refreshSeries } from './dueSeries';

jest.mock('@/catalog/tmdb');
jest.mock('@/catalog/tvmaze');

const daysAgo = (days: number) => new Date(Date.now() - days * DAY_MS).toISOString();

/** The days from now on which the weekly seasons of a series begin, if they have one, and their lengths. */
type Seasons = [begins: number | null, length: number][];

const FIRST: Seasons[number] = [-500, 10];

const weekOf = (begins: number | null, week: number) =>
  begins === null ? null : day(begins + 7 * week);

function answerWith(seasons: Seasons): void {
  const lists = seasons.map(([begins, length], index) =>
    Array.from({ length }, (_, week) => ({
      season_number: index + 1,
      episode_number: week + 1,
      air_date: weekOf(begins, week),
    })),
  );
  const episodes = lists.flat();
  jest.mocked(getSeasonEpisodes).mockImplementation(async (_, season) => lists[+season - 1] ?? []);
  jest.mocked(getTvShowRecord).mockResolvedValue({
    id: 1,
    first_air_date: episodes[0]?.air_date,
    status: 'Returning Series',
    seasons: seasons.map(([begins, episode_count], index) => ({
      season_number: index + 1,
      episode_count,
      air_date: weekOf(begins, 0),
    })),
    last_episode_to_air: episodes.findLast(({ air_date }) => air_date && air_date <= day(0)),
    next_episode_to_air: episodes.find(({ air_date }) => air_date && air_date > day(0)),
  });
}

/** Caught up with the first season, and last seen by the app 40 days ago. */
const caughtUp = {
  status: 'completed' as const,
  show_status: 'Returning Series',
  watched_episodes: keys(10),
  watched_count: 10,
  aired_episodes: 10,
  total_episodes: 10,
  behind_count: 0,
  last_watched_season: 1,
  last_watched_episode: 10,
  last_aired_season: 1,
  last_aired_episode: 10,
  last_progress_at: daysAgo(40),
  next_checked_at: daysAgo(40),
};
const scheduled = (season: number, episode: number, next_air_date: string) => ({
  up_next_season: season,
  up_next_episode: episode,
  next_season: season,
  next_episode: episode,
  next_air_date,
});
const upNext = (season: number, episode: number) => ({
  up_next_season: season,
  up_next_episode: episode,
});

const IMPORTED = {
  status: 'watching' as const,
  show_status: null,
  aired_episodes: null,
  total_episodes: null,
  last_aired_season: null,
  last_aired_episode: null,
  last_progress_at: daysAgo(6),
  next_checked_at: null,
};

const RUNNING: Seasons = [FIRST, [-15, 8]];
const SPLIT: Seasons = [
  [-500, 5],
  [-460, 5],
];

/** The finale of the first season was listed as two episodes before. */
const SHORTENED: Seasons = [
  [-500, 9],
  [-15, 8],
];
const ANNOUNCED: Seasons = [
  [-500, 9],
  [null, 1],
];
const BEHIND: Seasons = [
  [-90, 6],
  [-30, 4],
];
const SKIPPED_FINALE = {
  watched_episodes: [...keys(5), 'S2E1', 'S2E2', 'S3E1'],
  last_progress_at: daysAgo(6),
};
const WITHOUT_NEWEST: Seasons = [
  [-90, 6],
  [-30, 2],
];
const TWO_SEASONS = {
  watched_episodes: [...keys(5), ...keys(5).map((key) => key.replace('S1', 'S2'))],
  last_watched_season: 2,
  last_watched_episode: 5,
  last_progress_at: daysAgo(6),
};

test.each<[string, LibraryPatch, Seasons, boolean, LibraryPatch]>([
  ['a season that has begun', {}, RUNNING, true, { status: 'watching', ...upNext(2, 1) }],
  [
    'one that a clock a month ahead has checked',
    { next_checked_at: daysAgo(-30) },
    RUNNING,
    true,
    upNext(2, 1),
  ],
  ['a series of an import that was broken off', IMPORTED, RUNNING, true, upNext(2, 1)],
  ['no series without episodes', IMPORTED, [], false, { next_air_date: null }],
  ['a revived series', { show_status: 'Ended' }, RUNNING, true, { status: 'watching' }],
  ['no series on hold', { status: 'on_hold' }, RUNNING, false, { status: 'on_hold' }],
  [
    'a season that was brought forward',
    scheduled(2, 1, day(20)),
    [FIRST, [-1, 8]],
    true,
    { next_episode: 2, next_air_date: day(6) },
  ],
  [
    'no season that was postponed',
    scheduled(2, 1, day(-1)),
    [FIRST, [30, 8]],
    false,
    { status: 'completed', next_air_date: day(30) },
  ],
  [
    'no episode that was postponed without a new date',
    { ...scheduled(1, 11, day(-1)), last_progress_at: daysAgo(8) },
    [FIRST],
    false,
    { status: 'completed', next_air_date: null },
  ],
  [
    'no planned series whose premiere was moved',
    {
      ...{ status: 'planned', watched_episodes: [], watched_count: 0, aired_episodes: null },
      ...{ first_air_date: day(-2), ...scheduled(1, 1, day(-2)) },
    },
    [[40, 8]],
    false,
    { first_air_date: day(40), next_air_date: day(40) },
  ],
  ['no series that was only renumbered', {}, SPLIT, false, { status: 'completed' }],
  ['the season after that', {}, [...SPLIT, [-1, 8]], true, { behind_count: 1, ...upNext(3, 1) }],
  ['the next episode after two seasons were merged', TWO_SEASONS, [[-90, 16]], true, upNext(1, 11)],
  [
    'the first episode after merged seasons, which has the number of a watched one',
    { ...TWO_SEASONS, ...scheduled(2, 1, day(-1)), last_progress_at: daysAgo(40) },
    [
      [-90, 10],
      [-1, 8],
    ],
    true,
    upNext(2, 1),
  ],
  [
    'no watched episode again after a merge with the next season announced',
    TWO_SEASONS,
    [
      [-90, 10],
      [null, 0],
    ],
    false,
    { status: 'completed', behind_count: 0 },
  ],
  ['a season whole after an earlier one lost an episode', {}, SHORTENED, true, upNext(2, 1)],
  [
    'it also to a member who finished the earlier one after its start',
    { last_progress_at: daysAgo(10) },
    SHORTENED,
    true,
    upNext(2, 1),
  ],
  ['no announced season after that, but keeps it for later', {}, ANNOUNCED, false, upNext(2, 1)],
  ['a skipped finale while TMDB is an episode behind', TWO_SEASONS, BEHIND, true, upNext(1, 6)],
  ['one while TMDB lacks the newest season', SKIPPED_FINALE, WITHOUT_NEWEST, true, upNext(1, 6)],
  [
    'one after the next premiere was watched the evening before its date',
    { watched_episodes: [...keys(9), 'S2E1'], last_progress_at: daysAgo(0) },
    [FIRST, [1, 8]],
    true,
    upNext(1, 10),
  ],
  [
    'a skipped episode after two seasons were merged',
    { ...TWO_SEASONS, watched_episodes: TWO_SEASONS.watched_episodes.toSpliced(2, 1) },
    [[-90, 16]],
    true,
    upNext(1, 3),
  ],
])('after weeks away, Home offers %s', async (_, columns, seasons, isOffered, expected) => {
  answerWith(seasons);
  const row = await addToLibrary(await signInApp(), { ...caughtUp, ...columns });
  await refreshSeries(dueSeries([row]));
  const stored = await libraryRow(row.id);
  expect(stored).toMatchObject(expected);
  expect(selectActiveWatching([stored])).toHaveLength(Number(isOffered));
  expect(dueSeries([stored])).toEqual([]);
});

test.each([
  ['that it had finished is completed', 'Ended', 10, 'completed'],
  ['that it had given up stays dropped', 'Ended', 6, 'dropped'],
  [
    'that goes on stays dropped, or its next season would come back',
    'Returning Series',
    10,
    'dropped',
  ],
] as const)('a series put away in another tracker %s', async (_, show_status, watched, status) => {
  answerWith([FIRST]);
  const details = await getTvShowRecord(1);
  jest.mocked(getTvShowRecord).mockResolvedValue({ ...details, status: show_status });
  const watched_episodes = keys(watched);
  const putAway = {
    ...IMPORTED,
    watched_episodes,
    watched_count: watched,
    status: 'dropped' as const,
  };
  const row = await addToLibrary(await signInApp(), putAway);
  await refreshSeries(dueSeries([row]));
  const stored = await libraryRow(row.id);
  expect(stored).toMatchObject({ status });
  expect(dueSeries([{ ...stored, next_checked_at: daysAgo(400), status: 'dropped' }])).toEqual([]);
});

test('after an import each series is checked once, and none waits for one that fails', async () => {
  answerWith([FIRST]);
  const answer = jest.mocked(getTvShowRecord).getMockImplementation()!;
  const unknown = Object.assign(new Error('Not found'), { status: 404 });
  const user_id = await signInApp();
  // The ten watched last always fail, and the ten before them were deleted.
  jest.mocked(getTvShowRecord).mockImplementation(async (id) => {
    if (+id >= 20) return answer(id);
    throw +id < 10 ? new Error('Out of order') : unknown;
  });
  expectWarning('Out of order', 'Not found');
  const imported = Array.from({ length: 60 }, (_, index) => ({
    ...{ ...caughtUp, ...IMPORTED, user_id, media_type: 'tv' as const, tmdb_id: index },
    last_progress_at: daysAgo(index),
  }));
  await supabase.from('watchlist').insert(imported).throwOnError();

  async function visit() {
    jest.mocked(getTvShowRecord).mockClear();
    await librarySeries.load(0);
    await checkDueSeries();
    return jest.mocked(getTvShowRecord).mock.calls.map(([id]) => +id);
  }
  const numbers = (from: number, to: number) =>
    Array.from({ length: to - from }, (_, index) => from + index);
  expect(await visit()).toEqual(numbers(0, 8));
  expect(await visit()).toEqual([...numbers(8, 60), ...numbers(0, 8)]);
  expect(await visit()).toHaveLength(8);
  const done = librarySeries.getRows().filter(({ status }) => status === 'completed');
  expect(done).toHaveLength(40);
});

test("an exact hour that TVmaze can't give yet follows later, and holds no date back", async () => {
  answerWith(RUNNING);
  const airstamp = `${day(6)}T21:00:00+00:00`;
  const next = { season: 2, episode: 4, name: 'Four', airstamp, airdate: day(6) };
  jest.mocked(getExternalIds).mockResolvedValue({ imdb_id: 'tt1' });
  jest.mocked(getEpisodeAirInfo).mockResolvedValueOnce(undefined);
  let release = () => {};
  const hasRoom = new Promise<void>((resolve) => (release = resolve));
  jest.mocked(untilTvMazeHasRoom).mockReturnValueOnce(hasRoom);
  const watched_episodes = [...keys(10), 'S2E1', 'S2E2', 'S2E3'];
  const row = await addToLibrary(await signInApp(), { ...caughtUp, watched_episodes });
  await librarySeries.load(0);
  await checkDueSeries();
  expect(await libraryRow(row.id)).toMatchObject({ next_episode: 4, next_air_date: day(6) });

  // It also takes longer than the check would have waited.
  jest
    .mocked(getEpisodeAirInfo)
    .mockImplementationOnce(() => pause(3200).then(() => ({ last: null, next })));
  release();
  await eventually(async () => {
    const { next_air_stamp } = await libraryRow(row.id);
    expect(Date.parse(next_air_stamp!)).toBe(Date.parse(airstamp));
  });
});

test('each series of a long library has its turn, and none on a second visit within the hour', () => {
  const ended = { ...caughtUp, show_status: 'Ended' };
  let rows = Array.from(
    { length: 2000 },
    (_, index) => ({ ...(index % 4 ? ended : caughtUp), id: `${index}` }) as LibraryTvRow,
  );
  const asked = new Set<string>();
  for (let visit = 0; visit < 100; visit += 1) {
    const now = new Date(Date.now() + visit * 5 * HOUR_MS);
    const due = new Set(dueSeries(rows, now));
    due.forEach(({ id }) => asked.add(id));
    rows = rows.map((row) => (due.has(row) ? { ...row, next_checked_at: now.toISOString() } : row));
    expect(dueSeries(rows, new Date(now.getTime() + HOUR_MS / 2))).toEqual([]);
  }
  expect(asked.size).toBe(rows.length);
});
