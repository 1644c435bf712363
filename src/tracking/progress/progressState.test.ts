import { DAY_MS, localDatePlusDays } from '@/core/values/calendarDay';
import type { ProgressRow } from '@/tracking/libraryRow';

import { isBehind, isPausedShow } from './attention';
import { resolveEffectiveUpNext } from './effectiveUpNext';
import {
  isActivelyTracking,
  isCaughtUpOngoing,
  isFalseCompleted,
  isPhantomFinalePlusOne,
  isRewatchPassFinished,
  isStaleCaughtUpWithUpNext,
} from './progressState';
import { canCheckUpNext, isAdjacentReleasedUpNext } from './releaseRules';

const now = new Date(2025, 4, 25, 12);
const inDays = (days: number) => localDatePlusDays(days, now);
const daysAgo = (days: number) => new Date(now.getTime() - days * DAY_MS).toISOString();
const tv = (columns: Partial<ProgressRow>): ProgressRow => ({ media_type: 'tv', ...columns });
const upNext = (up_next_season: number, up_next_episode: number) => ({
  up_next_season,
  up_next_episode,
});
const watched = (season: number, episode: number, count: number) => ({
  last_watched_season: season,
  last_watched_episode: episode,
  watched_count: count,
});
const scheduled = (season: number, episode: number, date: string | null) => ({
  next_season: season,
  next_episode: episode,
  next_air_date: date,
});

const caughtUp = { ...upNext(2, 5), ...watched(2, 4, 20), aired_episodes: 20 };

test.each([
  ['right after the last watched episode, nothing against it', caughtUp, true],
  ['dated ahead', { ...caughtUp, ...scheduled(2, 5, inDays(3)) }, false],
  ['dated today', { ...caughtUp, ...scheduled(2, 5, inDays(0)) }, true],
  [
    'after the last aired episode',
    { ...caughtUp, last_aired_season: 2, last_aired_episode: 4 },
    false,
  ],
  ['the schedule has moved past it', { ...caughtUp, ...scheduled(2, 6, inDays(3)) }, true],
  [
    'the furthest episode ticked before the last one',
    {
      ...caughtUp,
      ...watched(2, 3, 20),
      ...scheduled(2, 5, inDays(3)),
      watched_episodes: ['S2E4', 'S0E9', 'S2E3'],
      last_aired_season: 2,
      last_aired_episode: 4,
    },
    false,
  ],
  [
    'dated ahead, with only the premiere watched',
    { ...upNext(1, 2), ...watched(1, 1, 1), ...scheduled(1, 2, inDays(7)) },
    false,
  ],
  [
    'behind an episode still to come, with nothing counted yet',
    { ...upNext(2, 2), ...watched(1, 8, 8), ...scheduled(2, 1, inDays(3)) },
    false,
  ],
  ['a premiere to come', { ...upNext(1, 1), first_air_date: inDays(2) }, false],
  ['a premiere that is out', { ...upNext(1, 1), first_air_date: inDays(0) }, true],
  ['nothing known', upNext(1, 1), true],
  [
    'inferred from a backlog',
    { watched_count: 4, aired_episodes: 6, watched_episodes: ['S1E4', 'S1E3'] },
    true,
  ],
  ['none', { watched_count: 6, aired_episodes: 6 }, false],
])('the up next may be ticked: %s', (_case, columns, checkable) => {
  expect(canCheckUpNext(tv(columns), now)).toBe(checkable);
});

test.each([
  ['the stored one', upNext(2, 3), { season: 2, episode: 3, inferred: false }],
  [
    'the first of an untouched backlog',
    { behind_count: 3 },
    { season: 1, episode: 1, inferred: true },
  ],
  [
    'after the highest key',
    { watched_count: 2, behind_count: 1, watched_episodes: ['S01E10', 'S1E9'] },
    { season: 1, episode: 11, inferred: true },
  ],
])('the effective up next: %s', (_case, columns, expected) => {
  expect(resolveEffectiveUpNext(tv(columns))).toMatchObject(expected);
});

