import AsyncStorage from '@react-native-async-storage/async-storage';

import * as tmdbTitles from '@/catalog/tmdb';
import * as pauses from '@/core/async/pause';
import { supabase } from '@/core/backend/supabase';
import { getEpoch } from '@/core/loading/epochs';
import { getActivityFeed, getActivityFeedPage } from '@/gamification/activity/activityFeed';
import { translate } from '@/i18n/i18n';
import { textEntry } from '@/importers/files/entries';
import { unzipTextFiles } from '@/importers/files/unzip';
import { selectActiveWatching } from '@/tracking/continue/selection';
import { librarySeries } from '@/tracking/libraryStore';
import { dueSeries, refreshSeries } from '@/tracking/refresh/dueSeries';
import { markUpNextWatched } from '@/tracking/ticks/episodeTick';
import { addToLibrary, libraryRow, signInApp } from '@backend/testing/appMember';
import { keys as firstSeason } from '@backend/testing/firstSeason';
import {
  badRequest,
  gatewayTimeout,
  interceptRequests,
  lostConnection,
  loseResponses,
  refusedWrite,
  tooManyRequests,
} from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { clearTvTimeMatchCache } from './matchCache';
import { categorizeFiles } from './read/readExport';
import { runTvTimeImport } from './runTvTimeImport';

const [GLASS_ORCHARD, NORTHBOUND, NIGHT_DESK_US, NIGHT_DESK_GB] = [
  9000003, 9000004, 9000031, 9000032,
];
const [GLASSMAKER, QUIET_BID] = [8000019, 8000023];

const HEADERS = {
  shows: 'tv_show_name,nb_episodes_seen,is_followed',
  watches: 'key,series_name,season_number,episode_number,created_at,s_id',
  films: 'movie_name,entity_type,type,created_at',
  lists: 'name,description,is_public,objects',
  comments: 'text,entity_type,movie_name,created_at,series_name',
};

async function run(
  files: Partial<Record<keyof typeof HEADERS, string[]>>,
  options?: Parameters<typeof runTvTimeImport>[1],
) {
  const entries = Object.entries(files).map(([kind, rows]) =>
    textEntry(`${kind}.csv`, [HEADERS[kind as keyof typeof HEADERS], ...rows].join('\n')),
  );
  return runTvTimeImport(await categorizeFiles(entries), options);
}

async function sample() {
  const response = await fetch(`${process.env.BACKEND_URL}/imports/tvtime.zip`);
  return categorizeFiles(await unzipTextFiles(new Uint8Array(await response.arrayBuffer())));
}

async function countOf(table: 'watch_log' | 'xp_events', tmdbId?: number) {
  const request = supabase.from(table).select('*', { count: 'exact', head: true });
  return (await request.match(tmdbId ? { tmdb_id: tmdbId } : {}).throwOnError()).count;
}

let userId: string;
beforeEach(async () => {
  jest.spyOn(pauses, 'pause').mockResolvedValue();
  userId = await signInApp();
  await clearTvTimeMatchCache();
});
afterEach(() => jest.restoreAllMocks());

test('the sample export arrives whole, earns no XP, and a second run adds nothing', async () => {
  const data = await sample();
  const watches = data.trackingParsedForLog?.parsed.length ?? 0;
  const xpBefore = await countOf('xp_events');
  const first = await runTvTimeImport(data);
  expect(first).toMatchObject({
    added: 53,
    logStats: { matched: 52, entries: watches, inserted: watches },
    movies: { added: 54, notFound: [] },
    lists: { listsCreated: 2, itemsAdded: 15, notFound: 1 },
    comments: { added: 9 },
  });
  expect(first.notFound).toHaveLength(3);
  // One under its Persian title, two of the same name.
  for (const id of [GLASS_ORCHARD, NIGHT_DESK_US, NIGHT_DESK_GB])
    expect(await countOf('watch_log', id)).toBe(8);
  expect(await countOf('xp_events')).toBe(xpBefore);
  const latest = await getActivityFeed(userId, { limit: 100 });
  const { entries } = await getActivityFeedPage(userId, { pageSize: 900 });
  const steps = [...latest.map(({ primary }) => primary), ...entries].map(({ type }) => type);
  expect([...new Set(steps)].sort()).toEqual(['watched_episode', 'watched_movie']);

  expect(await runTvTimeImport(data)).toMatchObject({
    added: 0,
    updated: 53,
    logStats: { inserted: 0 },
    movies: { added: 0 },
    lists: { listsReused: 2, itemsAdded: 0, itemsSkipped: 15 },
    comments: { added: 0, skipped: 9 },
  });
  expect(await countOf('watch_log')).toBe(watches + 30);
});

