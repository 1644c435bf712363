import { clearEpisodeAirOverrideCache } from '@/catalog/airOverrides';
import {
  getMovieDetails,
  getSeasonEpisodes,
  getTvShowDetails,
  getTvShowRecord,
} from '@/catalog/tmdb';
import { enrichEpisodesWithAirStamps } from '@/catalog/tvmaze';
import { pause } from '@/core/async/pause';
import type { NewRow } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { localToday } from '@/core/values/calendarDay';
import { shownRow } from '@/detail/changeQueue';
import { fetchListsToTick } from '@/detail/episodeLists';
import { readRow } from '@/detail/rowWrites';
import type { TitleRecord } from '@/detail/titlePage';
import { ensureI18nSync } from '@/i18n/i18n';
import { showDialog } from '@/platform/dialog';
import { selectActiveWatching } from '@/tracking/continue/selection';
import { onLibraryChange, onStoredChange } from '@/tracking/libraryChanges';
import type { LibraryRow } from '@/tracking/libraryRow';
import { dueSeries } from '@/tracking/refresh/dueSeries';
import { upcomingEpisodes, upcomingFilms } from '@/tracking/upcoming/upNextItems';
import type { WatchDateChoice } from '@/tracking/watchLog/watchDates';
import { addToLibrary, signInApp } from '@backend/testing/appMember';
import { serviceClient } from '@backend/testing/client';
import { eventually } from '@backend/testing/eventually';
import { keys as firstSeason } from '@backend/testing/firstSeason';
import {
  badRequest,
  interceptRequests,
  loseResponses,
  refusedWrite,
} from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { healLibraryRow } from './openTitle';
import {
  checkAllSeason,
  jumpToEpisode,
  loadSeasonEpisodes,
  markAllWatched,
  toggleEpisode,
  toggleWholeSeason,
} from './ticks';
import { createTitlePage, type TitlePageStore } from './titleState';
import {
  markMovieWatched,
  removeShow,
  resetProgress,
  setOnHold,
  setPlanned,
  startRewatching,
  startWatchingLater,
  stopWatching,
  toggleFavorite,
} from './trackingActions';

jest.mock('@/catalog/tmdb', () => ({
  getCachedDetails: () => null,
  getMovieDetails: jest.fn(),
  getSeasonEpisodes: jest.fn(),
  getTvShowDetails: jest.fn(),
  getTvShowRecord: jest.fn(),
}));
jest.mock('@/catalog/tvmaze', () => ({ enrichEpisodesWithAirStamps: jest.fn() }));
jest.mock('@/platform/dialog', () => ({ showDialog: jest.fn() }));

const dialogs = jest.mocked(showDialog);
let userId: string;
let tmdbId = 700_000;

const episodesOf = (season: number) =>
  [1, 2, 3].map((episode) => ({
    season_number: season,
    episode_number: episode,
    name: `Night ${season}.${episode}`,
    air_date: `202${season}-05-0${episode}`,
  }));

const seasons = [1, 2, 3].map((season) => ({ season_number: season, episode_count: 3 }));
/** Its third season has one episode so far. */
const details = {
  id: 1,
  name: 'Night Ferry',
  status: 'Returning Series',
  networks: [{ id: 1, name: 'Harbour TV' }],
  seasons,
  last_episode_to_air: { season_number: 3, episode_number: 1, air_date: '2023-05-01' },
  next_episode_to_air: { season_number: 3, episode_number: 2, air_date: '2099-05-02' },
};
const aired = ['S1E1', 'S1E2', 'S1E3', 'S2E1', 'S2E2', 'S2E3', 'S3E1'];

beforeAll(async () => {
  await ensureI18nSync().changeLanguage('en');
  userId = await signInApp();
});

beforeEach(() => {
  tmdbId += 1;
  dialogs.mockClear();
  jest.mocked(enrichEpisodesWithAirStamps).mockImplementation(async (_id, list) => list ?? []);
  jest.mocked(getTvShowDetails).mockResolvedValue(details);
  jest.mocked(getTvShowRecord).mockResolvedValue(details);
  jest.mocked(getSeasonEpisodes).mockImplementation(async (_id, season) => {
    const dated = episodesOf(Number(season));
    return season === 3
      ? dated.map((one, index) => (index ? { ...one, air_date: '2099-05-02' } : one))
      : dated;
  });
});

const add = (row: Partial<NewRow<'watchlist'>> = {}) =>
  addToLibrary(userId, { tmdb_id: tmdbId, ...row });

async function stored(): Promise<LibraryRow | null> {
  const { data } = await supabase.from('watchlist').select().eq('tmdb_id', tmdbId).maybeSingle();
  return data;
}

async function logged(): Promise<string[]> {
  const { data } = await supabase.from('watch_log').select().eq('tmdb_id', tmdbId);
  return (data ?? []).map((watch) => `S${watch.season}E${watch.episode}`).sort();
}

