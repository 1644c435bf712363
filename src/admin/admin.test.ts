/*
 * Tests the admin tools' pure functions: cleaning video titles, reading TMDB ids, reading the air
 * time form and normalizing statistics. The cases are mostly untidy input, and none of them needs
 * a backend.
 */
import { readOverrideForm } from './episodeAirOverrides';
import { formatGrowthPct, normalizePlatformStats } from './stats/platformStats';
import { cleanSearchSeed, parseTmdbIdQuery } from './videos/reviewSearch';

// The part number belongs to the title and stays, as does the year in brackets, while trailer
// wording and quality tags go. The last case leaves nothing to search for.
test.each([
  ['Night Harbor: Part Two | Official Trailer 3 (HD)', 'Night Harbor: Part Two'],
  ['The Pantry: Behind-the-Scenes', 'The Pantry'],
  ['Eclipse (2020) [4K] - Official Teaser', 'Eclipse (2020)'],
  ['Trailer Town - Official Trailer', ''],
])('the video "%s" is searched as "%s"', (title, seed) => {
  expect(cleanSearchSeed(title)).toBe(seed);
});

// Covers a link, a prefixed id in capitals and a bare number in Persian digits, whose media type
// stays unknown. Zero, an unknown prefix and a ten-digit number are refused.
test.each([
  ['https://www.themoviedb.org/movie/603-some-name', { id: 603, mediaType: 'movie' }],
  ['TV:1399', { id: 1399, mediaType: 'tv' }],
  [' #۶۰۳ ', { id: 603, mediaType: null }],
  ['movie/0', null],
  ['xmovie/5', null],
  ['1234567890', null],
])('"%s" is read as the id %j', (text, query) => {
  expect(parseTmdbIdQuery(text)).toEqual(query);
});

// Each row changes some fields of one valid form. In the unchanged form, 20:00 becomes 16:30 UTC,
// three and a half hours earlier, and the blank reason gets the default text.
test.each([
  [
    {},
    {
      season_number: 2,
      airstamp: '2026-09-02T16:30:00.000Z',
      reason: 'Manual override for Harbour',
    },
  ],
  [{ time: '' }, { airstamp: null }],
  [{ season: '' }, expect.stringContaining('non-negative')],
  [{ date: '2026-9-2' }, expect.stringContaining('YYYY-MM-DD')],
  [{ time: '24:00' }, expect.stringContaining('HH:MM')],
])('an air time with %j', (change, expected) => {
  // The season "2a" is deliberate: parseInt stops at the letter and reads 2. The date has outer
  // spaces to show that they are trimmed.
  const form = { season: '2a', episode: '3', date: ' 2026-09-02 ', time: '20:00', reason: ' ' };
  const read = readOverrideForm({ id: 7, name: 'Harbour' }, { ...form, ...change });
  // The result can be an object or a plain string, and toMatchObject needs an object, so both
  // sides are wrapped.
  expect({ read }).toMatchObject({ read: expected });
});

test('unreadable statistics take their defaults', () => {
  // Only the third movie is usable: null and 3 are not entries, and the text 'none' is not a list.
  const top_content = { movies: [null, 3, { entity_id: 5, views: '2' }], tv: 'none' };
  expect(normalizePlatformStats({ members: '1200', votes: 'n/a', top_content })).toMatchObject({
    members: 1200,
    votes: 0,
    active_members_pct: null,
    top_content: { movies: [{ entity_id: '5', title: 'Untitled', views: 2 }], tv: [], lists: [] },
  });
  // Growth is rounded to one decimal, so 0.04 would read as 0.0 and gives null, the same as a
  // missing value.
  expect([12.34, -3, 0.04, undefined].map(formatGrowthPct)).toEqual([
    '+12.3%',
    '-3.0%',
    null,
    null,
  ]);
});
