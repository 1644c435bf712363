import {
  findEarlier,
  findMatch,
  withoutSeason,
} from '../../supabase/functions/_shared/matching.ts';

const candidates = [
  { title: 'Copper Lantern: The Film', year: 2021 },
  { title: 'Copper Lantern', year: 2009 },
  { title: 'Copper-Lantern!', year: 2020 },
  { title: 'باغ شیشه‌ای', year: 2019 },
  { title: 'Sky Brigade: Second Watch', year: 2023 },
];

test.each([
  ['same name, a year apart', 'Copper Lantern', 2021, 'Copper-Lantern!'],
  ['same name, year unknown', 'Copper Lantern', null, 'Copper Lantern'],
  ['Arabic forms of the letters', 'باغ شيشه اي', 2019, 'باغ شیشه‌ای'],
  ['a subtitle, same year', 'Sky Brigade', 2023, 'Sky Brigade: Second Watch'],
  ['a subtitle, another year', 'Sky Brigade', 2022, undefined],
  ['nothing but signs', '...', 2021, undefined],
])('%s', (_case, title, year, expected) => {
  const match = findMatch({ titles: [title, null], year }, candidates, (candidate) => ({
    titles: [candidate.title],
    year: candidate.year,
  }));
  expect(match?.title).toBe(expected);
});

const series = [
  { title: 'Sky Brigade', year: 2001 },
  { title: 'Sky Brigade', year: 2023 },
  { title: 'Sky Brigade', year: 2027 },
  { title: 'Sky Brigade Stories', year: 2024 },
  { title: '空の旅団', year: 2020 },
];

test.each([
  ['Sky Brigade Season 2', 2023],
  ['Sky Brigade 2nd Season Part 2', 2023],
  ['Sky Brigade: The Final Season', 2023],
  ['Sky Brigade III', 2023],
  ['空の旅団 第2期', 2020],
  // These are names, not seasons.
  ['Sky Brigade', undefined],
  ['Season 2', undefined],
])('%s is a season of the series of %s', (title, year) => {
  const match = findEarlier(
    withoutSeason({ titles: [title], year: 2026 }),
    series,
    (candidate) => ({
      titles: [candidate.title],
      year: candidate.year,
    }),
  );
  expect(match?.year).toBe(year);
});
