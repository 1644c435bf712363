import { supabase } from '@/core/backend/supabase';
import { readOwnScore, writeReview } from '@/feedback/ownReview';
import { translate } from '@/i18n/i18n';
import { selectActiveWatching } from '@/tracking/continue/selection';
import { dueSeries } from '@/tracking/refresh/dueSeries';
import { addToLibrary, libraryRow, signInApp } from '@backend/testing/appMember';
import { interceptRequests, refusedWrite } from '@backend/testing/requests';
import { expectWarning } from '@backend/testing/warnings';

import { parseImdbCsv } from './parseImdbCsv';
import { runImdbListImport, runImdbRatingsImport } from './runImdbImport';

const [EMPTY_FRAME, KINGFISHER_YARD] = [8000014, 9000015];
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