const finished = {
  status: 'completed' as const,
  watched_count: 10,
  aired_episodes: 10,
  total_episodes: 10,
};

test('tells a phantom episode after the finale from one already watched', () => {
  const phantom = tv({
    ...finished,
    ...upNext(1, 11),
    last_aired_season: 1,
    last_aired_episode: 10,
  });
  expect(isPhantomFinalePlusOne(phantom)).toBe(true);
  expect(isPhantomFinalePlusOne({ ...phantom, ...scheduled(1, 11, inDays(3)) })).toBe(false);
  const stale = tv({ ...finished, ...upNext(1, 10), watched_episodes: ['S1E10'] });
  expect(isStaleCaughtUpWithUpNext(stale, now)).toBe(true);
  expect(isActivelyTracking(stale, now)).toBe(false);
});

test.each([
  ['never checked against the catalogue', { status: 'completed' as const, watched_count: 5 }, true],
  ['episodes left', { ...finished, watched_count: 9 }, true],
  ['a finished show', { ...finished, show_status: 'Ended' }, false],
])('completed by mistake: %s', (_case, columns, mistaken) => {
  expect(isFalseCompleted(tv(columns), now)).toBe(mistaken);
});

test('caught up needs a next episode today or later', () => {
  const row = tv({ ...finished, total_episodes: 12, show_status: 'Returning Series' });
  expect(isCaughtUpOngoing({ ...row, next_air_date: inDays(0) }, now)).toBe(true);
  expect(isCaughtUpOngoing({ ...row, next_air_date: inDays(-1) }, now)).toBe(false);
  // Broadcast late in the evening before, far to the west.
  const next_air_stamp = new Date(2025, 4, 25, 23, 50).toISOString();
  expect(isCaughtUpOngoing({ ...row, next_air_date: inDays(-1), next_air_stamp }, now)).toBe(true);
});

test.each([
  [
    'every watched episode ticked again',
    { watched_episodes: ['S1E1', 'S1E2'], rewatch_episodes: ['S1E2', 'S1E1'] },
    true,
  ],
  ['one left', { watched_episodes: ['S1E1', 'S1E2'], rewatch_episodes: ['S1E2', 'S1E3'] }, false],
  ['only a special left', { watched_episodes: ['S1E1', 'S0E1'], rewatch_episodes: ['S1E1'] }, true],
  [
    'counts only',
    { watched_count: 2, total_episodes: 2, rewatch_episodes: ['S1E1', 'S1E2'] },
    true,
  ],
])('a rewatch pass is finished: %s', (_case, columns, isFinished) => {
  expect(isRewatchPassFinished(tv({ status: 'rewatching', ...columns }))).toBe(isFinished);
});

test.each([
  [4, 10, 59, true],
  [3, 10, 59, false],
  [4, 10, 61, false],
  [4, 61, 59, false],
])('behind by %i, progress %i and airing %i days ago: %p', (behind, progress, airing, expected) => {
  const row = tv({
    status: 'watching',
    watched_count: 5,
    behind_count: behind,
    last_progress_at: daysAgo(progress),
    last_aired_at: daysAgo(airing),
  });
  expect(isBehind(row, now)).toBe(expected);
});

test('a show with episodes left pauses by itself after 30 days', () => {
  const row = tv({ status: 'watching', watched_count: 5, aired_episodes: 9 });
  expect(isPausedShow({ ...row, last_progress_at: daysAgo(29) }, now)).toBe(false);
  expect(isPausedShow({ ...row, last_progress_at: daysAgo(31) }, now)).toBe(true);
  expect(isPausedShow(tv({ status: 'on_hold' }), now)).toBe(true);
});

test('an up next further on is not the adjacent one', () => {
  expect(isAdjacentReleasedUpNext(tv({ ...caughtUp, ...upNext(2, 6) }), now)).toBe(false);
});
