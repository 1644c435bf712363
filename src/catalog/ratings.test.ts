import { supabase } from '@/core/backend/supabase';

import { getAniListRating } from './aniListRating';
import { clampVondrelScore, parseVondrelScoreRow } from './communityScore';
import { getMdlRating } from './mdlRating';
import { formatLetterboxdScore, getRatings } from './ratings';

jest.mock('@/core/backend/supabase', () => ({
  supabase: { functions: { invoke: jest.fn() }, rpc: jest.fn() },
}));
const invoke = jest.mocked(supabase.functions.invoke);
const rpc = jest.mocked(supabase.rpc);

beforeEach(() => {
  jest.clearAllMocks();
  rpc.mockResolvedValue({ data: ' A- ' } as never);
});

test.each([
  ['an animated series from Japan', { genre_ids: [16], original_language: 'ja' }, true, false],
  ['a Korean drama', { genres: [{ id: 18 }], original_language: 'ko' }, false, true],
  ['a Korean title without genres', { original_language: 'ko' }, true, true],
  ['a drama from Hollywood', { genre_ids: [18], original_language: 'en' }, false, false],
])('only sources that cover a title are asked: %s', async (name, origin, aniList, drama) => {
  invoke.mockResolvedValue({
    data: { matched: true, average_score: 84, rating: 8.44 },
    error: null,
  });
  const title = { tmdbId: name, mediaType: 'tv', details: { ...origin, name } };
  for (let visit = 0; visit < 2; visit += 1) {
    expect(await getAniListRating(title)).toMatchObject({
      score: aniList ? '8.4' : null,
      skipped: !aniList,
    });
    expect(await getMdlRating(title)).toMatchObject({
      score: drama ? '8.4' : null,
      skipped: !drama,
    });
  }
  // The second visit is served from memory.
  expect(invoke.mock.calls.map(([source]) => source)).toEqual([
    ...(aniList ? ['get-anilist-rating'] : []),
    ...(drama ? ['get-mdl-rating'] : []),
  ]);
});

test('a failure is asked again, an answer counts for half an hour', async () => {
  jest.useFakeTimers();
  const film = { tmdbId: 1, mediaType: 'movie' };
  invoke.mockResolvedValueOnce({ data: null, error: new Error('down') } as never);
  expect(await getRatings(film)).toMatchObject({ imdb: null });
  invoke.mockResolvedValue({
    data: { imdb_rating: 7, rt_critic: 0, letterboxd: 7.6 },
    error: null,
  });
  expect(await getRatings(film)).toMatchObject({
    imdb: '7.0',
    rtCritic: 0,
    letterboxd: '3.8',
    cinemascore: 'A-',
  });
  jest.advanceTimersByTime(30 * 60_000);
  await getRatings(film);
  expect(invoke).toHaveBeenCalledTimes(2);
  jest.advanceTimersByTime(60_000);
  await getRatings(film);
  expect(invoke).toHaveBeenCalledTimes(3);
  jest.useRealTimers();
});

test.each([
  [formatLetterboxdScore(4.26), '4.3'],
  [formatLetterboxdScore(12), '5.0'],
  [formatLetterboxdScore(0), null],
  [formatLetterboxdScore('none'), null],
  [clampVondrelScore(10.4), 10],
  [clampVondrelScore(10.6), null],
  [clampVondrelScore('7'), 7],
  [clampVondrelScore(null), null],
  [parseVondrelScoreRow({ score: 7.5, vote_count: 0 }), { score: null, voteCount: 0 }],
  [parseVondrelScoreRow({ score: '7.5', vote_count: '2' }), { score: 7.5, voteCount: 2 }],
])('reads a score (%#)', (score, expected) => {
  expect(score).toEqual(expected);
});
