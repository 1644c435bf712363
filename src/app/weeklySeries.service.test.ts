import { watchedKeyIncludes } from '@/catalog/episodeKeys';
import { tmdbFetch } from '@/catalog/tmdbRequest';
import { pause } from '@/core/async/pause';
import { DAY_MS, HOUR_MS, utcDate } from '@/core/values/calendarDay';
import { persistWatchlistProgress } from '@/episodes/page/episodeProgress';
import { fetchHomeData, readRecentlyReleased, withRefreshedSeries } from '@/home/homeData';
import type { LibraryTvRow } from '@/tracking/libraryRow';
import { librarySeries } from '@/tracking/libraryStore';
import { addTitleToPlanToWatch } from '@/tracking/planToWatch';
import { releasedProgress } from '@/tracking/progress/statusRules';
import { checkDueSeries } from '@/tracking/refresh/dueSeries';
import { markUpNextWatched } from '@/tracking/ticks/episodeTick';
import { addToLibrary, signInApp } from '@backend/testing/appMember';
import { interceptRequests } from '@backend/testing/requests';

jest.mock('@/catalog/tmdbRequest', () => ({
  ...jest.requireActual('@/catalog/tmdbRequest'),
  tmdbFetch: jest.fn(),
}));
jest.mock('@/catalog/tvmaze', () => ({
  ...jest.requireActual('@/catalog/tvmaze'),
  // The clock stands still, so the wait would last until the next test, and its work disturb that one.
  untilTvMazeHasRoom: async () => {},
}));

/** Hours count from the start of an episode's air date, in UTC. */
type Series = {
  title: string;
  airsAfter: number;
  /** As TVmaze lists it: empty when it knows only the date, null when it lacks the series. */
  airtime: string | null;
  /** When TMDB counts an episode as aired. */
  countedAfter: number;
  /** How many coming episodes TMDB lists. */
  listedAhead: number;
};

/** Their TMDB ids are their places here, from 1. */
const SERIES: Series[] = [
  { title: 'New York', airsAfter: 26, airtime: '21:00', countedAfter: 0, listedAhead: 9 },
  { title: 'Seoul', airsAfter: 12, airtime: '21:00', countedAfter: 24, listedAhead: 1 },
  { title: 'Streaming', airsAfter: 2, airtime: '', countedAfter: 24, listedAhead: 3 },
  { title: 'Not on TVmaze', airsAfter: 19, airtime: null, countedAfter: 6, listedAhead: 1 },
];

const START = Date.parse('2024-01-08');

/** Two seasons of three weeks, with a break after which a series counts as idle. */
const EPISODES = [0, 7, 14, 56, 63, 70].map((day, index) => {
  const startsAt = START + day * DAY_MS;
  return {
    season_number: index < 3 ? 1 : 2,
    episode_number: (index % 3) + 1,
    name: `Week ${index + 1}`,
    air_date: utcDate(new Date(startsAt)),
    startsAt,
  };
});

type Episode = (typeof EPISODES)[number];

const releaseOf = (series: Series, episode: Episode) =>
  episode.startsAt + series.airsAfter * HOUR_MS;

/** What TMDB knows at the current time. It announces a season three weeks ahead. */
async function answerAsTmdb(path: string): Promise<unknown> {
  const [, id, season] = /^\/tv\/(\d+)(?:\/season\/(\d+))?/.exec(path) ?? [];
  const series = SERIES[Number(id) - 1]!;
  const now = Date.now();
  const aired = EPISODES.filter((one) => one.startsAt + series.countedAfter * HOUR_MS <= now);
  const announced = EPISODES.slice(aired.length).filter(
    ({ season_number }) => now > START + (season_number === 1 ? -21 : 35) * DAY_MS,
  );
  const listed = [...aired, ...announced.slice(0, series.listedAhead)];
  const episodesOf = (number: number) => listed.filter((one) => one.season_number === number);
  if (season) return { episodes: episodesOf(Number(season)) };
  const seasons = [1, 2].map((season_number) => ({
    season_number,
    episode_count: episodesOf(season_number).length,
  }));
  return {
    id: Number(id),
    status: aired.length < EPISODES.length ? 'Returning Series' : 'Ended',
    external_ids: { imdb_id: `tt${id}` },
    seasons: seasons.filter(({ episode_count }) => episode_count > 0),
    last_episode_to_air: aired.at(-1) ?? null,
    next_episode_to_air: announced[0] ?? null,
  };
}

