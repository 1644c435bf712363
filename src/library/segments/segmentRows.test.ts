import { DAY_MS } from '@/core/values/calendarDay';
import { sortItems } from '@/library/arrange/arrangeOptions';
import type { ShowRow } from '@/library/showRow';

import { type ListedSegmentKey, type SegmentFilters, viewSegment } from './segmentRows';

const NOW = new Date(2024, 4, 20, 12);
const at = (days: number) => new Date(NOW.getTime() + days * DAY_MS).toISOString();

const row = (title: string, columns: Partial<ShowRow>) =>
  ({ media_type: 'tv', title, show_status: 'Ended', created_at: at(-900), ...columns }) as ShowRow;
const seen = { status: 'completed' as const, watched_count: 8, aired_episodes: 8 };

const library = [
  row('Finished first', {
    ...seen,
    last_progress_at: at(-20),
    network: 'HBO',
    first_air_year: 2019,
  }),
  row('Finished last', { ...seen, last_progress_at: at(-9), first_air_year: 2020 }),
  row('Caught up', {
    ...seen,
    show_status: 'Returning Series',
    last_progress_at: at(-5),
    next_air_date: at(3).slice(0, 10),
    next_air_stamp: at(3),
  }),
  row('Planned', {
    status: 'planned',
    original_title: 'باغ شیشه‌ای',
    next_air_date: at(1).slice(0, 10),
    next_air_stamp: at(1),
    created_at: at(-1),
  }),
  row('Liked', {
    status: null,
    aired_episodes: 8,
    up_next_season: 1,
    up_next_episode: 1,
    next_air_date: at(1).slice(0, 10),
    last_progress_at: at(-2),
  }),
  row('Set aside', { status: 'on_hold', next_air_date: at(2).slice(0, 10) }),
];
const sort = (rows: ShowRow[]) => sortItems(rows, 'name');

test.each<[ListedSegmentKey, string, SegmentFilters, string[]]>([
  ['continue', '', {}, []],
  ['waiting', '', {}, ['Planned', 'Caught up']],
  ['waiting', '', { dayRange: 1 }, ['Planned']],
  ['completed', '', {}, ['Finished first', 'Finished last']],
  ['completed', ' LAST ', {}, ['Finished last']],
  ['completed', '', { decade: 2010 }, ['Finished first']],
  ['planned', '', {}, ['Planned']],
  ['paused', '', {}, ['Set aside']],
  ['all', 'باغ شيشه ای', {}, ['Planned']],
  ['all', '', { status: 'completed', network: 'HBO' }, ['Finished first']],
  [
    'all',
    '  ',
    {},
    ['Caught up', 'Finished first', 'Finished last', 'Liked', 'Planned', 'Set aside'],
  ],
])('%s, search "%s", filters %j', (segment, search, filters, titles) => {
  const { shown } = viewSegment(segment, library, { search, filters, sort }, NOW);
  expect(shown.map(({ title }) => title)).toEqual(titles);
});

test('without an arrangement the latest come first', () => {
  const titles = viewSegment('all', library, {}, NOW).shown.map(({ title }) => title);
  expect(titles).toEqual([
    'Planned',
    'Liked',
    'Caught up',
    'Finished last',
    'Finished first',
    'Set aside',
  ]);
});
