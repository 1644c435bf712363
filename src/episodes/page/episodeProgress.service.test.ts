import { act, renderHook, waitFor } from '@testing-library/react-native';

import {
  getCachedTvRecord,
  getSeasonEpisodes,
  getTvShowDetails,
  getTvShowRecord,
} from '@/catalog/tmdb';
import { pause } from '@/core/async/pause';
import { supabase } from '@/core/backend/supabase';
import { DAY_MS, localToday } from '@/core/values/calendarDay';
import { showDialog } from '@/platform/dialog';
import type { LibraryRow } from '@/tracking/libraryRow';
import { canCheckUpNext } from '@/tracking/progress/releaseRules';
import { addToLibrary, libraryRow, signInApp } from '@backend/testing/appMember';
import { keys } from '@backend/testing/firstSeason';
import { badRequest, interceptRequests, loseResponses } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { getSequentialNextEpisode, pickStable } from './episodeContent';
import {
  persistWatchlistProgress,
  readEpisodeProgress,
  withLibraryChange,
} from './episodeProgress';
import { useEpisodeProgress } from './useEpisodeProgress';

jest.mock('@/catalog/tmdb');
// The page's first read never comes: every write starts from what is stored.
jest.mock('@react-navigation/native', () => ({
  useFocusEffect: () => {},
  useNavigation: () => ({ isFocused: () => true }),
}));
jest.mock('@/platform/dialog', () => ({ showDialog: jest.fn() }));

let userId: string;

beforeAll(async () => {
  userId = await signInApp();
});
beforeEach(() => {
  const details = {
    id: 1,
    status: 'Ended',
    seasons: [0, 1, 2].map((season_number) => ({ season_number, episode_count: 3 })),
  };
  jest.mocked(getTvShowDetails).mockResolvedValue(details);
  jest.mocked(getTvShowRecord).mockResolvedValue(details);
  jest.mocked(getCachedTvRecord).mockReturnValue(details);
  jest.mocked(getSeasonEpisodes).mockImplementation(async (_id, season) =>
    [1, 2, 3].map((n) => ({
      season_number: Number(season),
      episode_number: n,
      name: `Name ${season}.${n}`,
    })),
  );
});

const pageOf = (item: LibraryRow, episode_number: number) => ({
  item,
  seasonNumber: 1,
  episode: { episode_number, air_date: '2024-05-01' },
});
const watching = (count: number, columns: Partial<LibraryRow> = {}) =>
  addToLibrary(userId, { watched_episodes: keys(count), watched_count: count, ...columns });

async function recordsOf(row: LibraryRow) {
  const log = await supabase.from('watch_log').select().eq('watchlist_id', row.id).throwOnError();
  const activity = await supabase
    .from('episode_activity')
    .select()
    .match({ user_id: userId, tmdb_id: row.tmdb_id })
    .throwOnError();
  return { log: log.data, activity: activity.data };
}

/** Answers the date question twice in a row and waits for the write. */
async function markOnPage(row: LibraryRow, episode: number) {
  const { result } = renderHook(() => useEpisodeProgress(pageOf(row, episode), true));
  act(() => {
    result.current.answerDate('air_dates');
    result.current.answerDate('air_dates');
  });
  expect(result.current).toMatchObject({ watched: true, busy: true });
  await waitFor(() => expect(result.current.busy).toBe(false), { timeout: 15_000 });
  return result;
}

test('a mark adds only its own episode, whatever the page has read; unmarking takes it all back', async () => {
  const row = await watching(2, { status: 'dropped' });
  const page = await markOnPage({ ...row, watched_episodes: [] }, 3);
  expect(await libraryRow(row.id)).toMatchObject({
    watched_episodes: keys(3),
    status: 'watching',
    total_episodes: 6,
    behind_count: 3,
    up_next_episode_name: 'Name 2.1',
    last_progress_at: expect.stringContaining('2024-05-01T10:00'),
  });
  const dated = [{ watched_at: expect.stringContaining('2024-05-01T10:00') }];
  expect(await recordsOf(row)).toMatchObject({ log: dated, activity: dated });

  act(() => page.current.handleMarkUnwatched());
  await waitFor(() => expect(page.current.busy).toBe(false), { timeout: 15_000 });
  expect(await libraryRow(row.id)).toMatchObject({ watched_episodes: keys(2), up_next_episode: 3 });
  expect(await recordsOf(row)).toEqual({ log: [], activity: [] });
});

