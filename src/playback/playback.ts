import { getMovie } from '@/catalog/movies';
import { getSeasonEpisodes } from '@/catalog/tmdb';
import { getLocalUserId, requireLocalUserId } from '@/core/account/currentUser';
import { isDuplicate } from '@/core/backend/isDuplicate';
import { supabase } from '@/core/backend/supabase';
import { writeOrConfirm } from '@/core/writing/writeOrConfirm';
import { rewatchUpNext } from '@/tracking/progress/effectiveUpNext';

import {
  LIVE_STATES,
  type PlaybackSession,
  resolveMovieRuntimeSeconds,
  resolveRuntimeSeconds,
  seekPatch,
  SESSION_COLUMNS,
  sessionFromRow,
} from './session';
import {
  abandonSession,
  changeSession,
  type Failure,
  PlaybackError,
  readLiveSession,
  readSession,
  type Success,
  toPlaybackResult,
} from './sessionStore';

export type PlaybackResult = Success<{ session: PlaybackSession }> | Failure;

const PLAYED_COLUMNS =
  'id, tmdb_id, media_type, status, up_next_season, up_next_episode, watched_episodes, rewatch_episodes, episode_runtime, runtime';

async function readPlayedRow(userId: string, watchlistId: string) {
  const { data } = await supabase
    .from('watchlist')
    .select(PLAYED_COLUMNS)
    .eq('id', watchlistId)
    .eq('user_id', userId)
    .maybeSingle()
    .throwOnError();
  if (!data || !['tv', 'movie'].includes(data.media_type)) {
    throw new PlaybackError('Title not found.');
  }
  return data;
}

type PlayedRow = Awaited<ReturnType<typeof readPlayedRow>>;

/** What plays: the row's up next, or the film. */
function playedEpisode(row: PlayedRow): { season: number | null; episode: number | null } {
  if (row.media_type === 'movie') {
    if (row.status === 'completed') throw new PlaybackError('You have already watched this.');
    return { season: null, episode: null };
  }
  const { season, episode } = rewatchUpNext(row) ?? {
    season: row.up_next_season,
    episode: row.up_next_episode,
  };
  if (!season || !episode) throw new PlaybackError('No up-next episode to play.');
  return { season, episode };
}

async function runtimeOf(row: PlayedRow, season: number | null, episode: number | null) {
  if (!season) {
    const cached = row.runtime ? null : await getMovie(row.tmdb_id);
    return resolveMovieRuntimeSeconds(row.runtime, cached?.runtime);
  }
  const episodes = await getSeasonEpisodes(row.tmdb_id, season).catch(() => []);
  const played = episodes.find(({ episode_number }) => episode_number === episode);
  return resolveRuntimeSeconds(played?.runtime, row.episode_runtime);
}

/** Starts the clock of a library row, or resumes the one that is live already. */
export function startPlayback(watchlistId: string): Promise<PlaybackResult> {
  return toPlaybackResult('Could not start playing.', async () => {
    const userId = await requireLocalUserId();
    if (!watchlistId) throw new PlaybackError('Missing library id.');
    const row = await readPlayedRow(userId, watchlistId);
    const { season, episode } = playedEpisode(row);
    const live = await readLiveSession(userId, watchlistId);
    if (live) return resume(userId, live);

    const insert = supabase.from('playback_sessions').insert({
      user_id: userId,
      watchlist_id: watchlistId,
      tmdb_id: row.tmdb_id,
      media_type: row.media_type,
      season,
      episode,
      runtime_seconds: await runtimeOf(row, season, episode),
      // The device also measures the position: on a phone whose clock is an hour ahead of the backend's, the
      // viewing would end as it starts.
      started_at: new Date().toISOString(),
      state: 'playing',
    });
    const started = await writeOrConfirm(
      async () =>
        sessionFromRow((await insert.select(SESSION_COLUMNS).single().throwOnError()).data),
      () => readLiveSession(userId, watchlistId),
    ).catch(async (error) => {
      // Another device started it in the meantime.
      const other = isDuplicate(error) && (await readLiveSession(userId, watchlistId));
      if (!other) throw error;
      return other;
    });
    return resume(userId, started);
  });
}

export function pausePlayback(sessionId: string): Promise<PlaybackResult> {
  return toPlaybackResult('Could not pause.', async () => {
    const userId = await requireLocalUserId();
    const { data } = await supabase
      .from('playback_sessions')
      .select('pause_count')
      .eq('id', sessionId)
      .eq('user_id', userId)
      .maybeSingle();
    const now = new Date().toISOString();
    const session = await changeSession(userId, sessionId, ['playing'], {
      state: 'paused',
      paused_at: now,
      pause_count: (data?.pause_count ?? 0) + 1,
      updated_at: now,
    });
    if (!session) throw new PlaybackError('That session is no longer playing.');
    return { session };
  });
}

async function resume(userId: string, session: PlaybackSession) {
  if (session.state === 'playing') return { session };
  if (session.state !== 'paused') throw new PlaybackError('That session has ended.');
  const now = new Date();
  const pausedFor = now.getTime() - (Date.parse(session.pausedAt ?? '') || now.getTime());
  const resumed = await changeSession(userId, session.id, ['paused'], {
    state: 'playing',
    paused_at: null,
    paused_seconds: session.pausedSeconds + Math.max(0, Math.floor(pausedFor / 1000)),
    updated_at: now.toISOString(),
  });
  if (!resumed) throw new PlaybackError('That session is no longer paused.');
  return { session: resumed };
}

export function resumePlayback(sessionId: string): Promise<PlaybackResult> {
  return toPlaybackResult('Could not resume.', async () => {
    const userId = await requireLocalUserId();
    return resume(userId, await readSession(userId, sessionId));
  });
}

/** Puts a live session at a position, playing or paused as it was. */
export function seekPlayback(sessionId: string, positionSeconds: number): Promise<PlaybackResult> {
  return toPlaybackResult('Could not seek.', async () => {
    const userId = await requireLocalUserId();
    const session = await readSession(userId, sessionId);
    const sought =
      LIVE_STATES.includes(session.state) &&
      (await changeSession(userId, sessionId, LIVE_STATES, {
        ...seekPatch(session, positionSeconds),
        updated_at: new Date().toISOString(),
      }));
    if (!sought) throw new PlaybackError('That session has ended.');
    return { session: sought };
  });
}

/** Ends a session without a tick; succeeds also when it has ended already. */
export function stopPlayback(sessionId: string): Promise<Success | Failure> {
  return toPlaybackResult('Could not stop.', async () => {
    const userId = await requireLocalUserId();
    await abandonSession(userId, await readSession(userId, sessionId), 'stopped');
    return {};
  });
}

/** The member's live sessions by library row. */
export async function fetchPlaybackMap(): Promise<Map<string, PlaybackSession>> {
  const sessions = new Map<string, PlaybackSession>();
  const userId = await getLocalUserId();
  if (!userId) return sessions;
  const { data } = await supabase
    .from('playback_sessions')
    .select(SESSION_COLUMNS)
    .eq('user_id', userId)
    .in('state', LIVE_STATES)
    .throwOnError();
  for (const row of data) if (row.watchlist_id) sessions.set(row.watchlist_id, sessionFromRow(row));
  return sessions;
}
