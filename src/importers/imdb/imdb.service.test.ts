import { supabase } from '@/core/supabase';
import { addToLibrary, libraryRow, signInApp } from '@backend/testing/appMember';
import { badRequest, interceptRequests } from '@backend/testing/requests';

import { parseImdbCsv } from './parseImdbCsv';
import { runImdbListImport, runImdbRatingsImport } from './runImdbImport';

const [EMPTY_FRAME, KINGFISHER_YARD] = [8000014, 9000015];
const HEADER = 'Const,Your Rating,Date Rated,Title,Title Type\n';

async function sample(name: string) {
  return parseImdbCsv(await (await fetch(`${process.env.BACKEND_URL}/imports/${name}`)).text())
    .items;
}

let userId: string;
beforeEach(async () => {
  userId = await signInApp();
});

test('bad rows are skipped and bad values dropped', () => {
  const rows = [
    'tt1,,2021,A,',
    'tt1,8,2021,A,',
    'tt2,7.5,2021-02-30,B,TV Mini Series',
    'tt3,5,,C,Video Game',
    'x,5,,D,Movie',
  ];
  expect(parseImdbCsv(`\uFEFF${HEADER}${rows.join('\r\n')}`)).toMatchObject({
    skipped: 2,
    items: [
      { kind: 'movie', yourRating: 8, ratedAt: '2021-01-01T12:00:00.000Z' },
      { kind: 'tv', yourRating: null, ratedAt: null },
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
  expect(await runImdbRatingsImport(items)).toMatchObject({ keptExisting: 28, watchedAdded: 0 });
});

test('a score is replaced only on request, and its review keeps text and poster', async () => {
  const review = { body: 'Mine', poster_path: '/mine.jpg' };
  await supabase
    .from('reviews')
    .insert({ user_id: userId, tmdb_id: EMPTY_FRAME, media_type: 'movie', score: 3, ...review })
    .throwOnError();
  const stored = async () =>
    (await supabase.from('reviews').select().eq('user_id', userId).single()).data;
  const { items } = parseImdbCsv(`${HEADER}tt9${EMPTY_FRAME},9,,The Empty Frame,Movie`);

  const restore = interceptRequests('GET', '/reviews', badRequest);
  await expect(runImdbRatingsImport(items)).rejects.toThrow('refused');
  restore();
  expect(await stored()).toMatchObject({ score: 3 });

  expect(await runImdbRatingsImport(items, { replaceExisting: true })).toMatchObject({
    replaced: 1,
  });
  expect(await stored()).toMatchObject({ score: 9, ...review });
  await supabase.from('reviews').delete().eq('user_id', userId);
});

test('a list is created once and takes no episodes', async () => {
  const items = await sample('imdb-list.csv');
  const first = await runImdbListImport(items, { listName: 'Mine' });
  expect(first).toMatchObject({ total: 12, itemsAdded: 12 });
  expect(await runImdbListImport(items, { listName: ' mine ' })).toMatchObject({
    listId: first.listId,
    itemsAdded: 0,
    itemsSkipped: 12,
  });
});