/** A page with its details loaded whose user answers the date question at once. */
function open(
  record: Partial<TitleRecord> = {},
  answer: WatchDateChoice | null = {},
): TitlePageStore {
  const page = createTitlePage({ tmdb_id: tmdbId, media_type: 'tv', ...record });
  page.set({ details, seasons, isLoading: false });
  page.subscribe(() => {
    const question = page.get().watchDateQuestion;
    if (!question) return;
    page.set({ watchDateQuestion: null });
    question.answer(answer && { ...answer });
  });
  return page;
}

/** Resolves once all writes of the page, and what follows them, are done. */
async function settle(page: TitlePageStore): Promise<void> {
  await new Promise((resolve) => setTimeout(resolve, 0));
  await page.enqueue(async () => {});
  await new Promise((resolve) => setTimeout(resolve, 0));
}

/** The backend cannot be reached for the next so many requests of a table. */
function loseConnection(requests = 1): void {
  const from = jest.spyOn(supabase, 'from');
  for (let count = 0; count < requests; count += 1) {
    from.mockImplementationOnce(() => {
      throw new Error('Network request failed');
    });
  }
}

const alerts = () => dialogs.mock.calls.map(([, text]) => text);
const pressLast = () => dialogs.mock.lastCall?.[2]?.at(-1)?.onPress?.();

describe('a tick', () => {
  test('writes the row with all that follows from it, and the watch log', async () => {
    const page = open(await add({ watched_episodes: ['S1E1'], watched_count: 1 }), {
      mode: 'air_dates',
    });
    toggleEpisode(page, 1, 2);
    expect(shownRow(page).watchedKeys).toEqual(['S1E1', 'S1E2']);
    await settle(page);
    expect(await stored()).toMatchObject({
      watched_episodes: ['S1E1', 'S1E2'],
      watched_count: 2,
      status: 'watching',
      total_episodes: 9,
      last_progress_at: '2021-05-02T10:00:00+00:00',
      last_watched_episode: 2,
      last_watched_episode_name: 'Night 1.2',
      up_next_episode: 3,
      up_next_episode_name: 'Night 1.3',
      aired_episodes: 7,
      behind_count: 5,
      up_next_remaining: 4,
      last_aired_season: 3,
    });
    expect(await logged()).toEqual(['S1E2']);

    toggleEpisode(page, 1, 2);
    await fetchListsToTick(page, seasons);
    toggleEpisode(page, 3, 3);
    await settle(page);
    expect((await stored())?.watched_episodes).toEqual(['S1E1']);
    expect(await logged()).toEqual([]);
  });

  test('keeps what another device has ticked since', async () => {
    const page = open(await add());
    await supabase
      .from('watchlist')
      .update({ watched_episodes: ['S1E1'] })
      .eq('tmdb_id', tmdbId);
    toggleEpisode(page, 1, 2);
    await settle(page);
    expect((await stored())?.watched_episodes).toEqual(['S1E1', 'S1E2']);
    expect(shownRow(page).watchedKeys).toEqual(['S1E1', 'S1E2']);
  });

  test('is taken back with the date question', async () => {
    const page = open(await add(), null);
    toggleEpisode(page, 1, 1);
    await settle(page);
    expect(shownRow(page).watchedKeys).toEqual([]);
    expect((await stored())?.watched_episodes).toEqual([]);
  });

  test('waits for the row that the tick before it makes', async () => {
    const page = open();
    toggleEpisode(page, 1, 1);
    await new Promise((resolve) => setTimeout(resolve, 0));
    toggleEpisode(page, 1, 2);
    await settle(page);
    expect(await stored()).toMatchObject({
      title: 'Night Ferry',
      watched_episodes: ['S1E1', 'S1E2'],
    });
    expect(alerts()).toEqual([]);
  });

  test('shows a row that it did not know of and leaves it alone', async () => {
    await add({ watched_episodes: ['S1E1', 'S1E2'], watched_count: 2, status: 'on_hold' });
    const page = open();
    toggleEpisode(page, 1, 3);
    await settle(page);
    expect(shownRow(page)).toMatchObject({ watchedKeys: ['S1E1', 'S1E2'], status: 'on_hold' });
    expect(await stored()).toMatchObject({ watched_count: 2, status: 'on_hold' });
    expect(alerts()).toEqual([]);
  });

  test('that is lost with the connection is stored with the next one', async () => {
    const answer: WatchDateChoice = { mode: 'air_dates' };
    const page = open(await add(), answer);
    loseConnection();
    toggleEpisode(page, 1, 1);
    await settle(page);
    expect(alerts()).toEqual(['Could not save.']);
    expect(shownRow(page).watchedKeys).toEqual(['S1E1']);
    answer.mode = 'dont_remember';
    toggleEpisode(page, 1, 2);
    await settle(page);
    expect((await stored())?.watched_episodes).toEqual(['S1E1', 'S1E2']);
    expect(await logged()).toEqual(['S1E1', 'S1E2']);
    const log = supabase.from('watch_log').select().eq('tmdb_id', tmdbId);
    const { data } = await log.order('episode');
    const dates = data?.map((watch) => [watch.episode, watch.watched_at]);
    expect(dates).toEqual([
      [1, '2021-05-01T10:00:00+00:00'],
      [2, null],
    ]);
  });
});

