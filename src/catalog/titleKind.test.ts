import { isLikelyAnime, isLikelyAsianDrama, shouldCheckAniListRating } from './titleKind';

test.each([
  ['Japanese animation', { genre_ids: [16], original_language: 'ja' }, true, true, false],
  ['a Japanese drama', { genres: [{ id: 18 }], original_language: 'ja' }, false, false, true],
  ['animation made in Taiwan', { genre_ids: [16], origin_country: ['tw'] }, true, true, false],
  ['other animation', { genre_ids: [16], original_language: 'en' }, false, false, false],
  ['a Thai drama', { genre_ids: [18], origin_country: ['TH'] }, false, false, true],
  ['a record without genres', { original_language: 'KO' }, false, true, true],
  ['nothing', null, false, false, false],
])('%s', (_case, title, anime, aniList, drama) => {
  expect(isLikelyAnime(title)).toBe(anime);
  expect(shouldCheckAniListRating(title)).toBe(aniList);
  expect(isLikelyAsianDrama(title)).toBe(drama);
});
