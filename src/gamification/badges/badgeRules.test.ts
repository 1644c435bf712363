/*
 * Checks the badge rules with literal input and no backend: counting seasons and pilots, the
 * streak, and the state of a badge.
 */
import { buildBadgeStates, deriveMetrics } from './badgeRules';

/**
 * Just after midnight UTC, so a watch at 00:10 already belongs to the new day.
 */
const NOW = new Date('2026-03-10T00:30:00Z');

// In the fourth case the highest episode is 3, but without episode 0 only two are left, so no
// season counts.
test.each([
  ['S1E1 S1E2', 0, 1],
  ['s01e01 S1E1 S1E2 S001E003', 1, 1],
  ['S1E1 S1E2 S1E4', 0, 1],
  ['S1E0 S1E2 S1E3', 0, 0],
  ['S0E1 S0E2 S0E3 S2E1 S2E2 S2E3 S1E10 pilot', 2, 0],
])('%s are %d seasons and %d pilots', (keys, seasons_completed, pilots_watched) => {
  const tv_progress = [{ watched_episodes: keys.split(' ') }, { watched_episodes: null }];
  expect(deriveMetrics({ tv_progress })).toMatchObject({ seasons_completed, pilots_watched });
});

test.each([
  [['2026-03-08', '2026-03-09'], 2],
  [['2026-03-10T00:10:00Z', '2026-03-08'], 1],
  [['2026-03-08', null], 0],
])('the streak of %j is %d', (watch_days, streak) => {
  expect(deriveMetrics({ watch_days }, NOW).streak_days).toBe(streak);
});

test('a badge is earned by its row alone, and is recent for 72 hours', () => {
  const row = (badge_id: string, earned_at: string) => ({ badge_id, earned_at, source: 'organic' });
  // At NOW these rows are 71 and 73 hours old, one on each side of the limit.
  const rows = [
    row('taste_architect', '2026-03-07T01:30:00Z'),
    row('first_step', '2026-03-06T23:30:00Z'),
  ];
  expect(buildBadgeStates({ episodes_watched: 250 }, rows, NOW).slice(0, 3)).toMatchObject([
    { state: 'recently_earned' },
    { state: 'earned' },
    { state: 'locked', progress: 100, progressPct: 1 },
  ]);
});
