import AsyncStorage from '@react-native-async-storage/async-storage';

import { supabase } from '@/core/backend/supabase';
import { getEpoch } from '@/core/loading/epochs';
import { randomId } from '@/core/values/randomId';
import type { LibraryRow } from '@/tracking/libraryRow';
import { updateLibraryRow } from '@/tracking/libraryWrites';
import { addToLibrary, signInApp } from '@backend/testing/appMember';
import { newMember, PASSWORD } from '@backend/testing/client';
import { outboxOfNextRun } from '@backend/testing/outboxOfNextRun';
import {
  createGate,
  holdResponses,
  loseResponses,
  lostConnection,
  interceptRequests,
} from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import {
  afterWatchesSent,
  dropPendingWatches,
  retryPendingWatches,
  sendWatches,
} from './pendingWatches';
import {
  checkExpectedWatches,
  expectWatches,
  getWatchLogPage,
  logEpisodesWatched,
  logMissingWatches,
  unlogEpisode,
  unlogFilmWatch,
} from './watchLog';

const entry = (episode: number, air_date?: string) => ({
  season: 1,
  episode,
  name: `Episode ${episode}`,
  air_date,
});
const film = { season: null, episode: null };

/** The log as its page shows it, newest first. */
const page = async (...range: Parameters<typeof getWatchLogPage>) =>
  (await getWatchLogPage(...range)).map(
    ({ episode, is_rewatch }) => `${episode ?? 'film'}${is_rewatch ? ' again' : ''}`,
  );

test('watches are logged, paged and taken back one by one', async () => {
  const userId = await signInApp();
  const show = await addToLibrary(userId, { episode_runtime: 41.6 });
  const movie = await addToLibrary(userId, { media_type: 'movie', runtime: 0 });

  await logEpisodesWatched(show, [entry(1), entry(2, '2024-05-01')], { mode: 'air_dates' });
  await logEpisodesWatched(show, [entry(2)]);
  await logEpisodesWatched(show, [entry(2)], { isRewatch: true });
  await logEpisodesWatched(movie, [film]);
  // The one without a date comes last.
  expect(await page()).toEqual(['film', '2 again', '2', '2', '1']);
  expect(await page(1, 2, 'tv')).toEqual(['2', '2']);
  const { data } = await supabase.from('watch_log').select('minutes').order('minutes');
  expect(data?.map(({ minutes }) => minutes)).toEqual([42, 42, 42, 42, null]);

  const epoch = getEpoch('watchLog');
  await unlogEpisode(show.id, 1, 2);
  expect(await page()).toEqual(['film', '2 again', '1']);
  await unlogEpisode(show.id, 1, 2, show, { isRewatch: true });
  await unlogEpisode(movie.id, null, null);
  expect(await page()).toEqual(['1']);
  expect(getEpoch('watchLog')).toBe(epoch + 3);

  await supabase.auth.signOut();
  await logEpisodesWatched(show, [entry(3)]);
  expect(await getWatchLogPage()).toEqual([]);
});

test('an untick keeps the watches of earlier times that the title was tracked', async () => {
  const userId = await signInApp();
  const columns = { tmdb_id: 5_000, is_favorite: true } as const;
  const [first, again] = [await addToLibrary(userId, columns), { isRewatch: true }];
  await logEpisodesWatched(first, [entry(1)]);
  await supabase.from('watchlist').delete().eq('id', first.id);

  // Added again, and then reset as a favourite.
  const show = await addToLibrary(userId, columns);
  await logEpisodesWatched(show, [entry(1)]);
  await unlogEpisode(show.id, 1, 1, show);
  expect(await page()).toEqual(['1']);
  await logEpisodesWatched(show, [entry(1)]);
  await updateLibraryRow(show.id, { status: null });
  await updateLibraryRow(show.id, { status: 'rewatching' });
  await logEpisodesWatched(show, [entry(1)]);
  await unlogEpisode(show.id, 1, 1, show);
  expect(await page()).toEqual(['1', '1']);

  await logEpisodesWatched(show, [entry(1)], again);
  await updateLibraryRow(show.id, { status: 'watching' });
  await updateLibraryRow(show.id, { status: 'rewatching' });
  await logEpisodesWatched(show, [entry(1)], again);
  await unlogEpisode(show.id, 1, 1, show, again);
  expect((await page()).sort()).toEqual(['1', '1', '1 again']);
});

