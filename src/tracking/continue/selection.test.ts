import { DAY_MS, localDatePlusDays } from '@/core/values/calendarDay';
import type { ProgressRow } from '@/tracking/libraryRow';

import { parkStaleContinueRowPatch, pickHomeWakeCandidates } from './repairRules';
import { selectActiveWatching } from './selection';

const now = new Date(2025, 4, 25, 12);
const daysAgo = (days: number) => new Date(now.getTime() - days * DAY_MS).toISOString();

const row = (title: string, columns: Partial<ProgressRow>): ProgressRow => ({
  media_type: 'tv',
  title,
  status: 'watching',
  ...columns,
});
const inProgress = (progress: number, aired: number) => ({
  watched_count: 5,
  aired_episodes: 20,
  up_next_season: 1,
  up_next_episode: 6,
  last_progress_at: daysAgo(progress),
  last_aired_at: daysAgo(aired),
});
/** Idle, but caught up until the episode of yesterday. */
const weekly = {
  watched_count: 10,
  aired_episodes: 10,
  last_watched_season: 1,
  last_watched_episode: 10,
  up_next_season: 1,
  up_next_episode: 11,
  last_aired_season: 1,
  last_aired_episode: 11,
  last_progress_at: daysAgo(45),
  last_aired_at: daysAgo(1),
};

const newSeason = {
  ...weekly,
  aired_episodes: 13,
  behind_count: 3,
  up_next_season: 2,
  up_next_episode: 1,
  last_aired_season: 2,
  last_aired_episode: 3,
};

test('selects what can be watched on, fresh releases first', () => {
  const rows = [
    row('older progress', inProgress(9, 200)),
    row('latest progress', inProgress(1, 100)),
    row('released 3 days ago', inProgress(1, 3)),
    row('released 2 days ago', inProgress(20, 2)),
    row('set aside', { ...inProgress(1, 1), status: 'on_hold' }),
    row('abandoned backlog', inProgress(45, 1)),
    row('weekly episode out', weekly),
    row('new season in its third week', newSeason),
    row('abandoned a season earlier', { ...newSeason, last_aired_season: 3 }),
    row('caught up', { ...weekly, last_progress_at: daysAgo(3), last_aired_episode: 10 }),
    row('not begun', { status: 'planned', up_next_season: 1, up_next_episode: 1 }),
  ];
  expect(selectActiveWatching(rows, now).map(({ title }) => title)).toEqual([
    'weekly episode out',
    'new season in its third week',
    'released 2 days ago',
    'released 3 days ago',
    'latest progress',
    'older progress',
  ]);
});

test.each([
  [
    'an old weekly row whose release is long past',
    { ...weekly, last_aired_at: daysAgo(40) },
    { status: 'completed', behind_count: 0 },
  ],
  [
    'one left behind by a lagging count',
    { ...inProgress(45, 90), aired_episodes: 6, behind_count: 1 },
    { status: 'completed', behind_count: 0, aired_episodes: 5 },
  ],
  [
    'an ended series stays with its last episode unwatched',
    { ...weekly, last_aired_at: daysAgo(90), aired_episodes: 11, show_status: 'Ended' },
    null,
  ],
  ['an abandoned backlog stays', inProgress(45, 90), null],
  ['a fresh row stays', { ...weekly, last_progress_at: daysAgo(2) }, null],
  [
    'none that rests already',
    { ...weekly, last_aired_at: daysAgo(40), status: 'completed' as const, behind_count: 0 },
    null,
  ],
])('parks %s', (title, columns, patch) => {
  expect(parkStaleContinueRowPatch(row(title, columns), now)).toEqual(patch);
});

test('wakes first the completed rows with a new episode', () => {
  const rows = [
    row('behind', inProgress(3, 3)),
    row('ended', { ...inProgress(3, 3), show_status: 'Ended' }),
    row('new episode', { ...weekly, status: 'completed' }),
    row('caught up', { ...inProgress(3, 3), watched_count: 20, up_next_season: null }),
  ];
  expect(pickHomeWakeCandidates(rows, 8, now).map(({ title }) => title)).toEqual([
    'new episode',
    'behind',
  ]);
  expect(pickHomeWakeCandidates(rows, 1, now)).toHaveLength(1);
});

test('a stored date of today counts as a release', () => {
  const dated = {
    ...weekly,
    last_aired_at: null,
    last_aired_season: null,
    last_aired_episode: null,
    next_season: 1,
    next_episode: 11,
  };
  const rows = [0, 1].map((days) =>
    row(`in ${days} days`, { ...dated, next_air_date: localDatePlusDays(days, now) }),
  );
  expect(selectActiveWatching(rows, now).map(({ title }) => title)).toEqual(['in 0 days']);
});
