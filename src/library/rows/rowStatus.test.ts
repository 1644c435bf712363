import { DAY_MS, localDatePlusDays } from '@/core/values/calendarDay';
import { setAppLocale, translate as t } from '@/i18n/i18n';
import type { ProgressRow } from '@/tracking/libraryRow';

import { caughtUpLabel, inactivityLabel, pausedProgressLabel } from './rowLabels';
import { deriveStatus } from './rowStatus';

const NOW = new Date(2024, 4, 20, 12);
const daysAgo = (days: number) => new Date(NOW.getTime() - days * DAY_MS).toISOString();

beforeAll(async () => {
  jest.useFakeTimers({ now: NOW, doNotFake: ['nextTick', 'setImmediate'] });
  await setAppLocale('en');
});
afterAll(() => jest.useRealTimers());

const row = (columns: Partial<ProgressRow>): ProgressRow => ({
  media_type: 'tv',
  status: 'watching',
  show_status: 'Returning Series',
  ...columns,
});
const caughtUp: Partial<ProgressRow> = {
  watched_count: 8,
  aired_episodes: 8,
  last_watched_season: 1,
  last_watched_episode: 8,
  last_aired_season: 1,
  last_aired_episode: 8,
  last_progress_at: daysAgo(1),
};
const behindBy = (count: number): Partial<ProgressRow> => ({
  watched_count: 8,
  aired_episodes: 8 + count,
  behind_count: count,
  last_aired_at: daysAgo(2),
  last_progress_at: daysAgo(2),
});
const tomorrow = localDatePlusDays(1, NOW);

test.each<[string, Partial<ProgressRow>, string, string, string | null]>([
  [
    'caught up with a running show',
    { ...caughtUp, status: 'completed', next_air_date: tomorrow },
    'caughtup',
    'Caught Up',
    'Caught up Yesterday',
  ],
  [
    'finished and seen again, more often than is counted',
    { ...caughtUp, status: 'completed', show_status: 'Ended', rewatch_count: 7 },
    'completed',
    'Completed · ×5 rewatch',
    'Completed on May 19, 2024 · ×5 rewatch',
  ],
  [
    'completed, but four episodes have come out since',
    { ...behindBy(4), status: 'completed' },
    'behind',
    'Behind',
    '4 episodes behind',
  ],
  ['three behind', behindBy(3), 'active', 'Active', 'Continue watching'],
  [
    'planned',
    { status: 'planned', next_air_date: tomorrow },
    'planned',
    'Plan to Watch',
    'In your watchlist',
  ],
  [
    'planned, yet begun long ago',
    { ...behindBy(3), status: 'planned', last_progress_at: daysAgo(59.5) },
    'paused',
    'Paused',
    'No activity for 59 days',
  ],
  [
    'on hold and idle',
    { ...behindBy(9), status: 'on_hold', last_progress_at: daysAgo(95) },
    'paused',
    'Paused',
    'On hold',
  ],
  ['dropped', { ...behindBy(9), status: 'dropped' }, 'dropped', 'Dropped', 'Not continuing'],
  [
    'a rewatch',
    { ...caughtUp, status: 'rewatching' },
    'rewatching',
    'Rewatching',
    'Watching again',
  ],
  [
    'not begun, first episode today',
    { next_air_date: localDatePlusDays(0, NOW) },
    'active',
    'Active',
    'Next episode today',
  ],
  [
    'not begun, first episode tomorrow',
    { next_air_date: tomorrow },
    'upcoming',
    'Upcoming',
    'Next episode tomorrow',
  ],
])('status of a row: %s', (_case, columns, key, label, sub) => {
  expect(deriveStatus(t, row(columns))).toMatchObject({ key, label, sub });
});

test.each([
  [60, 'No activity for 2 months'],
  [95, 'No activity for 3 months'],
  [1, 'No activity for 1 day'],
])('idle for %d days: %s', (days, label) => {
  expect(inactivityLabel(t, row({ last_progress_at: daysAgo(days) }))).toBe(label);
});

test('an episode watched this evening counts for today, whatever the date in UTC', () => {
  const [early, late] = [new Date(2024, 4, 20, 0, 5), new Date(2024, 4, 20, 23, 55)];
  for (const time of [early, late]) {
    expect(caughtUpLabel(t, row({ last_progress_at: time.toISOString() }))).toBe('Caught up Today');
  }
});

const upNext = { up_next_season: 2, up_next_episode: 5 };

test.each<[Partial<ProgressRow>, string | null]>([
  [{ ...upNext, aired_episodes: 20, watched_count: 16 }, 'S02E05 +3'],
  [{ ...upNext, aired_episodes: 20, watched_count: 19 }, 'S02E05'],
  [{ watched_episodes: ['S1E9', 's2e1', 'S1E10'], watched_count: 3 }, 'Left off S02E01'],
  [{ watched_count: 4, aired_episodes: 12 }, '4 of 12 watched'],
  [{ watched_count: 4 }, '4 watched'],
  [{}, null],
])('where a paused row resumes: %j', (columns, label) => {
  expect(pausedProgressLabel(t, row(columns))).toBe(label);
});