test('a lost connection ends the run, and the next one completes it without duplicates', async () => {
  expectWarning('[Import] connection lost: Network request failed');
  const data = await sample();
  const epoch = getEpoch('watchlist');
  const restore = loseResponses('POST', '/watch_log');
  await expect(runTvTimeImport(data)).rejects.toThrow(translate('import.common.connectionLost'));
  restore();
  expect(getEpoch('watchlist')).toBeGreaterThan(epoch);
  await runTvTimeImport(data);
  expect(await countOf('watch_log')).toBe((data.trackingParsedForLog?.parsed.length ?? 0) + 30);
});

test('a backend that refuses everything ends the run instead of leaving every title unmatched', async () => {
  expectWarning('[Import] connection lost: refused');
  const send = globalThis.fetch;
  jest
    .spyOn(globalThis, 'fetch')
    .mockImplementation((address, options) =>
      String(address).includes('/auth/') ? send(address, options) : badRequest(),
    );
  await expect(run({ shows: ['Quokka Mornings,1,1'] })).rejects.toThrow(
    translate('import.common.connectionLost'),
  );
});

test.each([
  ['cancelled run', async () => {}],
  ['cancelled run with the namesake in the library', addNamesake],
])('after a %s, a show gets its own history and not that of a namesake', async (_, prepare) => {
  await prepare();
  const unknown = Array.from({ length: 16 }, (__, index) => `Quokka ${index},1,1`);
  const files = {
    shows: [...unknown, 'Night Desk,1,1'],
    watches: [`watch-episode-1,Night Desk,1,1,2021-03-04 12:00:00,${NIGHT_DESK_US + 500_000}`],
    comments: ['Mine,series,,2021-03-04 12:00:00,Night Desk'],
  };
  let batches = 0;
  await run(files, { shouldCancel: () => batches++ > 0 });
  expect(await countOf('watch_log')).toBe(0);
  await run(files);
  const { data: logged } = await supabase.from('watch_log').select('tmdb_id');
  expect(logged).toEqual([{ tmdb_id: NIGHT_DESK_US }]);
  const { data: comments } = await supabase
    .from('comments')
    .select('tmdb_id')
    .eq('user_id', userId);
  expect(comments).toEqual([{ tmdb_id: NIGHT_DESK_US }]);
});

async function addNamesake() {
  await addToLibrary(userId, { tmdb_id: NIGHT_DESK_GB, title: 'Night Desk' });
}

test('a catalogue that fails for good ends the run, and a short failure costs no title', async () => {
  expectWarning(
    '[tmdb] proxy gateway responded 504',
    '[tmdb] proxy gateway responded 404',
    '[tmdb] proxy gateway responded 429',
    '[Import] connection lost: TMDB proxy unreachable (504)',
  );
  const shows = ['Tidewater Line,1,1', 'Ember Parish,1,1'];
  const restore = interceptRequests('POST', '/tmdb-proxy', gatewayTimeout);
  await expect(run({ shows })).rejects.toThrow(translate('import.common.connectionLost'));
  restore();

  const missingFunction = async () => new Response('{"code":"NOT_FOUND"}', { status: 404 });
  const failures = [lostConnection, missingFunction, tooManyRequests];
  const send = globalThis.fetch;
  jest.spyOn(globalThis, 'fetch').mockImplementation((address, options) => {
    const fail = String(address).includes('/tmdb-proxy') && failures.pop();
    return fail ? fail() : send(address, options);
  });
  expect(await run({ shows })).toMatchObject({ added: 2, notFound: [] });
});

test('a batch that was stored although the gateway timed out is not sent again', async () => {
  expectWarning('[Import] connection lost: Gateway Timeout');
  const long = 'Two '.repeat(5_000);
  const comments = ['One,movie,The Empty Frame,', `${long},movie,The Empty Frame,`];
  const restore = loseResponses('POST', '/comments', { respond: gatewayTimeout });
  await expect(run({ comments })).rejects.toThrow(translate('import.common.connectionLost'));
  restore();
  expect((await run({ comments })).comments).toMatchObject({ added: 0, skipped: 2 });
  const { data } = await supabase.from('comments').select('body').eq('user_id', userId);
  expect(data).toHaveLength(2);
});

