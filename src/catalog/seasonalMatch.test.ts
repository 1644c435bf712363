import { titleScore } from './seasonalMatch';

test.each([
  ['Blue Harbor: The Long Voyage', null, 84],
  ['Blue Harbor: The Long Voyage', 2024, 94],
  ['Blue Harbor: The Long Voyage', 2025, 88],
  ['Blue Harbor: The Long Voyage', 2022, 84],
  ['Blue Harbor: The Long Voyage', 2021, 64],
  ['BLUE  harbor!', 2024, 100],
  ['Blue Little Harbor', null, 67],
  ['…', 2024, 0],
])('%s of %s scores %i against Blue Harbor of 2024', (title, year, score) => {
  expect(titleScore(title, year, ['Blue Harbor'], 2024)).toBe(score);
});