test('after a mark of the latest episode, the one of next week is not offered', async () => {
  const dated = (episode_number: number, days: number) => ({
    season_number: 1,
    episode_number,
    name: `Name 1.${episode_number}`,
    air_date: localToday(new Date(Date.now() + days * DAY_MS)),
  });
  jest.mocked(getTvShowDetails).mockResolvedValue({
    id: 1,
    status: 'Returning Series',
    seasons: [{ season_number: 1, episode_count: 4 }],
    last_episode_to_air: dated(3, -2),
    next_episode_to_air: dated(4, 5),
  });
  // The card has ticked the second.
  const row = await watching(2, {
    aired_episodes: 3,
    last_watched_season: 1,
    last_watched_episode: 2,
    up_next_season: 1,
    up_next_episode: 3,
  });
  const page = await markOnPage(row, 3);
  const marked = await libraryRow(row.id);
  expect(canCheckUpNext(marked)).toBe(false);
  expect(marked).toMatchObject({ last_watched_episode_name: 'Name 1.3', up_next_episode: 4 });

  act(() => page.current.handleMarkUnwatched());
  await waitFor(() => expect(page.current.busy).toBe(false), { timeout: 15_000 });
  const unmarked = await libraryRow(row.id);
  expect(unmarked).toMatchObject({ last_watched_episode: 2, up_next_episode: 3 });
  expect(canCheckUpNext(unmarked)).toBe(true);
});

test('while the catalogue is down, a mark does not replace a count of episodes without their keys', async () => {
  jest.mocked(getTvShowDetails).mockRejectedValue(new Error('refused'));
  const row = await addToLibrary(userId, { watched_count: 40 });
  const wanted = { isWatched: true, isRewatch: false, rowId: row.id };
  await expect(persistWatchlistProgress(pageOf(row, 3), wanted)).rejects.toThrow('not known');
  expect(await libraryRow(row.id)).toEqual(row);
});

test('a mark is stored although the catalogue does not answer', async () => {
  jest.mocked(getSeasonEpisodes).mockReturnValue(new Promise(() => {}));
  const row = await watching(2);
  const wanted = { isWatched: true, isRewatch: false, rowId: row.id };
  await persistWatchlistProgress(pageOf(row, 3), wanted);
  expect(await libraryRow(row.id)).toMatchObject({ watched_episodes: keys(3), up_next_season: 2 });
});

test('a mark without the corrected air dates is stored, and its series stays due for a refresh', async () => {
  const details = await getTvShowDetails(1);
  const row = await watching(2, { next_checked_at: new Date().toISOString() });
  jest.mocked(getTvShowDetails).mockResolvedValue({ ...details, lacks_air_overrides: true });
  await markOnPage(row, 3);
  const marked = { watched_episodes: keys(3), next_checked_at: null };
  expect(await libraryRow(row.id)).toMatchObject(marked);
});

test.each(['GET', 'PATCH'])(
  'a refused %s of the row rolls the mark back, says so and stores nothing',
  async (method) => {
    expectWarning('[Episode] progress write failed: refused');
    if (method === 'GET') expectWarning('[Episode] progress read failed: refused');
    jest.mocked(showDialog).mockClear();
    const row = await watching(2);
    const restore = interceptRequests(method, '/watchlist', badRequest);
    const page = await markOnPage(row, 3).finally(restore);
    await act(() => pause(500));
    expect(page.current).toMatchObject({ watched: false, isRating: false });
    expect(showDialog).toHaveBeenCalledTimes(1);
    expect(await libraryRow(row.id)).toMatchObject({ watched_episodes: keys(2) });
    expect(await recordsOf(row)).toEqual({ log: [], activity: [] });
  },
);

test('a mark whose response is lost stands, and is logged once', async () => {
  const row = await watching(2);
  const restore = loseResponses('PATCH', '/watchlist');
  const page = await markOnPage(row, 3).finally(restore);
  expect(page.current.watched).toBe(true);
  await waitFor(() => expect(page.current.isRating).toBe(true));
  expect(await recordsOf(row)).toMatchObject({ log: [{ episode: 3 }], activity: [{}] });
});

test('a series that was removed shows as unwatched, and a mark adds it again', async () => {
  const row = await watching(2, { title: 'Tidewater Line' });
  await supabase.from('watchlist').delete().eq('id', row.id).throwOnError();
  const page = pageOf(row, 1);
  const progress = await readEpisodeProgress(page);
  expect(progress).toEqual({ isWatched: false, isRewatch: false, rowId: null });
  const { rowId } = await persistWatchlistProgress(page, { ...progress, isWatched: true });
  expect(await libraryRow(rowId!)).toMatchObject({
    title: 'Tidewater Line',
    watched_episodes: ['S1E1'],
  });
  expect(await readEpisodeProgress(page)).toEqual({ isWatched: true, isRewatch: false, rowId });
});