test('a run ends when another account signs in, and writes nothing for it', async () => {
  const data = await sample();
  const send = globalThis.fetch;
  const spy = jest.spyOn(globalThis, 'fetch').mockImplementation(async (address, options) => {
    if (String(address).includes('/watch_log')) {
      spy.mockRestore();
      await signInApp();
    }
    return send(address, options);
  });
  await expect(runTvTimeImport(data)).rejects.toThrow('Not signed in.');
  expect((await supabase.from('watchlist').select('id')).data).toEqual([]);
});

test('watch dates that the backend refuses are counted', async () => {
  interceptRequests('POST', '/watch_log', refusedWrite);
  const { logStats } = await run({
    shows: ['Northbound Nine,1,1'],
    watches: ['watch-episode-1,Northbound Nine,1,1,2021-03-04 12:00:00'],
  });
  expect(logStats).toMatchObject({ inserted: 0, failed: 1 });
});

test('what the library already has is kept', async () => {
  const last_progress_at = '2024-01-01T00:00:00+00:00';
  const own = {
    watched_episodes: ['S1E1', 'S2E1'],
    watched_count: 2,
    total_episodes: 16,
    last_progress_at,
  };
  const show = await addToLibrary(userId, { tmdb_id: NORTHBOUND, ...own });
  const counted = await addToLibrary(userId, {
    tmdb_id: GLASS_ORCHARD,
    watched_count: 5,
    last_progress_at,
  });
  const film = await addToLibrary(userId, {
    tmdb_id: QUIET_BID,
    media_type: 'movie',
    status: 'rewatching',
    watched_count: 1,
  });
  const result = await run({
    shows: ['Northbound Nine,2,1', 'Northbound Nine (US),1,1', 'Glass Orchard,0,1'],
    watches: [
      'watch-episode-1,Northbound Nine,1,1,2021-03-04 12:00:00',
      'watch-episode-2,Northbound Nine,1,2,2021-02-30 12:00:00',
      'watch-episode-3,Northbound Nine (US),1,3,2021-03-05 12:00:00',
    ],
    films: ['The Quiet Bid,movie,towatch,'],
  });
  expect(result).toMatchObject({ updated: 3, logStats: { entries: 2, inserted: 2 } });
  expect(await libraryRow(show.id)).toMatchObject({
    watched_episodes: ['S1E1', 'S2E1', 'S1E2', 'S1E3'],
    watched_count: 4,
    last_progress_at,
  });
  expect(await libraryRow(counted.id)).toMatchObject({
    status: 'watching',
    watched_count: 5,
    last_progress_at,
  });
  expect(await libraryRow(film.id)).toMatchObject({ status: 'rewatching', watched_count: 1 });
});

test.each([
  { catalogue: 'answers', keys: ['S1E1', 'S1E2', 'S1E3', 'S1E4', 'S2E1'], count: 5 },
  { catalogue: 'fails', keys: [], count: 4 },
])(
  'a count without keys survives an export that names fewer episodes (the catalogue $catalogue)',
  async ({ catalogue, keys, count }) => {
    const show = await addToLibrary(userId, {
      tmdb_id: NORTHBOUND,
      watched_count: 4,
      total_episodes: 16,
    });
    if (catalogue === 'fails')
      jest.spyOn(tmdbTitles, 'getTvShowRecord').mockRejectedValue({ status: 404 });
    const { logStats } = await run({
      shows: ['Northbound Nine,2,1'],
      watches: [
        'watch-episode-1,Northbound Nine,1,2,2021-03-04 12:00:00',
        'watch-episode-2,Northbound Nine,2,1,2021-03-05 12:00:00',
      ],
    });
    expect(await libraryRow(show.id)).toMatchObject({
      watched_episodes: keys,
      watched_count: count,
    });
    expect(logStats).toMatchObject({ inserted: 2 });
  },
);

test('an export from before TMDB merged two seasons adds no episode a second time', async () => {
  const seasons = [{ season_number: 1, episode_count: 9, air_date: '2021-01-01' }];
  jest.spyOn(tmdbTitles, 'getTvShowRecord').mockResolvedValue({ id: NORTHBOUND, seasons });
  const own = { watched_episodes: firstSeason(4), watched_count: 4 };
  const show = await addToLibrary(userId, { tmdb_id: NORTHBOUND, ...own });
  await run({
    shows: ['Northbound Nine,3,1'],
    watches: [
      'watch-episode-1,Northbound Nine,1,1,2021-03-04 12:00:00',
      'watch-episode-2,Northbound Nine,1,2,2021-03-05 12:00:00',
      'watch-episode-3,Northbound Nine,2,1,2021-03-06 12:00:00',
    ],
  });
  expect(await libraryRow(show.id)).toMatchObject(own);
});