async function answerAsTvMaze(address: string): Promise<Response> {
  const id = Number(/(?:tt|shows\/)(\d+)/.exec(address)?.[1]);
  const series = SERIES[id - 1]!;
  const { airtime } = series;
  if (airtime === null) return new Response(null, { status: 404 });
  if (address.includes('lookup')) return Response.json({ id });
  const episodes = EPISODES.map((one) => ({
    season: one.season_number,
    number: one.episode_number,
    airdate: one.air_date,
    airtime,
    airstamp: airtime
      ? new Date(releaseOf(series, one)).toISOString().replace('.000Z', '+00:00')
      : `${one.air_date}T12:00:00+00:00`,
  }));
  if (address.endsWith('/episodes')) return Response.json(episodes);
  const nextAt = episodes.findIndex(({ airstamp }) => Date.parse(airstamp) > Date.now());
  const nextepisode = episodes[nextAt];
  const previousepisode = nextAt < 0 ? episodes.at(-1) : episodes[nextAt - 1];
  return Response.json({ id, _embedded: { previousepisode, nextepisode } });
}

/** Waits until no request follows another, those of background work included. */
async function settle(): Promise<void> {
  const { calls, results } = jest.mocked(fetch).mock;
  for (let seen = -1; seen < calls.length;) {
    seen = calls.length;
    await Promise.allSettled(results.map(({ value }) => value));
    await pause(5);
  }
}

/** Loads Home and completes it as the screen does. */
async function openHome() {
  const home = await fetchHomeData(0);
  await checkDueSeries();
  const released = await readRecentlyReleased();
  await settle();
  const rows = librarySeries.getRows();
  const { continueRows, upNextItems } = withRefreshedSeries(home);
  return { rows, offered: continueRows, upNextItems, released };
}

/** Marks the second episode of a season on its own page, and the others on their card. */
async function watch(row: LibraryTvRow, episode: Episode): Promise<boolean> {
  if (episode.episode_number !== 2) {
    const { ok, enriched } = await markUpNextWatched(row);
    await enriched;
    return ok;
  }
  const page = { item: row, seasonNumber: episode.season_number, episode };
  const wanted = { isWatched: true, isRewatch: false, rowId: row.id };
  return (await persistWatchlistProgress(page, wanted)).isWatched;
}

/** Watches what Home offers and has aired. Returns how many episodes those were, and Home's faults. */
async function watchFromHome() {
  const { rows, offered } = await openHome();
  const faults: string[] = [];
  let watched = 0;
  for (const row of rows) {
    const series = SERIES[row.tmdb_id - 1]!;
    const next = EPISODES.find(
      (one) => !watchedKeyIncludes(row.watched_episodes, one.season_number, one.episode_number),
    );
    if (!next) continue;
    const isOffered = offered.some(({ id }) => id === row.id);
    const hoursOut = (Date.now() - releaseOf(series, next)) / HOUR_MS;
    // Some hours are left to both: the exact time may not be stored yet, and TMDB may be late.
    if (isOffered && hoursOut < -30) faults.push(`${series.title} offers ${next.name} early`);
    if (!isOffered && hoursOut > 24) faults.push(`${series.title} withholds ${next.name}`);
    if (!isOffered || hoursOut < 0) continue;
    if (await watch(row, next)) watched += 1;
    else faults.push(`${series.title} refuses ${next.name}`);
  }
  return { watched, faults };
}