test('taking back a film that was planned again keeps its earlier watch', async () => {
  const seen = await addToLibrary(await signInApp(), { media_type: 'movie', status: 'completed' });
  await logEpisodesWatched(seen, [film]);
  await updateLibraryRow(seen.id, { status: 'planned' });
  await updateLibraryRow(seen.id, { status: 'completed', watched_count: 1 });
  // The tick's response was lost.
  await logMissingWatches(seen, [film]);
  expect(await page()).toEqual(['film', 'film']);
  await unlogEpisode(seen.id, null, null, seen);
  expect(await page()).toEqual(['film']);
});

test('a film that is planned again after such a tick can be watched again', async () => {
  const columns = { status: 'completed', watched_count: 1 } as const;
  const planned = await addToLibrary(await signInApp(), { media_type: 'movie', status: 'planned' });
  await updateLibraryRow(planned.id, columns);
  await logMissingWatches(planned, [film]);
  const again = await updateLibraryRow(planned.id, { status: 'planned' });
  await updateLibraryRow(planned.id, columns);
  await logEpisodesWatched(again, [film]);
  expect(await page()).toEqual(['film', 'film']);
});

describe('a watch that could not be sent', () => {
  afterEach(() => jest.restoreAllMocks());
  const goOffline = () => interceptRequests('POST', 'watch_log', lostConnection);

  test.each([
    ['never arrived', goOffline],
    ['arrived without a response', () => loseResponses('POST', 'watch_log')],
  ])('and %s is stored once at the next start', async (_case, fail) => {
    expectWarning('[watchLog] sending watches failed: Network request failed');
    const userId = await signInApp();
    const show = await addToLibrary(userId);
    const reconnect = fail();
    await logEpisodesWatched(show, [entry(1)]);
    reconnect();
    retryPendingWatches(userId)();
    await sendWatches(userId);
    expect(await page()).toEqual(['1']);
  });

  test('is not logged twice when another device has ticked the same meanwhile', async () => {
    expectWarning('[watchLog] sending watches failed: Network request failed');
    const userId = await signInApp();
    const show = await addToLibrary(userId, { watched_episodes: ['S1E1', 'S1E2'] });
    const reconnect = goOffline();
    await logEpisodesWatched(show, [entry(1), entry(2)]);
    reconnect();
    const elsewhere = { user_id: userId, watchlist_id: show.id, tmdb_id: show.tmdb_id };
    const watch = { ...elsewhere, media_type: 'tv', season: 1, episode: 1 } as const;
    await supabase.from('watch_log').insert(watch).throwOnError();
    await sendWatches(userId);
    expect((await page()).sort()).toEqual(['1', '2']);
  });

  test('is logged beside an earlier one if both only raised the count of a series', async () => {
    expectWarning('[watchLog] sending watches failed: Network request failed');
    const userId = await signInApp();
    const show = await addToLibrary(userId, { watched_count: 2 });
    await logEpisodesWatched(show, [film]);
    const reconnect = goOffline();
    await logEpisodesWatched(show, [film]);
    reconnect();
    await sendWatches(userId);
    expect(await page()).toHaveLength(2);
  });

  test('is kept although the ticks of an endless series are too many for a phone to keep', async () => {
    expectWarning(
      '[watchLog] saving pending watches failed',
      '[watchLog] sending watches failed: Network request failed',
    );
    const userId = await signInApp();
    const show = await addToLibrary(userId);
    const storage = jest.mocked(AsyncStorage.getItem);
    const read = storage.getMockImplementation()!;
    storage.mockImplementation(async (key) => {
      const text = await read(key);
      if (text && text.length > 2 ** 21) throw new Error('Row too big to fit into CursorWindow');
      return text;
    });
    await expectWatches(show, { added: Array.from({ length: 9_000 }, (_, i) => entry(i + 2)) });
    const reconnect = goOffline();
    await logEpisodesWatched(show, [entry(1)]);
    reconnect();
    await sendWatches(userId);
    storage.mockImplementation(read);
    expect(await page()).toEqual(['1']);
  });

  test('goes with an untick or a reset, but outlives its library row', async () => {
    expectWarning('[watchLog] sending watches failed: Network request failed');
    const userId = await signInApp();
    const [show, reset] = [await addToLibrary(userId), await addToLibrary(userId)];
    const reconnect = goOffline();
    await logEpisodesWatched(show, [entry(1), entry(2)]);
    await logEpisodesWatched(reset, [entry(3)]);
    await unlogEpisode(show.id, 1, 1);
    await dropPendingWatches(userId, (watch) => watch.watchlist_id === reset.id);
    reconnect();
    await supabase.from('watchlist').delete().eq('id', show.id);
    await sendWatches(userId);
    expect(await page()).toEqual(['2']);
  });

  test('waits for its own user', async () => {
    const userId = await signInApp();
    const email = (await supabase.auth.getUser()).data.user?.email ?? '';
    const show = await addToLibrary(userId, { watched_episodes: ['S1E1'] });
    await logEpisodesWatched(await addToLibrary(await signInApp()), [entry(9)]);
    await logMissingWatches(show, [entry(1)]);
    expect(await page()).toEqual(['9']);
    await supabase.auth.signInWithPassword({ email, password: PASSWORD });
    await sendWatches(userId);
    expect(await page()).toEqual(['1']);
  });
});

