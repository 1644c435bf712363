import type { ProgressRow } from '@/tracking/libraryRow';

import { byDateDesc, classifyMovieRow, classifyTvRow } from './availability';

// Already the 11th in Tehran.
const now = new Date('2026-03-10T21:30:00Z');
const atPremiere = {
  watched_count: 16,
  behind_count: 1,
  last_watched_season: 2,
  up_next_season: 3,
  up_next_episode: 1,
};
const planned = { status: 'planned', created_at: '2026-03-09T08:00:00Z' } as const;

test.each<[Partial<ProgressRow>, string | undefined]>([
  [{ behind_count: 2 }, 'continue'],
  [{ first_air_date: '2026-03-10' }, undefined],
  [atPremiere, 'Season Premiere'],
  [{ ...atPremiere, status: 'rewatching' }, 'continue'],
  [{ ...atPremiere, last_watched_season: 3 }, 'continue'],
  [{ ...atPremiere, status: 'on_hold' }, undefined],
  [{ ...planned, first_air_date: '2026-03-10' }, 'Episode 1 Available'],
  [{ ...planned, first_air_date: '2026-03-11' }, undefined],
  [{ ...planned, first_air_date: '2026-03-08' }, undefined],
  [{ status: 'planned', first_air_date: '2026-03-08' }, 'Episode 1 Available'],
])('the series %j is %s', (columns, expected) => {
  const found = classifyTvRow({ media_type: 'tv', status: 'watching', ...columns }, now);
  expect(found?.bucket === 'nowAvailable' ? found.badge : found?.bucket).toBe(expected);
});

test.each([
  ['planned', '2026-03-03', { badge: 'Digital Release', dateISO: '2026-03-03' }],
  ['planned', '2026-01-15', { badge: 'In Theaters', dateISO: '2026-02-20' }],
  ['completed', '2026-03-03', null],
] as const)('a %s film with the digital date %s', (status, digital, expected) => {
  const dates = { created_at: '2026-02-01T00:00:00Z', release_date: '2026-02-20' };
  expect(classifyMovieRow({ media_type: 'movie', status, ...dates }, digital, now)).toEqual(
    expected && { bucket: 'nowAvailable', ...expected },
  );
});

test('season premieres lead by title, then the newest release', () => {
  const items = [
    { title: '2nd', dateISO: '2026-03-02' },
    { title: 'Zeta', dateISO: null },
    { title: '5th', dateISO: '2026-03-05' },
    { title: 'Alpha', dateISO: null },
  ];
  expect(items.sort(byDateDesc).map((item) => item.title)).toEqual(['Alpha', 'Zeta', '5th', '2nd']);
});