beforeEach(async () => {
  const userId = await signInApp();
  jest.useFakeTimers({
    now: START,
    doNotFake: ['nextTick', 'setImmediate', 'setTimeout', 'clearTimeout', 'queueMicrotask'],
  });
  jest.mocked(tmdbFetch).mockImplementation(answerAsTmdb as typeof tmdbFetch);
  interceptRequests('GET', '/shows', answerAsTvMaze);
  for (const [index, { title }] of SERIES.entries()) {
    const upNext = { up_next_season: 1, up_next_episode: 1 };
    const last_progress_at = new Date().toISOString();
    await addToLibrary(userId, { tmdb_id: index + 1, title, ...upNext, last_progress_at });
  }
});

afterEach(() => jest.restoreAllMocks());

test.each([
  ['S01E01', 0, []],
  ['S01E03', 14, ['S01E02', 'S01E02']],
])('series added hours before %s announce it as the next one', async (next, day, out) => {
  await signInApp();
  jest.setSystemTime(START + day * DAY_MS + 10 * HOUR_MS);
  // TMDB counts New York's episode as aired already, and still lists Seoul's as the next one.
  for (const tmdbId of [1, 2]) {
    await addTitleToPlanToWatch({ tmdbId, mediaType: 'tv', title: SERIES[tmdbId - 1]!.title });
  }
  // A tick before the first check doesn't put it off.
  await librarySeries.load(0);
  const rows = out.length ? librarySeries.getRows() : [];
  for (const item of rows) {
    const page = { item, seasonNumber: 1, episode: EPISODES[0]! };
    await persistWatchlistProgress(page, { isWatched: true, isRewatch: false, rowId: item.id });
  }
  // The hours arrive in the background.
  await openHome();
  const { upNextItems, released } = await openHome();
  expect(upNextItems.map((item) => item.subtitle)).toEqual([next, next]);
  expect(released.map((item) => item.episodeLabel)).toEqual(out);
});

test.each([
  ['a week away, caught up', 8.5, watchFromHome],
  ['two months away, with nothing watched yet', 57.5, openHome],
])('after %s, the first visit of Home shows what the second does', async (_, days, visit) => {
  jest.setSystemTime(START + 30 * HOUR_MS);
  await visit();
  jest.setSystemTime(START + days * DAY_MS);
  const [first, second] = [await openHome(), await openHome()];
  const shown = ({ offered, upNextItems, released }: typeof first) => ({
    offered: offered.map((row) => [row.title, row.up_next_episode, releasedProgress(row).pct]),
    coming: upNextItems.map((item) => [item.title, item.subtitle, item.dateISO]),
    released: released.map((item) => [item.title, item.episodeLabel]),
  });
  expect(shown(first)).toEqual(shown(second));
  const lengths = [first.offered, first.upNextItems, first.released].map(({ length }) => length);
  expect(lengths).toEqual([SERIES.length, SERIES.length, SERIES.length]);
});

test('Home offers weekly episodes once they are out, and then has nothing left to repair', async () => {
  const faults: string[] = [];
  let watchedInAll = 0;
  // First on the evening of the premieres, then at another hour each time.
  for (let now = START + 20 * HOUR_MS; now < START + 77 * DAY_MS; now += 47 * HOUR_MS) {
    jest.setSystemTime(now);
    let round;
    do {
      round = await watchFromHome();
      faults.push(...round.faults);
      watchedInAll += round.watched;
    } while (round.watched > 0);

    const requests = jest.mocked(fetch).mockClear();
    await openHome();
    for (const [address, options] of requests.mock.calls) {
      const isWrite = options?.method === 'PATCH' && String(address).includes('/watchlist');
      if (isWrite) faults.push(`Home writes ${String(options.body)} again`);
    }
  }
  expect(faults).toEqual([]);
  expect(watchedInAll).toBe(SERIES.length * EPISODES.length);
});
