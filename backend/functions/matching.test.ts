import { findMatch } from '../../supabase/functions/_shared/matching.ts';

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