describe('a whole series whose ticks are lost with the connection', () => {
  test.each([
    ['dropped', stopWatching],
    ['rewatching', startRewatching],
  ])('can then be %s, which stores the ticks first', async (status, choose) => {
    const page = open(await add());
    loseConnection();
    await markAllWatched(page);
    expect(shownRow(page)).toMatchObject({ status: 'completed', watchedKeys: aired });
    await choose(page);
    expect(shownRow(page)).toMatchObject({ status, watchedKeys: aired });
    expect(await stored()).toMatchObject({ status, watched_episodes: aired });
  });

  test('is not stored by a like, and can be dropped even if the ticks are lost again', async () => {
    const page = open(await add());
    loseConnection();
    await markAllWatched(page);
    await toggleFavorite(page);
    expect(await stored()).toMatchObject({ is_favorite: true, watched_episodes: [] });
    loseConnection();
    await stopWatching(page);
    expect(shownRow(page)).toMatchObject({ status: 'dropped', watchedKeys: [] });
  });
});

describe('a write that arrives without a response', () => {
  const firstSeason = aired.slice(0, 3);
  afterEach(() => jest.restoreAllMocks());

  test.each([
    ['an update', 'PATCH', add],
    ['an insert', 'POST', async () => ({})],
  ])('counts as saved once the row shows it: %s', async (_case, method, routeRow) => {
    const page = open(await routeRow());
    const published = jest.fn();
    const unsubscribe = onLibraryChange(published);
    loseResponses(method, '/watchlist');
    await checkAllSeason(page, seasons[0]!);
    await settle(page);
    unsubscribe();
    expect(alerts()).toEqual([]);
    expect(page.get().row.watchedKeys).toEqual(firstSeason);
    expect(await logged()).toEqual(firstSeason);
    expect(published).toHaveBeenCalledTimes(1);
  });

  test.each([
    ['the user leaves it at that', async () => {}],
    ['the user ticks again', (page: TitlePageStore) => checkAllSeason(page, seasons[0]!)],
  ])('is logged once when %s', async (_case, recover) => {
    const page = open(await add());
    const send = globalThis.fetch;
    let isOffline = false;
    const network = jest.spyOn(globalThis, 'fetch').mockImplementation(async (url, options) => {
      const response = isOffline ? null : await send(url, options);
      isOffline ||= options?.method === 'PATCH';
      return isOffline || !response ? badRequest() : response;
    });
    await checkAllSeason(page, seasons[0]!);
    await settle(page);
    network.mockRestore();
    expect(alerts()).toEqual(['Could not save.']);
    await recover(page);
    await settle(page);
    expect((await stored())?.watched_episodes).toEqual(firstSeason);
    expect(await logged()).toEqual(firstSeason);
  });

  test('is told from a refused one, which logs nothing', async () => {
    const page = open(await add());
    interceptRequests('PATCH', '/watchlist', badRequest);
    toggleEpisode(page, 1, 1);
    await settle(page);
    expect(alerts()).toEqual(['Could not save.']);
    expect(await logged()).toEqual([]);
  });
});

describe("a season's ring", () => {
  test('asks before it clears a running season that is caught up', async () => {
    const page = open(await add({ watched_episodes: aired, watched_count: 7 }));
    for (const [button, left] of [
      [0, aired],
      [1, aired.slice(0, 6)],
    ] as const) {
      const toggling = toggleWholeSeason(page, seasons[2]!);
      await settle(page);
      dialogs.mock.lastCall?.[2]?.[button]?.onPress?.();
      await toggling;
      await settle(page);
      expect((await stored())?.watched_episodes).toEqual(left);
    }
  });

  test.each([
    ['once', ['S3E1'], []],
    ['again after the answer', [], ['Could not load episodes for this season.']],
  ])(
    'loads its episodes while it asks for the date; if that fails %s',
    async (_case, left, said) => {
      const page = open(await add());
      const load = jest.mocked(getSeasonEpisodes).mockRejectedValueOnce(new Error('offline'));
      if (!left.length) load.mockRejectedValueOnce(new Error('offline'));
      await toggleWholeSeason(page, seasons[2]!);
      expect(shownRow(page).watchedKeys).toEqual(['S3E1']);
      await settle(page);
      expect(alerts()).toEqual(said);
      expect(shownRow(page).watchedKeys).toEqual(left);
      expect((await stored())?.watched_episodes).toEqual(left);
    },
  );

  test('does not add a series whose only episode turns out to air later today', async () => {
    const page = open();
    const tonight = { ...episodesOf(3)[0]!, air_date: localToday() };
    page.set({ details: { ...details, last_episode_to_air: tonight } });
    const airstamp = new Date(Date.now() + 60_000).toISOString();
    jest.mocked(getSeasonEpisodes).mockResolvedValue([tonight]);
    jest.mocked(enrichEpisodesWithAirStamps).mockResolvedValue([{ ...tonight, airstamp }]);
    await toggleWholeSeason(page, seasons[2]!);
    await settle(page);
    expect(dialogs.mock.calls).toEqual([['Not aired yet']]);
    expect(await stored()).toBeNull();
  });

  test('that closes a pass leaves the first watch alone when tapped twice', async () => {
    const pass = { status: 'rewatching' as const, rewatch_episodes: aired.slice(0, 6) };
    const page = open(await add({ watched_episodes: aired, watched_count: 7, ...pass }));
    await fetchListsToTick(page, seasons);
    await toggleWholeSeason(page, seasons[2]!);
    const secondTap = toggleWholeSeason(page, seasons[2]!);
    await settle(page);
    pressLast();
    await secondTap;
    await settle(page);
    expect(await stored()).toMatchObject({ watched_episodes: aired, rewatch_count: 1 });
    expect(await logged()).toEqual(['S3E1']);
  });
});