const LONG_ANIME = 9000037;

/** The first 55 of 60 episodes of an anime with 36 and 24 at TheTVDB, and 24, 24 and 12 at TMDB. */
const longAnime = {
  shows: ['Lantern Fleet Isuzu,55,1'],
  watches: Array.from({ length: 55 }, (_, index) => {
    const [season, episode] = index < 36 ? [1, index + 1] : [2, index - 35];
    const day = new Date(Date.UTC(2021, 0, index)).toISOString().slice(0, 10);
    return `watch-episode-${index},Lantern Fleet Isuzu,${season},${episode},${day} 12:00:00,${LONG_ANIME + 500_000}`;
  }),
};

async function longAnimeProgress() {
  const { data: row } = await supabase
    .from('watchlist')
    .select(
      'watched_episodes, watched_count, status, up_next_season, up_next_episode, last_progress_at',
    )
    .single()
    .throwOnError();
  const log = supabase.from('watch_log').select('season, episode').order('watched_at');
  return { row, log: (await log.throwOnError()).data };
}

const withoutTvdb = () => interceptRequests('GET', '/thetvdb/series', badRequest);

test('an anime with other seasons at TheTVDB goes on at the next episode, and no second import adds one twice', async () => {
  await run(longAnime);
  await refreshSeries((await librarySeries.load(0)).rows);
  const { row, log } = await longAnimeProgress();
  expect(row).toMatchObject({ watched_count: 55, up_next_season: 3, up_next_episode: 8 });
  expect(log).toHaveLength(55);
  expect(log.at(-1)).toEqual({ season: 3, episode: 7 });

  const ticked = (await librarySeries.load(0)).rows[0]!;
  await markUpNextWatched(ticked);
  const stored = await longAnimeProgress();
  expect(stored.row.watched_count).toBe(56);
  expect(await run(longAnime)).toMatchObject({ updated: 1, logStats: { inserted: 0 } });
  expect(await longAnimeProgress()).toEqual(stored);
  const restore = withoutTvdb();
  expect(await run(longAnime)).toMatchObject({ updated: 0, notFound: ['Lantern Fleet Isuzu'] });
  restore();
  expect(await longAnimeProgress()).toEqual(stored);
});

test('an anime that was imported while TheTVDB failed keeps the numbers of the export', async () => {
  const restore = withoutTvdb();
  await run(longAnime);
  restore();
  const stored = await longAnimeProgress();
  expect(stored.row.watched_episodes).toContain('S1E36');
  await run(longAnime);
  expect(await longAnimeProgress()).toEqual(stored);
});

test('a stopped series is dropped, unless the member has gone on with it since', async () => {
  const names = ['Northbound Nine', 'Glass Orchard', 'Quiet Cartographers', 'Night Desk (US)'];
  const files = {
    shows: names.map((name, index) => `${name},2,${index < 2 ? 0 : 1}`),
    watches: names.flatMap((name, index) => [
      `watch-episode-${index}1,${name},1,1,2016-03-04 12:00:00`,
      `watch-episode-${index}2,${name},1,2,2016-03-05 12:00:00`,
    ]),
  };
  const later = { watched_episodes: ['S1E3'], watched_count: 1, last_progress_at: '2020-01-01' };
  const resumed = await addToLibrary(userId, { tmdb_id: GLASS_ORCHARD, ...later });
  const dropped = await addToLibrary(userId, { tmdb_id: 9000005, ...later, status: 'dropped' });
  const paused = await addToLibrary(userId, { tmdb_id: NIGHT_DESK_US, status: 'on_hold' });
  await run(files);
  const statuses = async () => {
    const { data } = await supabase.from('watchlist').select('tmdb_id, status').throwOnError();
    return Object.fromEntries(data.map(({ tmdb_id, status }) => [tmdb_id, status]));
  };
  expect(await statuses()).toEqual({
    [NORTHBOUND]: 'dropped',
    [resumed.tmdb_id]: 'watching',
    [dropped.tmdb_id]: 'dropped',
    [paused.tmdb_id]: 'on_hold',
  });
});

