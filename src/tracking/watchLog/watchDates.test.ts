import type { ProgressRow } from '@/tracking/libraryRow';

import {
  keepLastProgressAt,
  resolveLastProgressAt,
  resolveWatchedAt,
  type WatchDateMode,
} from './watchDates';

const now = '2025-05-20T10:00:00.000Z';
const otherDate = new Date('2024-12-24T18:30:00Z');
const unreadable = new Date('never');

beforeEach(() => jest.useFakeTimers({ now: new Date(now) }));
afterEach(() => jest.useRealTimers());

test.each<[string | undefined, object, string | null, string]>([
  ['just_now', { otherDate }, now, now],
  ['dont_remember', { otherDate }, null, now],
  ['other', { otherDate }, '2024-12-24T18:30:00.000Z', '2024-12-24T18:30:00.000Z'],
  ['other', { otherDate: unreadable }, now, now],
  ['other', { otherDate: '2024-12-24' }, now, now],
  ['air_dates', { airDate: '2024-05-01' }, '2024-05-01T10:00:00.000Z', now],
  ['air_dates', { airDate: '2025-05-20' }, now, now],
  ['air_dates', { airDate: '2024-5-1' }, null, now],
  ['air_dates', {}, null, now],
  ['yesterday', {}, now, now],
  [undefined, {}, now, now],
])('watched %s with %j', (mode, dates, watchedAt, progressAt) => {
  expect(resolveWatchedAt(mode as WatchDateMode, dates)).toBe(watchedAt);
  expect(resolveLastProgressAt(mode as WatchDateMode, dates)).toBe(progressAt);
});

test('a batch ticked by air dates leaves its latest one as the last progress', () => {
  const entries = [{ air_date: '2024-05-01' }, { release_date: '2024-06-02T21:00:00Z' }, {}];
  expect(resolveLastProgressAt('air_dates', { entries })).toBe('2024-06-02T10:00:00.000Z');
});

test.each<[string, Partial<ProgressRow>, boolean]>([
  ['ticked since', { status: 'on_hold', watched_count: 2 }, true],
  ['just started', { status: 'watching' }, true],
  ['only planned', { status: 'planned' }, false],
  ['a film being watched', { media_type: 'movie', status: 'watching' }, false],
  ['a clock that was ahead', { watched_count: 2, last_progress_at: '2025-06-01T08:00Z' }, false],
])('a watch with an older date: %s', (_case, row, isKept) => {
  const last_progress_at = '2025-05-19T20:00:00+00:00';
  const stored: ProgressRow = { media_type: 'tv', last_progress_at, ...row };
  const older = '2025-05-01T08:00:00.000Z';
  expect(keepLastProgressAt(stored, older)).toBe(isKept ? last_progress_at : older);
});
