import { formatCompact } from './formatCompact';

test.each([
  [null, '—'],
  [undefined, '—'],
  [0, '0'],
  [999, '999'],
  [1_000, '1K'],
  [1_049, '1K'],
  [1_050, '1.1K'],
  [1_250, '1.3K'],
  [999_950, '1000K'],
  [1_000_000, '1M'],
  [2_500_000, '2.5M'],
  [1_000_000_000, '1000M'],
])('%s is written %s', (count, text) => {
  expect(formatCompact(count)).toBe(text);
});
