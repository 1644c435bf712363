import {
  buildPlaybackView,
  completionVerdict,
  formatClock,
  type PlaybackSession,
  resolveMovieRuntimeSeconds,
  resolveRuntimeSeconds,
  seekPatch,
  sessionIsForEpisode,
  shouldAdoptSession,
} from './session';

const start = Date.parse('2025-05-20T10:00:00Z');
const at = (seconds: number) => start + seconds * 1000;
const text = (seconds: number) => new Date(at(seconds)).toISOString();

const playing: PlaybackSession = {
  id: 'one',
  watchlistId: 'row',
  mediaType: 'tv',
  season: 1,
  episode: 5,
  runtimeSeconds: 2520,
  startedAt: text(0),
  pausedSeconds: 0,
  pausedAt: null,
  state: 'playing',
  updatedAt: text(0),
};
const paused: PlaybackSession = { ...playing, state: 'paused', pausedAt: text(600) };

test.each([
  ['the episode itself', resolveRuntimeSeconds(50, 30), 3000],
  ['a text', resolveRuntimeSeconds('50', null), 3000],
  ['a trusted average', resolveRuntimeSeconds(0, 5), 300],
  ['an average too short to be true', resolveRuntimeSeconds(0, 4), 2520],
  ['half a minute', resolveRuntimeSeconds(0.5, null), 60],
  ['a film', resolveMovieRuntimeSeconds(null, 90), 5400],
  ['an unknown film', resolveMovieRuntimeSeconds(0, null), 6840],
])('runtime by %s', (_case, seconds, expected) => {
  expect(seconds).toBe(expected);
});

test.each([
  ['running', playing, 700, 700, 'none'],
  ['a pause before', { ...playing, pausedSeconds: 300 }, 700, 400, 'none'],
  ['paused', paused, 9000, 600, 'none'],
  ['a second before its end', playing, 2519, 2519, 'none'],
  ['at its end', playing, 2520, 2520, 'tick'],
  ['a day after', playing, 2520 + 86_400, 2520, 'tick'],
  ['forgotten', playing, 2520 + 86_401, 2520, 'abandon'],
  ['ended', { ...playing, state: 'done' as const }, 9000, 2520, 'none'],
  ['without a start', { ...playing, startedAt: null }, 9000, 0, 'none'],
])('a session %s', (_case, session, seconds, elapsed, verdict) => {
  const view = buildPlaybackView(session, at(seconds));
  expect([view.elapsedSeconds, view.remainingSeconds]).toEqual([elapsed, 2520 - elapsed]);
  expect(completionVerdict(session, at(seconds))).toBe(verdict);
});

test.each([
  [playing, 900, 900],
  [paused, 900, 900],
  [paused, 99_999, 2520],
  [playing, -5, 0],
])('a seek puts the clock at its position (%#)', (session, position, elapsed) => {
  const { started_at: startedAt, paused_seconds: pausedSeconds } = seekPatch(
    session,
    position,
    at(1000),
  );
  const sought = { ...session, startedAt, pausedSeconds };
  expect(buildPlaybackView(sought, at(1000)).elapsedSeconds).toBe(elapsed);
});

test('an older copy of the same session is not taken over', () => {
  const newer = { ...playing, updatedAt: text(5) };
  expect(shouldAdoptSession(newer, playing)).toBe(false);
  expect(shouldAdoptSession(playing, newer)).toBe(true);
  expect(shouldAdoptSession(newer, { ...playing, id: 'two' })).toBe(true);
  expect(shouldAdoptSession(newer, null)).toBe(true);
});

test('a session belongs to its own episode, one of a film to none', () => {
  expect(sessionIsForEpisode(playing, 1, 5)).toBe(true);
  expect(sessionIsForEpisode(playing, 1, 6)).toBe(false);
  expect(sessionIsForEpisode({ ...playing, mediaType: 'movie' }, 1, 5)).toBe(false);
});

test.each([
  [59.9, '0:59'],
  [75, '1:15'],
  [3600, '1:00:00'],
  [3725, '1:02:05'],
])('%d seconds read %s', (seconds, clock) => {
  expect(formatClock(seconds)).toBe(clock);
});