test('a season that airs now shows while TVmaze is silent, but is ticked by its air times', async () => {
  const airing = episodesOf(1).map((episode) => ({ ...episode, air_date: localToday() }));
  jest.mocked(getSeasonEpisodes).mockResolvedValue(airing);
  let answer = () => {};
  jest.mocked(enrichEpisodesWithAirStamps).mockImplementation(async (_id, list) => {
    await new Promise<void>((resolve) => (answer = resolve));
    return (list ?? []).map((episode) => ({
      ...episode,
      airstamp: episode.episode_number === 3 ? '2999-05-01T20:00:00Z' : '2021-05-01T20:00:00Z',
    }));
  });
  const page = open(await add());
  await loadSeasonEpisodes(page, 1);
  expect(page.get().seasonEpisodes[1]).toHaveLength(3);
  await toggleWholeSeason(page, seasons[0]!);
  await Promise.race([settle(page), pause(500)]);
  answer();
  await settle(page);
  expect((await stored())?.watched_episodes).toEqual(['S1E1', 'S1E2']);
});

describe('many ticks at once', () => {
  test('mark all takes what has aired, also while the page loads, unless TMDB fails', async () => {
    const page = open(await add({ watched_episodes: ['S1E1'], watched_count: 1 }));
    page.set({ details: null, seasons: [] });
    const offline = new Error('offline');
    jest.mocked(getTvShowDetails).mockRejectedValueOnce(offline).mockRejectedValueOnce(offline);
    await markAllWatched(page);
    expect((await stored())?.watched_episodes).toEqual(['S1E1']);
    expect(alerts()).toEqual(['Could not update.']);
    await markAllWatched(page);
    await settle(page);
    expect(await stored()).toMatchObject({ watched_episodes: aired, status: 'completed' });
  });

  test('mark all says so when a series has not begun', async () => {
    const page = open();
    const announced = [{ season_number: 4, episode_count: 3 }];
    page.set({ details: { ...details, last_episode_to_air: null }, seasons: announced });
    jest.mocked(getSeasonEpisodes).mockResolvedValue([]);
    await markAllWatched(page);
    expect(dialogs.mock.calls).toEqual([['Not aired yet']]);
  });

  // A special, and one ticked before it aired.
  const odd = ['S0E1', 'S1E2', 'S3E3'];
  test.each<[string, (page: TitlePageStore) => Promise<unknown>, string[]]>([
    ['mark all', markAllWatched, ['S0E1', 'S3E3', ...aired]],
    ["a season's ring", (page) => toggleWholeSeason(page, seasons[2]!), [...odd, 'S3E1']],
    ['"Check all"', (page) => checkAllSeason(page, seasons[2]!), [...odd, 'S3E1']],
    ['a jump', (page) => jumpToEpisode(page, 3, 1, jest.fn()), ['S0E1', ...aired]],
  ])('%s only adds, but for what a jump leaves behind it', async (_case, mark, left) => {
    const page = open(await add({ watched_episodes: odd, watched_count: 2 }));
    await mark(page);
    await settle(page);
    expect((await stored())?.watched_episodes).toEqual(left);
  });

  test('a jump on a page that does not know the row deletes nothing', async () => {
    const row = await add({ watched_episodes: aired, watched_count: 7, status: 'watching' });
    const page = open({ id: row.id });
    await jumpToEpisode(page, 1, 2, jest.fn());
    await settle(page);
    const kept = await stored();
    expect(kept?.watched_count).toBe(7);
    expect(kept?.watched_episodes.sort()).toEqual(aired);
  });

  test('mark all tells a group once', async () => {
    const { data: group } = await supabase
      .rpc('together_create_group', { p_name: 'Sofa' })
      .throwOnError();
    const item = { tmdb_id: tmdbId, media_type: 'tv', status: 'currently_watching' };
    await serviceClient()
      .from('group_items')
      .insert({ ...item, group_id: group.id })
      .throwOnError();
    const page = open(await add());
    await markAllWatched(page);
    await settle(page);
    const ofGroup = (table: 'group_activity' | 'group_item_progress') =>
      supabase.from(table).select().eq('group_id', group.id).throwOnError();
    await eventually(async () => {
      const { data: log } = await ofGroup('group_activity').like('activity_type', 'progress%');
      expect(log).toHaveLength(1);
    });
    expect((await ofGroup('group_item_progress')).data).toMatchObject([{ watched: true }]);
  });

  test.each(['the row', 'TVmaze'])(
    'mark all skips an episode that airs later today, as %s knows',
    async (source) => {
      const today = { air_date: localToday() };
      const airstamp = new Date(Date.now() + 60_000).toISOString();
      const schedule = {
        next_season: 3,
        next_episode: 2,
        next_air_date: today.air_date,
        next_air_stamp: airstamp,
      };
      const page = open(await add(source === 'the row' ? schedule : {}));
      const next = { ...details.next_episode_to_air, ...today };
      page.set({ details: { ...details, next_episode_to_air: next } });
      jest
        .mocked(getSeasonEpisodes)
        .mockImplementation(async (_id, season) =>
          season === 3 ? [episodesOf(3)[0]!, next] : episodesOf(Number(season)),
        );
      if (source === 'TVmaze') {
        jest
          .mocked(enrichEpisodesWithAirStamps)
          .mockImplementation(async (_id, list) =>
            (list ?? []).map((one) => (one.episode_number === 2 ? { ...one, airstamp } : one)),
          );
      }
      await markAllWatched(page);
      await settle(page);
      const row = await stored();
      expect(row?.watched_episodes).toEqual(aired);
      expect(row?.last_aired_episode).not.toBe(2);
      expect(Date.parse(row?.next_air_stamp ?? '')).toBe(Date.parse(airstamp));
    },
  );

  test('a jump clears what lies behind it and keeps a season that TMDB fails to list', async () => {
    const watched = ['S1E1', 'S3E1'];
    const page = open(await add({ watched_episodes: watched, watched_count: 2 }));
    const log = {
      user_id: userId,
      tmdb_id: tmdbId,
      media_type: 'tv' as const,
      watchlist_id: page.get().row.id,
    };
    await supabase.from('watch_log').insert({ ...log, season: 3, episode: 1 });
    jest.mocked(getSeasonEpisodes).mockImplementation(async (_id, season) => {
      if (season === 1) throw new Error('Network request failed');
      return episodesOf(Number(season));
    });
    const showSeasons = jest.fn();
    page.set({ expandedSeason: 2 });
    expect(await jumpToEpisode(page, 2, 2, showSeasons)).toBe(true);
    await settle(page);
    const reached = ['S1E1', 'S1E2', 'S1E3', 'S2E1', 'S2E2'];
    expect((await stored())?.watched_episodes).toEqual(reached);
    expect(await logged()).toEqual(reached.slice(1));
    expect(page.get().expandedSeason).toBe(2);
    expect(showSeasons).toHaveBeenCalled();
  });
});

