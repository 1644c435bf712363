/*
 * Checks the English formatters with missing, fractional and padded input, and with known, unknown
 * and null actions.
 */
import { discoverActionLabel, formatLevelLine, formatMovieShowCounts } from './sections';

test('a member without figures is a newcomer, and an unknown action reads as words', () => {
  expect(formatLevelLine(0, ' ')).toBe('Level 1 · Newcomer');
  // 7.9 is rounded down, not up to 8.
  expect(formatLevelLine(7.9, ' Critic ')).toBe('Level 7 · Critic');
  expect(formatMovieShowCounts(1200, null)).toBe('1,200 movies · 0 shows');
  expect(['watchlist', 'joined_a_group', null].map(discoverActionLabel)).toEqual([
    'added to watchlist',
    'joined a group',
    'updated',
  ]);
});
