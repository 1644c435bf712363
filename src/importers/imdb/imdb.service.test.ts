import { supabase } from '@/core/backend/supabase';
import { readOwnScore, writeReview } from '@/feedback/ownReview';
import { getActivityFeedPage } from '@/gamification/activity/activityFeed';
import { translate } from '@/i18n/i18n';
import { writeMovieWatchLogs } from '@/importers/writes/watchLog';
import { selectActiveWatching } from '@/tracking/continue/selection';
import { dueSeries } from '@/tracking/refresh/dueSeries';
import { addToLibrary, libraryRow, signInApp } from '@backend/testing/appMember';
import { interceptRequests, refusedWrite } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { parseImdbCsv } from './parseImdbCsv';
import { runImdbListImport, runImdbRatingsImport } from './runImdbImport';

const [EMPTY_FRAME, KINGFISHER_YARD] = [8000014, 9000015];
const [WIDOW, SIX_BELLS, LAMP, GARDEN] = [8000101, 8000102, 8000104, 8000105];
const HEADER = 'Const,Your Rating,Date Rated,Title,Title Type\n';

async function sample(name: string) {
  const response = await fetch(`${process.env.BACKEND_URL}/imports/${name}`);
  return (await parseImdbCsv(await response.text())).items;
}

let userId: string;
beforeEach(async () => {
  userId = await signInApp();
});

afterEach(() => jest.restoreAllMocks());

test('bad rows are skipped and bad values dropped', async () => {
  const rows = [
    'tt1,,2021,A,',
    'tt1,8,2021,A,',
    'tt2,7.5,2021-02-30,B,TV Mini Series',
    'tt3,5,,C,Video Game',
    'tt5,5,,E,videoGame',
    'tt6,5,,F,tvMiniSeries',
    'tt7,5,,G,tvEpisode',
    'tt8,5,,H,tvMovie',
    'tt4,9,"Thu Mar  4 00:00:00 2021",D,Movie',
    'x,5,,D,Movie',
  ];
  expect(await parseImdbCsv(`\uFEFF${HEADER}${rows.join('\r\n')}`)).toMatchObject({
    skipped: 3,
    items: [
      { kind: 'movie', yourRating: 8, ratedAt: '2021-01-01T10:00:00.000Z' },
      { kind: 'tv', yourRating: null, ratedAt: null, isRatedAtUnreadable: true },
      { title: 'F', kind: 'tv' },
      { title: 'G', kind: 'episode' },
      { title: 'H', kind: 'movie' },
      { ratedAt: new Date(2021, 2, 4).toISOString() },
    ],
  });
});

test('ratings are saved once, and a series in progress keeps its progress', async () => {
  const progress = {
    status: 'watching',
    watched_count: 2,
    watched_episodes: ['S1E1', 'S1E2'],
  } satisfies object;
  const series = await addToLibrary(userId, {
    tmdb_id: KINGFISHER_YARD,
    ...progress,
    status: 'watching',
  });
  const items = await sample('imdb-ratings.csv');
  expect(await runImdbRatingsImport(items)).toMatchObject({
    moviesRated: 14,
    seriesRated: 6,
    episodesRated: 8,
    watchedAdded: 19,
    notFound: ['Quokka Nights'],
  });
  expect(await libraryRow(series.id)).toMatchObject(progress);
  const films = supabase.from('watchlist').select('genres, release_date').eq('media_type', 'movie');
  const described = { genres: expect.any(String), release_date: expect.any(String) };
  expect((await films).data).toEqual(Array(14).fill(described));
  expect(await runImdbRatingsImport(items)).toMatchObject({ keptExisting: 28, watchedAdded: 0 });
});

