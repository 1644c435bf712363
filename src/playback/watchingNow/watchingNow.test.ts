import { groupWatchingNow, parseWatchingNowRows, pruneFinishedWatchingNow } from './watchingNow';
import {
  formatWatchingNowRemaining,
  watchingNowAccessibilityLabel,
  watchingNowNamesLabel,
} from './watchingNowLabels';

const now = Date.parse('2025-05-20T12:00:00Z');
const row = (user: string, minutesAgo: number, more = {}) => ({
  session_id: `session of ${user}`,
  user_id: user,
  user: { username: user },
  tmdb_id: 7,
  media_type: 'tv',
  season: 1,
  episode: 2,
  title: 'Harbour',
  runtime_seconds: 3600,
  started_at: new Date(now - minutesAgo * 60_000).toISOString(),
  ...more,
});

test('reads a list or its JSON text and drops what is no session', () => {
  const rows = [
    row('ada', 1, { media_type: 'movie', runtime_seconds: 'x', title: null, user: null }),
    null,
    { user_id: 'bo' },
  ];
  const viewers = parseWatchingNowRows(rows);
  expect(viewers).toMatchObject([{ season: null, runtimeSeconds: 60, title: 'Untitled' }]);
  expect(parseWatchingNowRows(JSON.stringify(rows))).toEqual(viewers);
  expect(['{}', '[', undefined].map(parseWatchingNowRows)).toEqual([[], [], []]);
});

test('groups who watch the same, the largest group first, and drops who has finished', () => {
  const viewers = parseWatchingNowRows([
    row('cy', 0, { episode: 3 }),
    row('bo', 10),
    row('ada', 50),
    row('di', 20),
  ]);
  const groups = groupWatchingNow(viewers, now);
  expect(groups.map(({ key, watcherCount }) => [key, watcherCount])).toEqual([
    ['tv:7:1:2', 3],
    ['tv:7:1:3', 1],
  ]);
  const [together] = groups;
  expect(together).toMatchObject({ remainingSeconds: 600, startedAt: viewers[1]?.startedAt });
  expect(watchingNowNamesLabel(together!)).toBe('ada +2');
  expect(watchingNowAccessibilityLabel(groups[1], now)).toBe(
    'cy is watching Harbour, S1E3 · 1h left',
  );

  const later = now + 45 * 60_000;
  expect(pruneFinishedWatchingNow(groups, later)).toMatchObject([
    { watcherCount: 1, isGroup: false, remainingSeconds: 300 },
    { watcherCount: 1 },
  ]);
});

test.each([
  [59, 'finishing'],
  [60, '1m left'],
  [61, '2m left'],
  [3541, '1h left'],
  [3660, '1h 1m left'],
])('%i seconds: %s', (seconds, label) => {
  expect(formatWatchingNowRemaining(seconds)).toBe(label);
});