describe('a rewatch pass', () => {
  const watchedAll = { watched_episodes: aired, watched_count: 7, status: 'completed' as const };

  test.each([
    ['a ticked series', aired],
    ['a series with a count but no keys', []],
  ])('of %s collects ticks of its own and closes with the last one', async (_case, keys) => {
    const last_progress_at = '2023-06-01T20:00:00Z';
    const page = open(await add({ ...watchedAll, watched_episodes: keys, last_progress_at }));
    await startRewatching(page);
    expect(selectActiveWatching([(await stored())!])).toHaveLength(1);
    await toggleWholeSeason(page, seasons[0]!);
    await settle(page);
    expect(await stored()).toMatchObject({
      status: 'rewatching',
      watched_episodes: aired,
      rewatch_episodes: ['S1E1', 'S1E2', 'S1E3'],
    });
    await markAllWatched(page);
    await settle(page);
    const closed = { status: 'completed', rewatch_count: 1, rewatch_episodes: [] };
    expect(await stored()).toMatchObject({ ...closed, watched_episodes: aired });
    expect(shownRow(page)).toMatchObject({
      status: 'completed',
      rewatchPasses: 1,
      rewatchKeys: [],
    });
    expect(await logged()).toEqual(aired);
  });

  test('keeps an episode first watched in it, until that is unticked in the same pass', async () => {
    const seen = { watched_episodes: aired.slice(0, 3), watched_count: 3, behind_count: 4 };
    const page = open(await add({ ...seen, status: 'rewatching', rewatch_episodes: ['S1E1'] }));
    const isRewatch = async () => {
      const log = supabase.from('watch_log').select('is_rewatch').eq('tmdb_id', tmdbId);
      return (await log.order('season')).data?.map((watch) => watch.is_rewatch);
    };
    toggleEpisode(page, 1, 2);
    toggleEpisode(page, 2, 1);
    await settle(page);
    expect(await stored()).toMatchObject({
      status: 'rewatching',
      rewatch_episodes: ['S1E1', 'S1E2', 'S2E1'],
      watched_episodes: [...seen.watched_episodes, 'S2E1'],
      watched_count: 4,
      last_watched_season: 2,
    });
    expect(await isRewatch()).toEqual([true, false]);

    toggleEpisode(page, 1, 2);
    toggleEpisode(page, 2, 1);
    await settle(page);
    expect(await stored()).toMatchObject({ ...seen, rewatch_episodes: ['S1E1'] });
    expect(await isRewatch()).toEqual([]);
    await markAllWatched(page);
    await settle(page);
    expect(await stored()).toMatchObject({
      status: 'completed',
      watched_count: 7,
      behind_count: 0,
      up_next_episode: null,
    });
  });

  test.each([
    ['on hold', setOnHold, 'on_hold'],
    ['dropped', stopWatching, 'dropped'],
    ['planned', setPlanned, 'on_hold'],
    ['started anew', startWatchingLater, 'watching'],
  ])(
    'that is %s gives the row back the up next of the first viewing',
    async (_case, act, status) => {
      const pass = {
        status: 'rewatching' as const,
        rewatch_episodes: ['S1E1'],
        up_next_season: 1,
        up_next_episode: 2,
        up_next_episode_name: 'Night 1.2',
      };
      const seen = { watched_episodes: aired.slice(0, 5), watched_count: 5 };
      await act(open(await add({ ...seen, ...pass })));
      const left = { up_next_season: 2, up_next_episode: 3, up_next_remaining: 1, behind_count: 2 };
      expect(await stored()).toMatchObject({ ...seen, ...left, status });

      // Nothing is left of a series that has ended.
      tmdbId += 1;
      const ended = { ...details, status: 'Ended', seasons: seasons.slice(0, 2) };
      const finale = { season_number: 2, episode_number: 3, air_date: '2022-05-03' };
      const over = { ...ended, last_episode_to_air: finale, next_episode_to_air: null };
      jest.mocked(getTvShowRecord).mockResolvedValue(over);
      const all = { watched_episodes: aired.slice(0, 6), watched_count: 6 };
      const page = open(await add({ ...all, ...pass }));
      page.set({ details: over, seasons: over.seasons });
      await act(page);
      expect(await stored()).toMatchObject({ ...all, status, up_next_episode: null });
    },
  );

  test('that could not be closed goes on', async () => {
    const rewatch_episodes = aired.slice(1);
    const page = open(await add({ ...watchedAll, status: 'rewatching', rewatch_episodes }));
    const restore = interceptRequests('PATCH', '/watchlist', refusedWrite);
    toggleEpisode(page, 1, 1);
    await settle(page);
    restore();
    expect(alerts()).toEqual(['Could not finish rewatch.']);
    expect(shownRow(page)).toMatchObject({
      status: 'rewatching',
      rewatchPasses: 0,
      rewatchKeys: rewatch_episodes,
    });
  });

  test('does not start for a title that is just being removed', async () => {
    const page = open(await add(watchedAll));
    void resetProgress(page);
    pressLast();
    await new Promise((resolve) => setTimeout(resolve, 0));
    await startRewatching(page);
    expect(await stored()).toBeNull();
  });

  test('does not start over a series that another device has unticked', async () => {
    const page = open(await add(watchedAll));
    const unticked = { watched_episodes: [], watched_count: 0, status: 'planned' as const };
    await supabase.from('watchlist').update(unticked).eq('tmdb_id', tmdbId);
    await startRewatching(page);
    expect(await stored()).toMatchObject(unticked);
    expect(shownRow(page)).toMatchObject({ status: 'planned', watchedKeys: [] });
    expect(alerts()).toEqual(['Could not update.']);
  });

  test('that another device has begun goes on when a page that is older starts the series', async () => {
    const page = open(await add(watchedAll));
    const pass = { status: 'rewatching' as const, rewatch_episodes: ['S1E1'] };
    await supabase.from('watchlist').update(pass).eq('tmdb_id', tmdbId);
    await startWatchingLater(page);
    expect(await stored()).toMatchObject(pass);
    expect(shownRow(page)).toMatchObject({ status: 'rewatching', rewatchKeys: ['S1E1'] });
  });

  test('that another device has closed is not opened again', async () => {
    const page = open(await add({ ...watchedAll, status: 'rewatching' }));
    await supabase.from('watchlist').update({ status: 'completed' }).eq('tmdb_id', tmdbId);
    toggleEpisode(page, 1, 1);
    await settle(page);
    expect(await stored()).toMatchObject({ status: 'completed', rewatch_episodes: [] });
    expect(shownRow(page).status).toBe('completed');
    expect(alerts()).toEqual(['Could not save.']);
  });
});