test('an untick that could not reach the log does so later, unless it was ticked again', async () => {
  expectWarning('[watchLog] sending watches failed: Network request failed');
  const { id: userId, email } = await newMember(supabase);
  const show = await addToLibrary(userId);
  await logEpisodesWatched(show, [entry(1), entry(2), entry(3), entry(4)]);
  const restore = interceptRequests('DELETE', 'watch_log', lostConnection);
  await unlogEpisode(show.id, 1, 1, show);
  await afterWatchesSent().finally(restore);
  await signInApp();
  for (const episode of [2, 3]) await unlogEpisode(show.id, 1, episode, show);
  await afterWatchesSent();

  await supabase.auth.signInWithPassword({ email, password: PASSWORD });
  await updateLibraryRow(show.id, { watched_episodes: ['S1E3', 'S1E4'], watched_count: 2 });
  await sendWatches(userId);
  expect((await page()).sort()).toEqual(['3', '4']);
});

test('an episode that is ticked again before its untick reached the log is logged once', async () => {
  expectWarning('[watchLog] sending watches failed: Network request failed');
  const show = await addToLibrary(await signInApp());
  await logEpisodesWatched(show, [entry(1)]);
  const restore = interceptRequests('DELETE', 'watch_log', lostConnection);
  await unlogEpisode(show.id, 1, 1, show);
  await afterWatchesSent().finally(restore);
  await updateLibraryRow(show.id, { watched_episodes: ['S1E1'] });
  await logEpisodesWatched(show, [entry(1)]);
  expect(await page()).toEqual(['1']);
});

test.each([
  ['its write fails', (row: LibraryRow) => checkExpectedWatches(row)],
  [
    'the app is closed',
    async (row: LibraryRow) => (await outboxOfNextRun()).sendWatches(row.user_id),
  ],
])('the log follows what was stored without a response when %s', async (_case, end) => {
  const userId = await signInApp();
  const show = await addToLibrary(userId, { watched_episodes: ['S1E1', 'S1E2'] });
  await logEpisodesWatched(show, [entry(1), entry(2)]);
  await expectWatches(show, { added: [entry(3), entry(4)], removed: [entry(1), entry(2)] });
  await updateLibraryRow(show.id, { watched_episodes: ['S1E2', 'S1E3'] });
  await sendWatches(userId);
  expect((await page()).sort()).toEqual(['1', '2']);
  await end(show);
  expect((await page()).sort()).toEqual(['2', '3']);
});

test('the log follows a write that was still under way when another tab sent its watches', async () => {
  const userId = await signInApp();
  const show = await addToLibrary(userId, { watched_episodes: ['S1E1'] });
  await logEpisodesWatched(show, [entry(1)]);
  await expectWatches(show, { added: [entry(2)], removed: [entry(1)] });
  await (await outboxOfNextRun()).sendWatches(userId);
  await updateLibraryRow(show.id, { watched_episodes: ['S1E2'] });
  await checkExpectedWatches(show);
  expect(await page()).toEqual(['2']);
});

