/** The minimum runtime of a playback session. */
export const MIN_RUNTIME_SECONDS = 60;

/** The fields that a session's position is computed from; nothing is stored while it runs. */
type PlaybackClock = {
  startedAt: string | null;
  pausedSeconds: number;
  pausedAt?: string | null;
};

/** Whole seconds watched, pauses left out; `now` in milliseconds. */
export function elapsedSeconds(clock: PlaybackClock, now = Date.now()): number {
  const startedAt = Date.parse(clock.startedAt ?? '');
  if (Number.isNaN(startedAt)) return 0;
  const until = clock.pausedAt ? Date.parse(clock.pausedAt) || 0 : now;
  return Math.max(0, Math.floor((until - startedAt) / 1000) - clock.pausedSeconds);
}

/** Whole seconds since the start, pauses included. No screen calls this. @public */
export function ageSeconds({ startedAt }: PlaybackClock, now = Date.now()): number {
  const started = Date.parse(startedAt ?? '');
  return Number.isNaN(started) ? 0 : Math.max(0, Math.floor((now - started) / 1000));
}