describe('tracking', () => {
  test('a series that is dropped before its first check is left alone', async () => {
    const page = open(await add({ watched_count: 3, status: 'completed' }));
    await stopWatching(page);
    const row = await stored();
    expect(row).toMatchObject({ status: 'dropped' });
    expect(dueSeries([row!])).toEqual([]);
  });

  test('a refused change goes back to what is stored', async () => {
    const unknown = open();
    await stopWatching(unknown);
    expect(shownRow(unknown).status).toBeNull();

    const page = open(await add({ status: 'watching' }));
    const restore = interceptRequests('PATCH', '/watchlist', refusedWrite);
    await stopWatching(page);
    await toggleFavorite(page);
    restore();
    expect(shownRow(page)).toMatchObject({ status: 'watching', isFavorite: false });
    expect(alerts()).toEqual([
      'Could not update.',
      'Could not update.',
      'Could not update favorite.',
    ]);
  });

  test('starts a series at its first episode, or where it stands on the backend', async () => {
    const page = open();
    await startWatchingLater(page);
    expect(await stored()).toMatchObject({
      status: 'watching',
      up_next_season: 1,
      up_next_episode: 1,
    });
    await supabase
      .from('watchlist')
      .update({ watched_episodes: ['S1E1'] })
      .eq('tmdb_id', tmdbId);
    await startWatchingLater(open({ id: page.get().row.id! }));
    expect(await stored()).toMatchObject({ up_next_episode: 2 });
    await setPlanned(page);
    expect(await stored()).toMatchObject({ status: 'on_hold' });
  });

  test('starts the next season of a series whose earlier ones TMDB has merged', async () => {
    const merged = [
      { season_number: 1, episode_count: 6, air_date: '2021-05-01' },
      { season_number: 2, episode_count: 3, air_date: '2023-05-01' },
    ];
    const seen = { watched_episodes: aired.slice(0, 6), last_progress_at: '2022-06-01' };
    const last = { last_watched_season: 2, last_watched_episode: 3 };
    const page = open(await add({ ...seen, ...last, watched_count: 6, status: 'on_hold' }));
    page.set({ details: { ...details, seasons: merged }, seasons: merged });
    expect(shownRow(page).watchedKeys).toEqual(firstSeason(6));
    await startWatchingLater(page);
    expect(await stored()).toMatchObject({
      watched_episodes: firstSeason(6),
      last_watched_season: 1,
      up_next_season: 2,
      up_next_episode: 1,
    });
  });

  test('a planned title is in Upcoming at once, also when its page was still loading', async () => {
    await setPlanned(createTitlePage({ tmdb_id: tmdbId, media_type: 'tv', title: 'Night Ferry' }));
    expect(upcomingEpisodes([(await stored())!])).toMatchObject([{ dateISO: '2099-05-02' }]);
    tmdbId += 1;
    const film = createTitlePage({ tmdb_id: tmdbId, media_type: 'movie', title: 'Night Ferry' });
    film.set({ details: { id: tmdbId, release_date: '2099-06-01' } });
    await setPlanned(film);
    expect(upcomingFilms([(await stored())!], new Map())).toMatchObject([
      { dateISO: '2099-06-01' },
    ]);
  });

  test('a favourite outlives a reset, until its heart goes; another row goes at once', async () => {
    const page = open();
    await toggleFavorite(page);
    expect(await stored()).toMatchObject({ status: null, is_favorite: true });
    toggleEpisode(page, 1, 1);
    await settle(page);
    void resetProgress(page);
    pressLast();
    await settle(page);
    expect(await stored()).toMatchObject({ status: null, is_favorite: true, watched_episodes: [] });

    await toggleFavorite(page);
    expect([await stored(), shownRow(page).id]).toEqual([null, null]);
    toggleEpisode(page, 1, 1);
    await settle(page);
    await toggleFavorite(page);
    await toggleFavorite(page);
    expect(await stored()).toMatchObject({ status: 'watching', is_favorite: false });
    void resetProgress(page);
    pressLast();
    await settle(page);
    expect([await stored(), shownRow(page).id]).toEqual([null, null]);
  });

  test('a title that cannot be removed stays on its page, and the journal says nothing else', async () => {
    const row = await add();
    const page = open(row);
    const leave = jest.fn();
    const restore = interceptRequests('DELETE', '/watchlist', refusedWrite);
    void resetProgress(page);
    pressLast();
    await settle(page);
    void removeShow(page, leave);
    pressLast();
    await settle(page);
    restore();
    expect(leave).not.toHaveBeenCalled();
    expect(alerts().at(-1)).toBe('Could not update.');
    expect(shownRow(page).status).toBe('watching');
    void removeShow(page, leave);
    pressLast();
    await settle(page);
    expect(leave).toHaveBeenCalled();
    expect(await stored()).toBeNull();
    await eventually(async () => {
      const journal = supabase.from('user_activity').select('type, watchlist_id');
      expect((await journal.eq('tmdb_id', tmdbId)).data).toEqual([
        { type: 'removed_from_watchlist', watchlist_id: row.id },
      ]);
    });
  });
});