test('the history has each rated film once, also when it was refused at first', async () => {
  const film = { user_id: userId, tmdb_id: WIDOW, media_type: 'movie' } as const;
  await addToLibrary(userId, { ...film, status: 'completed', is_imported: true });
  await supabase.from('watch_log').insert(film).throwOnError();
  const rows = [
    `tt9${WIDOW},7,2019-03-04,The Widow of Carrow Street,Movie`,
    `tt9${SIX_BELLS},7,2020-03-04,Six Bells at Dunmarrow,Movie`,
    // The same film under another id.
    'tt1,8,2020-03-05,Six Bells at Dunmarrow,Movie',
    // Without a date it must not pass for watched just now.
    `tt9${LAMP},7,,A Lamp for the Garrison,Movie`,
    `tt9${GARDEN},7,${new Date().toISOString().slice(0, 10)},The October Garden,Movie`,
  ];
  const { items } = await parseImdbCsv(HEADER + rows.join('\n'));
  const restore = interceptRequests('POST', '/user_activity', refusedWrite);
  expect(await runImdbRatingsImport(items)).toMatchObject({ moviesRated: 4, failed: 3 });
  restore();
  expect(await runImdbRatingsImport(items)).toMatchObject({ keptExisting: 5, failed: 0 });
  await runImdbRatingsImport(items);
  const history = async () => {
    const { entries } = await getActivityFeedPage(userId, { mediaType: 'movie' });
    return entries.map(({ tmdb_id, type }) => [tmdb_id, type]);
  };
  expect(await history()).toEqual([
    [GARDEN, 'marked_watched'],
    [LAMP, 'marked_watched'],
    [SIX_BELLS, 'marked_watched'],
    [WIDOW, 'watched_movie'],
  ]);

  // Another export knows when it was watched.
  const library = supabase.from('watchlist').select().eq('tmdb_id', SIX_BELLS);
  const { data: row } = await library.single().throwOnError();
  await writeMovieWatchLogs(userId, [{ row, watchedAt: '2020-03-01T20:00:00Z' }]);
  expect((await history())[2]).toEqual([SIX_BELLS, 'watched_movie']);
  expect(await history()).toHaveLength(4);
});

test('a score is replaced only on request, and its review keeps text and poster', async () => {
  expectWarning('[Import] connection lost: refused');
  const review = { body: 'Mine', poster_path: '/mine.jpg' };
  await supabase
    .from('reviews')
    .insert({ user_id: userId, tmdb_id: EMPTY_FRAME, media_type: 'movie', ...review })
    .throwOnError();
  const stored = async () =>
    (await supabase.from('reviews').select().eq('user_id', userId).single()).data;
  const { items } = await parseImdbCsv(`${HEADER}tt9${EMPTY_FRAME},9,,The Empty Frame,Movie`);

  // The score is given on another device while the import looks for the film.
  const goOn = interceptRequests('POST', '/tmdb-proxy', async () => {
    goOn();
    await supabase.from('reviews').update({ score: 3 }).eq('user_id', userId).throwOnError();
    return new Response('{}', { headers: { 'content-type': 'application/json' } });
  });
  expect(await runImdbRatingsImport(items)).toMatchObject({ matched: 1, keptExisting: 1 });

  const restore = interceptRequests('GET', '/reviews', refusedWrite);
  await expect(runImdbRatingsImport(items)).rejects.toThrow(
    translate('import.common.connectionLost'),
  );
  restore();
  expect(await stored()).toMatchObject({ score: 3 });

  expect(await runImdbRatingsImport(items, { replaceExisting: true })).toMatchObject({
    replaced: 1,
  });
  expect(await stored()).toMatchObject({ score: 9, ...review });
  await supabase.from('reviews').delete().eq('user_id', userId);
});

test('what a title is comes from its id where its type is in another language', async () => {
  const rows = [
    'tt99000015,9,,Kingfisher Yard,Serie de TV',
    'tt990000010205,9,,The Paper General,Episodio de TV',
    // Games have no entry in the catalogue, but often the name of a film.
    'tt0000001,9,,The Paper General,Videojuego',
  ];
  const { items } = await parseImdbCsv(HEADER + rows.join('\n'));
  expect(await runImdbRatingsImport(items)).toMatchObject({
    moviesRated: 0,
    seriesRated: 1,
    episodesRated: 1,
    notFound: ['The Paper General'],
  });
});

