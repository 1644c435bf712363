import { buildLevelCardState, buildLevelJourney, computeXpProgress } from './levels';

const table = (...numbers: number[]) =>
  numbers.map((level) => ({
    level,
    title: `L${level}`,
    required_xp: 25 * (level - 1) * (level + 2),
  }));
const TWENTY = table(...Array.from({ length: 20 }, (_, index) => 20 - index));

test.each([
  [150, TWENTY, { level: 2, level_span: 150, xp_to_next_level: 100, progress_pct: 0.3333 }],
  [250, TWENTY, { level: 3, xp_into_level: 0, progress_pct: 0 }],
  [-5, TWENTY, { level: 1, total_xp: 0 }],
  [10_500, TWENTY, { level: 20, max_level: true, xp_into_level: 50, progress_pct: 1 }],
  [40, table(3, 4), { level: 1, title: 'Newcomer', next_level_required_xp: 250 }],
  [150, [...table(1, 3), { ...table(2)[0]!, is_active: false }], { level: 1, level_span: 250 }],
  [40, [], { level: 1, max_level: true }],
])('progress at %d XP', (total, levels, expected) => {
  expect(computeXpProgress(total, levels)).toMatchObject(expected);
});

test.each([
  [1, TWENTY, [1, 2, 3, 4, 5]],
  [10, TWENTY, [8, 9, 10, 11, 12]],
  [19, TWENTY, [16, 17, 18, 19, 20]],
  [99, table(1, 2, 3), [1, 2, 3]],
  [2, table(1, 2, 5, 10), [1, 2, 5]],
])('the journey around level %d', (level, levels, expected) => {
  const journey = buildLevelJourney(level, levels, { before: 2, after: 2 });
  expect(journey.map((node) => node.level)).toEqual(expected);
  expect(journey.filter((node) => node.status === 'current')).toHaveLength(1);
});

test("the card trusts the backend's level only without a level table", () => {
  const progress = { total_xp: 690, level: 7, title: 'Seven' };
  expect(buildLevelCardState({ progress, levels: TWENTY })).toMatchObject({
    level: 4,
    next_level: 5,
  });
  expect(buildLevelCardState({ progress })).toMatchObject({
    title: 'Seven',
    next_level: 8,
    journey: [{ level: 7, status: 'current' }],
  });
});
