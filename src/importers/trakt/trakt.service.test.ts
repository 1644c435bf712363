import { supabase } from '@/core/backend/supabase';
import { textEntry } from '@/importers/files/entries';
import { unzipTextFiles } from '@/importers/files/unzip';
import { addToLibrary, libraryRow, signInApp } from '@backend/testing/appMember';
import { refusedWrite, interceptRequests } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { parseTraktEntries } from './parseTraktEntries';
import { runTraktImport } from './runTraktImport';

const title = (tmdb: number) => ({ title: 'Title', ids: { tmdb } });

function exportOf(files: Record<string, unknown[]>) {
  return parseTraktEntries(
    Object.entries(files).map(([name, content]) =>
      textEntry(`${name}.json`, JSON.stringify(content)),
    ),
  );
}

let userId: string;
beforeEach(async () => {
  userId = await signInApp();
});

test('the sample export arrives whole, and a second run changes nothing', async () => {
  const library = async () =>
    (
      await supabase
        .from('watchlist')
        .select('tmdb_id, status, watched_count')
        .eq('user_id', userId)
        .order('id')
    ).data;
  const response = await fetch(`${process.env.BACKEND_URL}/imports/trakt.zip`);
  const data = await parseTraktEntries(
    await unzipTextFiles(new Uint8Array(await response.arrayBuffer())),
  );
  expect(await runTraktImport(data)).toEqual({
    moviesRated: 7,
    showsRated: 4,
    episodesRated: 6,
    replaced: 0,
    moviesWatched: 12,
    showsWatched: 6,
    episodesLogged: 79,
    watchlistAdded: 6,
    failed: 0,
  });
  const imported = await library();
  expect(await runTraktImport(data)).toMatchObject({
    replaced: 17,
    moviesWatched: 0,
    episodesLogged: 0,
    watchlistAdded: 0,
  });
  expect(await library()).toEqual(imported);
});

test('a long list arrives from all its numbered files', async () => {
  const { stats } = await exportOf({
    'ratings-movies-1': [{ movie: title(1), rating: 8 }],
    'ratings-movies-2': [{ movie: title(2), rating: 8 }],
    'ratings-shows-1': [{ show: title(3), rating: 8 }],
    'lists-watchlist-1': [{ type: 'show', show: title(4) }],
    'lists-watchlist-2': [{ type: 'movie', movie: title(5) }],
  });
  expect(stats).toMatchObject({ ratedMovies: 2, ratedShows: 1, watchlist: 2 });
});

test('what was watched at an unknown date is logged without one', async () => {
  const watched_at = '1970-01-01T00:00:00.000Z';
  const episode = { type: 'episode', show: title(1), episode: { season: 1, number: 1 } };
  const film = { type: 'movie', movie: title(2) };
  const history = [episode, film].map((watch) => ({ ...watch, watched_at }));
  await runTraktImport(await exportOf({ 'watched-history-1': history }));
  const { data } = await supabase.from('watch_log').select('watched_at').eq('user_id', userId);
  expect(data).toEqual([{ watched_at: null }, { watched_at: null }]);
});

test('specials do not finish a series, and a rating alone leaves progress as it is', async () => {
  const started = await addToLibrary(userId, { total_episodes: 2, show_status: 'Ended' });
  const counted = await addToLibrary(userId, { status: 'on_hold', watched_count: 12 });
  const watch = (season: number) => ({
    type: 'episode',
    show: title(started.tmdb_id),
    episode: { season, number: 1 },
  });
  const data = await exportOf({
    'watched-history': [watch(1), watch(0)],
    'ratings-shows': [{ show: title(counted.tmdb_id), rating: 8 }],
  });
  expect(await runTraktImport(data)).toMatchObject({ episodesLogged: 2, showsRated: 1 });
  expect(await libraryRow(started.id)).toMatchObject({
    status: 'watching',
    watched_count: 1,
    watched_episodes: ['S1E1', 'S0E1'],
  });
  expect(await libraryRow(counted.id)).toEqual(counted);
});

test('a poster that the library gets later reaches the log entry and the review', async () => {
  await runTraktImport(await exportOf({ 'ratings-movies': [{ movie: title(1), rating: 8 }] }));
  const poster = { poster_path: '/late.jpg' };
  await supabase.from('watchlist').update(poster).eq('user_id', userId).throwOnError();
  for (const table of ['watch_log', 'reviews'] as const) {
    const { data } = await supabase.from(table).select('poster_path').eq('user_id', userId);
    expect(data).toEqual([poster]);
  }
});

test('what is refused counts as failed, not as saved', async () => {
  const data = await exportOf({
    'ratings-movies': [{ movie: title(1), rating: 8 }],
    'lists-watchlist': [{ type: 'show', show: title(2) }],
  });
  const restore = interceptRequests('POST', '/rest/v1/', refusedWrite);
  const result = await runTraktImport(data);
  restore();
  expect(result).toMatchObject({ moviesRated: 0, moviesWatched: 0, watchlistAdded: 0, failed: 3 });
});

test('a rewatch goes on, and a series keeps one score', async () => {
  expectWarning('TMDB responded 404');
  const film = await addToLibrary(userId, {
    media_type: 'movie',
    status: 'rewatching',
    watched_count: 1,
    last_progress_at: '2024-01-01T00:00:00+00:00',
  });
  const series = await addToLibrary(userId, {
    status: 'rewatching',
    watched_count: 1,
    watched_episodes: ['S1E1'],
    total_episodes: 2,
  });
  const seriesId = film.tmdb_id;
  await supabase
    .from('reviews')
    .insert({ user_id: userId, tmdb_id: seriesId, media_type: 'tv', score: 3 })
    .throwOnError();
  const data = await exportOf({
    'watched-movies': [{ movie: title(film.tmdb_id), last_watched_at: '2021-03-04T12:00:00Z' }],
    'watched-history': [
      { type: 'episode', show: title(series.tmdb_id), episode: { season: 1, number: 2 } },
    ],
    'ratings-shows': [{ show: title(seriesId), rating: 8 }],
  });
  expect(await runTraktImport(data)).toMatchObject({ moviesWatched: 0, replaced: 1 });
  expect(await libraryRow(film.id)).toEqual(film);
  expect(await libraryRow(series.id)).toMatchObject({ status: 'rewatching', watched_count: 2 });
  const { data: reviews } = await supabase.from('reviews').select('score').eq('user_id', userId);
  expect(reviews).toEqual([{ score: 8 }]);
  expect((await supabase.from('episode_activity').select('id')).data).toEqual([]);
});

test.each([
  ['on from the first, as TMDB does,', 14],
  ['from 1', 2],
])(
  'an episode arrives under its own number where Trakt counts a season %s',
  async (_case, second) => {
    const watch = (season: number, number: number) => ({
      type: 'episode',
      show: title(9_000_036),
      episode: { season, number },
    });
    const data = await exportOf({
      'watched-history': [watch(1, 12), watch(2, second)],
      'ratings-episodes': [{ ...watch(2, second), rating: 8 }],
    });
    await runTraktImport(data);
    const { data: row } = await supabase.from('watchlist').select('watched_episodes').single();
    expect(row?.watched_episodes).toEqual(['S1E12', 'S2E2']);
    const { data: ratings } = await supabase.from('episode_activity').select('episode_number');
    expect(ratings).toEqual([{ episode_number: 2 }]);
  },
);
