import { isLastAiredStale } from './lastAired';

const at = (season: number, episode: number) => ({ season, episode });

test.each([
  ['right before the next', at(5, 3), at(5, 4), false],
  ['two before it', at(5, 2), at(5, 4), true],
  ['the next itself', at(5, 4), at(5, 4), true],
  ['the premiere, a season later', at(1, 1), at(2, 1), true],
  ['a finale', at(2, 10), at(3, 1), false],
  ['unknown', {}, {}, true],
  ['nothing next', at(1, 4), {}, false],
])('a last aired episode is stale: %s', (_case, last, next, stale) => {
  expect(isLastAiredStale(last, next)).toBe(stale);
});