test('the heal wakes a row for a new episode, and without its ticks writes the catalogue only', async () => {
  const row = await add({
    watched_episodes: aired.slice(0, 6),
    watched_count: 6,
    status: 'completed',
  });
  const page = open({ id: row.id });
  loseConnection();
  await healLibraryRow(page);
  expect(await stored()).toMatchObject({
    network: 'Harbour TV',
    total_episodes: 9,
    status: 'completed',
    up_next_season: null,
    behind_count: null,
  });
  await healLibraryRow(page);
  expect(await stored()).toMatchObject({ status: 'watching', up_next_season: 3, behind_count: 1 });
  await readRow(page);
  expect(shownRow(page).watchedKeys).toHaveLength(6);
});

test("the heal leaves a row alone while the admins' air dates cannot be read", async () => {
  const row = await add({ next_season: 3, next_episode: 1, next_air_date: '2040-01-01' });
  const page = open(row);
  clearEpisodeAirOverrideCache();
  expectWarning('[ShowDetail] catalog heal failed: refused');
  const restore = interceptRequests('GET', '/tmdb_episode_air_overrides', badRequest);
  await healLibraryRow(page);
  restore();
  expect(await stored()).toEqual(row);
});

test('a row with a count but no keys shows its progress, and keeps it through the heal and ticks', async () => {
  const counted = { watched_count: 2, up_next_season: 1, up_next_episode: 3, behind_count: 5 };
  const page = open(await add(counted));
  const changes = jest.fn();
  const unsubscribe = onStoredChange(changes);
  await healLibraryRow(page);
  unsubscribe();
  expect(await stored()).toMatchObject({ ...counted, total_episodes: 9 });
  // The library takes over this one row, and asks for nothing.
  expect(changes.mock.calls).toEqual([[{ written: [expect.anything()] }]]);
  expect(shownRow(page).watchedKeys).toEqual(['S1E1', 'S1E2']);
  toggleEpisode(page, 1, 3);
  await settle(page);
  expect(await stored()).toMatchObject({ watched_count: 3, up_next_season: 2, up_next_episode: 1 });
  expect(await logged()).toEqual(['S1E3']);
});