test('a series that the import goes on with loses its old up next, one that it only repeats stays as it is', async () => {
  const columns = {
    watched_episodes: ['S1E1'],
    watched_count: 1,
    total_episodes: 2,
    aired_episodes: 2,
    show_status: 'Ended',
    behind_count: 1,
    last_watched_season: 1,
    last_watched_episode: 1,
    up_next_season: 1,
    up_next_episode: 2,
    last_progress_at: new Date().toISOString(),
  };
  const finished = await addToLibrary(userId, { tmdb_id: GLASS_ORCHARD, ...columns });
  const paused = { tmdb_id: NORTHBOUND, ...columns, status: 'on_hold' } as const;
  const repeated = await addToLibrary(userId, paused);
  const twoSeasons = { ...columns, total_episodes: 4, aired_episodes: 4, behind_count: 3 };
  const begun = await addToLibrary(userId, { tmdb_id: NIGHT_DESK_US, ...twoSeasons });
  expect(selectActiveWatching([finished])).toHaveLength(1);
  await run({
    shows: ['Glass Orchard,2,1', 'Northbound Nine,1,1', 'Night Desk (US),2,1'],
    watches: [
      'watch-episode-3,Night Desk (US),1,2,2021-03-04 12:00:00,',
      'watch-episode-1,Glass Orchard,1,2,2021-03-04 12:00:00,',
      'watch-episode-2,Northbound Nine,1,1,2021-03-04 12:00:00,',
    ],
  });
  expect(await libraryRow(repeated.id)).toEqual(repeated);
  const row = await libraryRow(finished.id);
  expect(row).toMatchObject({ status: 'completed', up_next_episode: null, behind_count: null });
  // Its first season may have ended, so the next episode is unknown until the catalogue is asked.
  const halfway = await libraryRow(begun.id);
  expect(halfway.watched_count).toBe(2);
  expect(selectActiveWatching([row, halfway])).toEqual([]);
  expect(dueSeries([row, halfway])).toHaveLength(2);
});

test('imported lists are as public as they were', async () => {
  await run({ lists: ['Mine,,false,[]', 'Ours,,true,[]'] });
  const { data } = await supabase.from('lists').select('name, is_public').eq('user_id', userId);
  expect(data).toEqual(
    expect.arrayContaining([
      { name: 'Mine', is_public: false },
      { name: 'Ours', is_public: true },
    ]),
  );
});

test('a tick made on another device during the import survives', async () => {
  const show = await addToLibrary(userId, { tmdb_id: NORTHBOUND, total_episodes: 16 });
  const read = AsyncStorage.getItem as jest.Mock;
  const readStored = read.getMockImplementation();
  // The match cache is loaded right after the library was read.
  read.mockImplementation(async (key: string) => {
    if (key.includes('name-cache') && (await libraryRow(show.id)).watched_count === 0)
      await supabase
        .from('watchlist')
        .update({ watched_episodes: ['S2E1'], watched_count: 1 })
        .eq('id', show.id);
    return readStored?.(key);
  });
  await run({
    shows: ['Northbound Nine,1,1'],
    watches: ['watch-episode-1,Northbound Nine,1,1,2021-03-04 12:00:00'],
  });
  read.mockImplementation(readStored);
  expect(await libraryRow(show.id)).toMatchObject({
    watched_episodes: ['S2E1', 'S1E1'],
    watched_count: 2,
  });
});

test('when the library cannot be read, only the real duplicate is skipped', async () => {
  await addToLibrary(userId, { tmdb_id: NORTHBOUND });
  const restore = interceptRequests('GET', '/watchlist', refusedWrite);
  const result = await run({ shows: ['Northbound Nine,2,1', 'Glass Orchard,0,1'] });
  restore();
  expect(result).toMatchObject({ added: 1, skipped: 1, notFound: [] });
});

test('a failed search is not remembered as a miss', async () => {
  expectWarning('[tmdb] TMDB responded 400');
  const comments = [
    'Dated,movie,The Glassmaker,2021-03-04 12:00:00',
    'Undated,movie,The Glassmaker,',
  ];
  const refusal = { status: 400, headers: { 'x-tmdb-proxy': '1' } };
  const restore = interceptRequests('POST', '/tmdb-proxy', async () => new Response('{}', refusal));
  expect((await run({ comments })).comments).toMatchObject({ added: 0, notFound: 2 });
  restore();
  expect((await run({ comments })).comments).toMatchObject({ added: 2 });
  const { data } = await supabase
    .from('comments')
    .select()
    .match({ user_id: userId, body: 'Dated' })
    .single();
  expect(data).toMatchObject({
    tmdb_id: GLASSMAKER,
    created_at: expect.stringMatching(/^2021-03-0/),
  });
});