test('an untick reaches the log at the next start if the app is closed before that', async () => {
  expectWarning('[watchLog] sending watches failed: Network request failed');
  const userId = await signInApp();
  const show = await addToLibrary(userId);
  await logEpisodesWatched(show, [entry(1), entry(2)]);
  const [deleting, closed] = [createGate(), createGate()];
  const restore = interceptRequests('DELETE', 'watch_log', async () => {
    deleting.open();
    await closed.opened;
    return lostConnection();
  });
  const removing = unlogEpisode(show.id, 1, 1, show);
  await deleting.opened;
  restore();
  await (await outboxOfNextRun()).sendWatches(userId);
  expect(await page()).toEqual(['2']);
  closed.open();
  await removing;
});

test('what replaces an entry that is just being sent is sent as well', async () => {
  const show = await addToLibrary(await signInApp());
  const watch = { ...entry(1), id: randomId() };
  await expectWatches(show, { added: [watch] });
  const check = holdResponses('GET', '/watchlist');
  const checking = checkExpectedWatches(show);
  await check.arrival;
  const logging = logEpisodesWatched(show, [watch]);
  check.release();
  await Promise.all([checking, logging]);
  expect(await page()).toEqual(['1']);

  const movie = { ...film, id: randomId() };
  const insert = holdResponses('POST', 'watch_log');
  const inserting = logEpisodesWatched(show, [movie]);
  await insert.arrival;
  const removing = unlogFilmWatch(show, movie.id, false);
  insert.release();
  await Promise.all([inserting, removing]);
  expect(await page()).toEqual(['1']);
});

test('a missing watch is logged if the row has its tick, once per pass', async () => {
  const show = await addToLibrary(await signInApp(), {
    watched_episodes: ['S1E1', 'S1E2'],
    rewatch_count: 1,
  });
  const again = { isRewatch: true };
  await logEpisodesWatched(show, [entry(1)]);
  await logEpisodesWatched({ ...show, rewatch_count: 0 }, [entry(1)], again);
  await updateLibraryRow(show.id, { status: 'rewatching', rewatch_episodes: ['S1E1'] });
  for (let round = 0; round < 2; round += 1) {
    await logMissingWatches(show, [entry(1), entry(2), entry(3)]);
    await logMissingWatches(show, [entry(1), entry(2)], again);
  }
  // The check found the tick that the user was just repeating.
  await logEpisodesWatched(show, [entry(2)]);
  expect((await page()).sort()).toEqual(['1', '1 again', '1 again', '2']);
});

test('neither imported rewatches nor an abandoned pass mislead that check', async () => {
  const show = await addToLibrary(await signInApp(), {
    watched_episodes: ['S1E1', 'S1E2'],
    rewatch_count: 3,
  });
  const again = { isRewatch: true };
  const tickInNewPass = () =>
    updateLibraryRow(show.id, { status: 'rewatching', rewatch_episodes: ['S1E1'] });
  await tickInNewPass();
  await logEpisodesWatched(show, [entry(1, '2020-01-01')], { ...again, mode: 'air_dates' });
  await logMissingWatches(show, [entry(1)], again);
  expect(await page()).toEqual(['1 again']);

  await updateLibraryRow(show.id, { status: 'completed', rewatch_episodes: [], rewatch_count: 0 });
  await logMissingWatches(await tickInNewPass(), [entry(1)], again);
  expect(await page()).toEqual(['1 again', '1 again']);
});

test('nor does an earlier rewatch of a row that was inserted in the middle of a pass', async () => {
  const show = await addToLibrary(await signInApp(), {
    status: 'rewatching',
    watched_episodes: ['S1E1', 'S1E2'],
    rewatch_count: 1,
  });
  const again = { isRewatch: true };
  await logEpisodesWatched({ ...show, rewatch_count: 0 }, [entry(1)], again);
  await updateLibraryRow(show.id, { rewatch_episodes: ['S1E1'] });
  await logMissingWatches(show, [entry(1)], again);
  await logMissingWatches(show, [entry(1)], again);
  expect(await page()).toEqual(['1 again', '1 again']);
});

test('a missing watch is logged for a row that has a count but no keys', async () => {
  const show = await addToLibrary(await signInApp(), {
    watched_count: 2,
    last_watched_season: 1,
    last_watched_episode: 5,
    up_next_season: 1,
    up_next_episode: 6,
  });
  await logMissingWatches(show, [entry(5), entry(6)]);
  expect(await page()).toEqual(['5']);
});
