import type { MediaType, Row } from '@/core/backend/database';
import { clamp } from '@/core/values/clamp';
import { twoDigits } from '@/core/values/twoDigits';

import { elapsedSeconds, MIN_RUNTIME_SECONDS } from './playbackClock';

export type PlaybackSessionRow = Row<'playback_sessions'>;

/** "playing" and "paused" are live, the others ended. */
export type PlaybackState = 'playing' | 'paused' | 'abandoned' | 'done';

export const LIVE_STATES: PlaybackState[] = ['playing', 'paused'];

/** A timed viewing of an episode or film as the screens hold it. */
export type PlaybackSession = {
  id: string;
  watchlistId: string | null;
  mediaType: MediaType;
  season: number | null;
  episode: number | null;
  runtimeSeconds: number;
  startedAt: string | null;
  pausedSeconds: number;
  pausedAt: string | null;
  state: PlaybackState;
  updatedAt: string | null;
};

export const SESSION_COLUMNS =
  'id, watchlist_id, media_type, season, episode, runtime_seconds, started_at, paused_seconds, paused_at, state, updated_at';

type ReadColumns =
  | 'id'
  | 'watchlist_id'
  | 'media_type'
  | 'season'
  | 'episode'
  | 'runtime_seconds'
  | 'started_at'
  | 'paused_seconds'
  | 'paused_at'
  | 'state'
  | 'updated_at';

export function sessionFromRow(row: Pick<PlaybackSessionRow, ReadColumns>): PlaybackSession {
  return {
    id: row.id,
    watchlistId: row.watchlist_id,
    mediaType: row.media_type === 'movie' ? 'movie' : 'tv',
    season: row.season ?? null,
    episode: row.episode ?? null,
    runtimeSeconds: Number(row.runtime_seconds) || 0,
    startedAt: row.started_at,
    pausedSeconds: Number(row.paused_seconds) || 0,
    pausedAt: row.paused_at,
    state: (row.state as PlaybackState) || 'playing',
    updatedAt: row.updated_at || row.started_at,
  };
}

/** A session found finished longer ago than this was forgotten, not watched. */
const ABANDON_AFTER_SECONDS = 86_400;
const FALLBACK_RUNTIME_MINUTES = 42;
const FALLBACK_MOVIE_RUNTIME_MINUTES = 114;
const MIN_TRUSTED_AVERAGE_MINUTES = 5;

const toSeconds = (minutes: number) => Math.max(MIN_RUNTIME_SECONDS, Math.round(minutes * 60));

export function resolveRuntimeSeconds(episodeMinutes: unknown, averageMinutes: unknown): number {
  const episode = Number(episodeMinutes) || 0;
  const average = Number(averageMinutes) || 0;
  if (episode > 0) return toSeconds(episode);
  return toSeconds(average >= MIN_TRUSTED_AVERAGE_MINUTES ? average : FALLBACK_RUNTIME_MINUTES);
}

export function resolveMovieRuntimeSeconds(runtimeMinutes: unknown, cachedMinutes?: unknown) {
  const known = [runtimeMinutes, cachedMinutes].map(Number).find((minutes) => minutes > 0);
  return toSeconds(known ?? FALLBACK_MOVIE_RUNTIME_MINUTES);
}

const runtimeOf = (session: PlaybackSession) =>
  Math.max(MIN_RUNTIME_SECONDS, session.runtimeSeconds);

export type PlaybackView = {
  session: PlaybackSession;
  elapsedSeconds: number;
  remainingSeconds: number;
  /** 0 to 1. */
  progress: number;
  isPlaying: boolean;
  isComplete: boolean;
};

export function buildPlaybackView(session: PlaybackSession, now?: number): PlaybackView {
  const runtime = runtimeOf(session);
  const elapsed = elapsedSeconds(session, now);
  const capped = Math.min(elapsed, runtime);
  return {
    session,
    elapsedSeconds: capped,
    remainingSeconds: runtime - capped,
    progress: capped / runtime,
    isPlaying: session.state === 'playing',
    isComplete: elapsed >= runtime,
  };
}

/** What to do with a session whose time may be up. */
export function completionVerdict(
  session: PlaybackSession,
  now?: number,
): 'none' | 'tick' | 'abandon' {
  if (!LIVE_STATES.includes(session.state)) return 'none';
  if (!buildPlaybackView(session, now).isComplete) return 'none';
  const overdue = elapsedSeconds(session, now) - session.runtimeSeconds;
  return overdue > ABANDON_AFTER_SECONDS ? 'abandon' : 'tick';
}

/** When the time of a finished session was up. */
export function endedAt(session: PlaybackSession, now = Date.now()): Date {
  const overdue = elapsedSeconds(session, now) - runtimeOf(session);
  return new Date((Date.parse(session.pausedAt ?? '') || now) - overdue * 1000);
}

export function endPosition(session: PlaybackSession, now?: number): number {
  return buildPlaybackView(session, now).elapsedSeconds;
}

/** The columns that put a session's clock at a position. */
export function seekPatch(session: PlaybackSession, positionSeconds: number, now = Date.now()) {
  const position = clamp(Math.floor(positionSeconds), 0, runtimeOf(session));
  const anchor = (session.pausedAt && Date.parse(session.pausedAt)) || now;
  return {
    started_at: new Date(anchor - position * 1000).toISOString(),
    paused_seconds: 0,
    paused_at: session.pausedAt,
  };
}

export function secondsUntilComplete(session: PlaybackSession, now?: number): number {
  return Math.max(0, runtimeOf(session) - elapsedSeconds(session, now));
}

/** Whether an incoming session replaces the current one: not when it is an older copy of it. */
export function shouldAdoptSession(
  current: PlaybackSession | null | undefined,
  incoming: PlaybackSession | null | undefined,
): boolean {
  if (!current || !incoming || current.id !== incoming.id) return true;
  const currentTime = Date.parse(current.updatedAt ?? '');
  const incomingTime = Date.parse(incoming.updatedAt ?? '');
  return Number.isNaN(currentTime) || Number.isNaN(incomingTime) || incomingTime >= currentTime;
}

export function sessionIsForEpisode(
  session: PlaybackSession | null | undefined,
  season: number | null | undefined,
  episode: number | null | undefined,
): boolean {
  if (session?.mediaType !== 'tv' || !season || !episode) return false;
  return session.season === Number(season) && session.episode === Number(episode);
}

/** 1:15, or 1:02:05 from an hour on. */
export function formatClock(seconds: number): string {
  const whole = Math.max(0, Math.floor(seconds));
  const [hours, minutes] = [Math.floor(whole / 3600), Math.floor(whole / 60) % 60];
  const rest = twoDigits(whole % 60);
  return hours > 0 ? `${hours}:${twoDigits(minutes)}:${rest}` : `${minutes}:${rest}`;
}
