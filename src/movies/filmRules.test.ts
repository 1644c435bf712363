import { localDatePlusDays } from '@/core/values/calendarDay';
import type { Translate } from '@/i18n/textKeys';
import type { UpNextItem } from '@/tracking/upcoming/upNextItems';

import { metaLine } from './cards/filmLabels';
import { buildSections, localizedGroupUpcomingMovies } from './dayGroups';
import { arrangeTheatricalReleases, listTheatricalMonths } from './releases/theatricalArrange';

const t = ((key: string) => key.split('.').pop()) as Translate;

test.each([
  [{ release_date: '2024-05-01', runtime: 125 }, '2024 • 2h 05m'],
  [{ year: '2023', release_date: '2024-05-01', runtime: 120 }, '2023 • 2h'],
  [{ runtime: 45 }, '45m'],
  [{ runtime: 0 }, 'Movie'],
])('the meta line of %j is %s', (film, line) => {
  expect(metaLine(film)).toBe(line);
});

test('the Movies tab and the Upcoming screen each group days their own way', () => {
  const now = new Date(2026, 2, 25, 23, 30);
  const items = [-1, 0, 1, 6, 7, 8, 13, 14].map(
    (days) => ({ dateISO: localDatePlusDays(days, now) }) as UpNextItem,
  );
  const sizes = (group: typeof buildSections) =>
    group(t, items, now)
      .map(({ label, rows }) => `${label} ${rows.length}`)
      .join();
  expect(sizes(buildSections)).toBe('today 2,tomorrow 1,thisWeek 2,later 3');
  expect(sizes(localizedGroupUpcomingMovies)).toBe(
    'later 2,today 1,tomorrow 1,inDays 1,nextWeek 3',
  );
});

const releases = [
  { title: 'b', release_date: '2026-01-02', release_scale: 'wide', popularity: null },
  { title: 'C', release_date: '2026-01-02', release_scale: 'Wide', popularity: 12.5 },
  { title: 'A', release_date: '2025-12-30', release_scale: null, popularity: null },
];

test.each([
  [{}, 'AbC'],
  [{ arrangeKey: 'latest' }, 'bCA'],
  [{ arrangeKey: 'popularity' }, 'CAb'],
  [{ arrangeKey: 'za' }, 'CbA'],
  [{ arrangeKey: 'wide' }, 'CAb'],
  [{ monthKey: '2026-01' }, 'bC'],
  [{ query: ' B ' }, 'b'],
] as const)('cinema releases arranged by %j read %s', (arrangement, titles) => {
  const arranged = arrangeTheatricalReleases(releases, arrangement);
  expect(arranged.map((release) => release.title).join('')).toBe(titles);
});

test('month labels carry the year only across years', () => {
  const labels = (count: number) =>
    listTheatricalMonths(releases.slice(0, count)).map((month) => month.label);
  expect([labels(2), labels(3)]).toEqual([['January'], ['December 2025', 'January 2026']]);
});
