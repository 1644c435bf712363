import type { LibraryTvRow } from '@/tracking/libraryRow';

import { refreshCandidates } from './refreshCandidates';

const NOW = new Date(2026, 4, 20, 12);
const hoursAgo = (hours: number) => new Date(NOW.getTime() - hours * 3_600_000).toISOString();

const running = {
  status: 'completed' as const,
  show_status: 'Returning Series',
  watched_count: 8,
  aired_episodes: 8,
  first_air_year: 2024,
  original_title: 'Low Tide',
  next_air_date: '2026-05-30',
};
const underWay = {
  ...running,
  status: 'watching' as const,
  up_next_season: 1,
  up_next_episode: 9,
  next_checked_at: hoursAgo(2),
};

const row = (id: string, columns: Partial<LibraryTvRow>) =>
  ({ id, media_type: 'tv', ...columns }) as LibraryTvRow;

const namesOf = (rows: LibraryTvRow[], noUpNext: string[] = []) =>
  refreshCandidates(rows, new Set(noUpNext), NOW).map(({ id }) => id);

test.each<[string, boolean, Partial<LibraryTvRow>]>([
  ['caught up, looked up 3 days ago', false, { ...running, next_checked_at: hoursAgo(72) }],
  ['caught up, looked up 8 days ago', true, { ...running, next_checked_at: hoursAgo(192) }],
  ['gained an episode', true, { ...running, aired_episodes: 9, next_checked_at: hoursAgo(13) }],
  [
    'gained one, just looked up',
    false,
    { ...running, aired_episodes: 9, next_checked_at: hoursAgo(2) },
  ],
  ['ended and fully known', false, { ...running, show_status: 'Ended', next_checked_at: null }],
  ['ended, of unknown year', true, { ...running, show_status: 'Ended', first_air_year: null }],
  ['under way, due in ten days', false, underWay],
  ['under way, due today', true, { ...underWay, next_air_date: '2026-05-20' }],
  ['under way without up next', true, { ...underWay, up_next_season: null }],
  ['under way, looked up yesterday', true, { ...underWay, next_checked_at: hoursAgo(24) }],
  ['looked up by a clock a month ahead', true, { ...underWay, next_checked_at: hoursAgo(-720) }],
  ['planned and not begun', false, { status: 'planned', watched_count: 0 }],
  ['dropped', false, { ...underWay, status: 'dropped', next_checked_at: null }],
])('%s: %s', (_case, isCandidate, columns) => {
  expect(namesOf([row('row', columns)])).toEqual(isCandidate ? ['row'] : []);
});

test('the longest unchecked rows come first, each once; one known to have no up next is skipped', () => {
  const rows = [
    row('dated', { ...underWay, next_checked_at: hoursAgo(24) }),
    row('without up next', { ...underWay, up_next_season: null }),
    row('undated', { ...running, next_air_date: null, next_checked_at: hoursAgo(200) }),
    row('never looked up', { ...running, aired_episodes: 9 }),
    row('nothing known', { ...running, aired_episodes: 9, next_air_date: null }),
  ];
  expect(namesOf(rows, ['without up next'])).toEqual([
    'nothing known',
    'never looked up',
    'undated',
    'dated',
  ]);
});