test('a rewatch pass closes on its last missing episode, and a late unmark leaves the first watch', async () => {
  const watched_episodes = [...keys(2), 'S0E1'];
  const row = await watching(2, {
    status: 'rewatching',
    rewatch_count: 2,
    rewatch_episodes: ['S2E1'],
    watched_episodes,
  });
  const rewatch = (episode: number, isWatched = true) =>
    persistWatchlistProgress(pageOf(row, episode), { isWatched, isRewatch: true, rowId: row.id });
  // Never watched before: the pass leaves it watched, unless it is unmarked in the same pass.
  expect(await rewatch(3)).toMatchObject({ isWatched: true, isRewatch: true });
  expect(await libraryRow(row.id)).toMatchObject({ watched_count: 3, status: 'rewatching' });
  await rewatch(3, false);
  expect(await rewatch(1)).toMatchObject({ isWatched: true, isRewatch: true });
  expect(await rewatch(2)).toMatchObject({ isWatched: true, isRewatch: false });
  await expect(rewatch(2, false)).rejects.toThrow();
  expect(await libraryRow(row.id)).toMatchObject({
    // With the third episode still to watch.
    status: 'watching',
    up_next_episode: 3,
    rewatch_count: 3,
    rewatch_episodes: [],
    watched_episodes,
  });
  expect((await recordsOf(row)).log).toMatchObject([{ is_rewatch: true }, { is_rewatch: true }]);
});

test.each([
  [{ total_episodes: 3 }, 'completed'],
  [{ total_episodes: 0 }, 'watching'],
  [{ watched_episodes: [], up_next_season: 1, up_next_episode: 3 }, 'watching'],
])('without the catalogue, a mark on %j keeps the count and gives %s', async (columns, status) => {
  jest.mocked(getTvShowDetails).mockRejectedValue(new Error('offline'));
  const row = await watching(2, columns);
  const wanted = { isWatched: true, isRewatch: false, rowId: row.id };
  await persistWatchlistProgress(pageOf(row, 3), wanted);
  expect(await libraryRow(row.id)).toMatchObject({ status, watched_episodes: keys(3) });
});

test('an episode that a bare count stands for shows as watched, also after another write', async () => {
  const row = await addToLibrary(userId, { watched_count: 2 });
  const page = pageOf(row, 2);
  const progress = await readEpisodeProgress(page);
  expect(progress).toMatchObject({ isWatched: true });
  expect(withLibraryChange(progress, page, { written: [row] })).toEqual(progress);
  expect(await readEpisodeProgress(pageOf(row, 3))).toMatchObject({ isWatched: false });
});

test('a mark that a change of account overtakes leaves nothing with the next member', async () => {
  const row = await watching(2);
  jest.mocked(getSeasonEpisodes).mockImplementationOnce(async () => {
    userId = await signInApp();
    return [];
  });
  await markOnPage(row, 3);
  expect(userId).not.toBe(row.user_id);
  expect(await recordsOf(row)).toEqual({ log: [], activity: [] });
});

test('a mark that is stored as the account changes is not logged for the next member', async () => {
  const row = await watching(2);
  const send = globalThis.fetch;
  const spy = jest.spyOn(globalThis, 'fetch').mockImplementation(async (address, options) => {
    const response = await send(address, options);
    if (options?.method === 'PATCH') userId = await signInApp();
    return response;
  });
  await markOnPage(row, 3).finally(() => spy.mockRestore());
  expect(userId).not.toBe(row.user_id);
  expect((await supabase.from('watch_log').select()).data).toEqual([]);
  expect((await recordsOf(row)).activity).toEqual([]);
});

test('the next episode crosses seasons and ends with the series', async () => {
  const after = async (season: number, episode: number) =>
    (await getSequentialNextEpisode(1, season, episode))?.episode.name;
  expect([await after(1, 1), await after(1, 3), await after(2, 3)]).toEqual([
    'Name 1.2',
    'Name 2.1',
    undefined,
  ]);
});

test('the backdrop is picked by the signed hash', () => {
  expect(pickStable([0, 1, 2, 3, 4, 5, 6], '1399-1-1')).toBe(6);
});
