import { REWATCH_RING_COLORS, watchProgress } from './watchProgress';

const [violet, blue, green] = REWATCH_RING_COLORS;
const other = '#000000';
const full = (color?: string) => ({ progress: 1, color });

test.each([
  ['more ticks than episodes', { watched: 12, total: 10 }, { watched: 10, percent: 100 }],
  ['no number', { watched: NaN, total: 3 }, { watched: 0, percent: 0, badge: null, rings: [] }],
  ['rounded for reading only', { watched: 2, total: 3 }, { percent: 67, share: 2 / 3 }],
  [
    'one pass finished, none running',
    { watched: 8, total: 8, rewatchCycles: 1, rewatchWatched: 3, rewatchTotal: null },
    { rings: [full(violet)], badge: { text: '×1', color: blue } },
  ],
  [
    'a third pass running',
    { watched: 10, total: 10, rewatchCycles: 2, rewatchWatched: 3, rewatchTotal: 10 },
    {
      rings: [full(violet), full(blue), { progress: 0.3, color: green }],
      badge: { text: '30%', color: green },
    },
  ],
  [
    'more passes than count',
    { watched: 4, total: 4, rewatchCycles: 7 },
    { cycles: 5, badge: { text: '×5', color: other } },
  ],
])('progress card: %s', (_case, progress, shown) => {
  expect(watchProgress(progress, other)).toMatchObject(shown);
});

test('nothing to measure against', () => {
  expect(watchProgress({ watched: 3, total: 0 }, other)).toBeNull();
});