test('a list is created once and takes no episodes, in whatever language it is', async () => {
  const items = await sample('98fcfa09-96b4-44c8-ab65-737cacc3572c.csv');
  expect(items).toHaveLength(14);
  const first = await runImdbListImport(items, { listName: 'Mine' });
  expect(first).toMatchObject({ itemsAdded: 12, notFound: [] });
  expect(await runImdbListImport(items, { listName: ' mine ' })).toMatchObject({
    listId: first.listId,
    listSize: 12,
    itemsAdded: 0,
    itemsSkipped: 12,
  });
});

test('what is refused counts as failed, not as saved or as present', async () => {
  const ratings = (await sample('imdb-ratings.csv')).slice(0, 3);
  const titles = (await sample('98fcfa09-96b4-44c8-ab65-737cacc3572c.csv')).slice(0, 3);
  const restore = interceptRequests('POST', '/rest/v1/', refusedWrite);
  expect(await runImdbRatingsImport(ratings)).toMatchObject({ moviesRated: 0, failed: 3 });
  restore();
  interceptRequests('POST', '/list_items', refusedWrite);
  expect(await runImdbListImport(titles)).toMatchObject({
    itemsAdded: 0,
    itemsSkipped: 0,
    failed: 3,
  });
});

test('a film in the middle of a rewatch is left alone', async () => {
  const film = await addToLibrary(userId, {
    tmdb_id: EMPTY_FRAME,
    media_type: 'movie',
    status: 'rewatching',
    watched_count: 1,
    last_progress_at: '2024-01-01T00:00:00+00:00',
  });
  const { items } = await parseImdbCsv(
    `${HEADER}tt9${EMPTY_FRAME},9,2021-03-04,The Empty Frame,Movie`,
  );
  await runImdbRatingsImport(items);
  expect(await libraryRow(film.id)).toEqual(film);
});

test('a rated series counts as seen, whatever its row planned', async () => {
  const series = await addToLibrary(userId, {
    tmdb_id: KINGFISHER_YARD,
    status: 'planned',
    aired_episodes: 30,
    behind_count: 30,
    up_next_season: 1,
    up_next_episode: 1,
  });
  const day = new Date().toISOString().slice(0, 10);
  const { items } = await parseImdbCsv(
    `${HEADER}tt9${KINGFISHER_YARD},9,${day},Kingfisher Yard,TV Series`,
  );
  await runImdbRatingsImport(items);
  const row = await libraryRow(series.id);
  expect(row).toMatchObject({ status: 'completed', watched_count: 30, total_episodes: 30 });
  expect(selectActiveWatching([row])).toEqual([]);
  // It has ended, and the import has read all that there is to know.
  expect(dueSeries([row])).toEqual([]);
});

test('a series scored on its title page has one score', async () => {
  await supabase
    .from('reviews')
    .insert({ user_id: userId, tmdb_id: KINGFISHER_YARD, media_type: 'tv', score: 3 })
    .throwOnError();
  const scores = async () => {
    const { data: reviews } = await supabase.from('reviews').select('score').eq('user_id', userId);
    const { data: activity } = await supabase.from('episode_activity').select('rating');
    return { reviews, activity };
  };
  const { items } = await parseImdbCsv(
    `${HEADER}tt9${KINGFISHER_YARD},9,2021-03-04,Kingfisher Yard,TV Series`,
  );
  expect(await runImdbRatingsImport(items)).toMatchObject({ keptExisting: 1 });
  expect(await scores()).toEqual({ reviews: [{ score: 3 }], activity: [] });
  expect(await runImdbRatingsImport(items, { replaceExisting: true })).toMatchObject({
    replaced: 1,
  });
  expect(await scores()).toEqual({ reviews: [{ score: 9 }], activity: [] });
});

test('a series that is scored on its title page after an import has one score', async () => {
  const { items } = await parseImdbCsv(
    `${HEADER}tt9${KINGFISHER_YARD},9,2021-03-04,Kingfisher Yard,TV Series`,
  );
  await runImdbRatingsImport(items);
  const key = { user_id: userId, tmdb_id: KINGFISHER_YARD, media_type: 'tv' } as const;
  expect(await readOwnScore(key)).toBe(9);
  await writeReview({ ...key, score: 4 });
  expect(await readOwnScore(key)).toBe(4);
  const { data } = await supabase.from('episode_activity').select('rating');
  expect(data).toEqual([{ rating: null }]);
});