test('the first tap on an episode that a bare count stands for takes its tick away', async () => {
  const page = open(await add({ watched_count: 2 }));
  toggleEpisode(page, 1, 1);
  await settle(page);
  expect(await stored()).toMatchObject({ watched_episodes: ['S1E2'], watched_count: 1 });
});

test('two devices log one watch of a film; planned again, it can be watched again', async () => {
  const row = await add({ media_type: 'movie', status: 'planned' });
  const [page, other] = [open(row), open(row)];
  for (const device of [page, other]) {
    await markMovieWatched(device);
    await settle(device);
  }
  expect(await logged()).toHaveLength(1);
  await setPlanned(page);
  // The other device still shows the film as watched.
  await startRewatching(other);
  expect(alerts()).toEqual(['Could not update.']);
  expect(await stored()).toMatchObject({ status: 'planned' });
  await markMovieWatched(page);
  await settle(page);
  expect(await stored()).toMatchObject({ status: 'completed' });
  expect(await logged()).toHaveLength(2);
});

test('a film marked before its page has loaded waits for TMDB only if its release is the date', async () => {
  const release_date = '2003-09-02';
  const film = { media_type: 'movie', title: 'Night Ferry' } as const;
  jest.mocked(getMovieDetails).mockResolvedValue({ id: tmdbId, release_date });
  const dated = open(film, { mode: 'air_dates' });
  dated.set({ details: null, seasons: [] });
  await markMovieWatched(dated);
  const completed_at = expect.stringContaining(release_date);
  expect(await stored()).toMatchObject({ release_date, completed_at });

  // One that the backend's catalogue knows.
  tmdbId = 8_000_001;
  jest.mocked(getMovieDetails).mockReturnValue(new Promise(() => {}));
  const watchedNow = open(film);
  watchedNow.set({ details: null, seasons: [] });
  await markMovieWatched(watchedNow);
  expect(await stored()).toMatchObject({ status: 'completed' });
  const filledIn = { release_date: expect.any(String), runtime: expect.any(Number) };
  await eventually(async () => expect(await stored()).toMatchObject(filledIn));
});

test('the watch of a film that is removed keeps its length', async () => {
  const page = open({ media_type: 'movie', title: 'Night Ferry' });
  page.set({ details: { id: tmdbId, runtime: 96 } });
  await markMovieWatched(page);
  await settle(page);
  void resetProgress(page);
  pressLast();
  await settle(page);
  expect(await stored()).toBeNull();
  const watches = supabase.from('watch_log').select('minutes').eq('tmdb_id', tmdbId);
  expect((await watches).data).toEqual([{ minutes: 96 }]);
});

test('a film whose mark was lost with the connection can be marked again', async () => {
  const page = open(await add({ media_type: 'movie', status: 'planned' }));
  loseConnection();
  await markMovieWatched(page);
  expect(alerts()).toEqual(['Could not save.']);
  await markMovieWatched(page);
  await settle(page);
  expect(await stored()).toMatchObject({ status: 'completed' });
  expect(await logged()).toHaveLength(1);
});

test('a queued write does not reach the library of the next user', async () => {
  const page = open();
  void page.enqueue(async () => (userId = await signInApp()));
  await startWatchingLater(page);
  expect(await stored()).toBeNull();
  expect(alerts()).toEqual([]);
});
