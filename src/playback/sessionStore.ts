import type { RowPatch } from '@/core/backend/database';
import { toResult } from '@/core/backend/result';
import { supabase } from '@/core/backend/supabase';
import { ifPatched, writeOrConfirm } from '@/core/writing/writeOrConfirm';

import {
  endPosition,
  LIVE_STATES,
  type PlaybackSession,
  type PlaybackState,
  SESSION_COLUMNS,
  sessionFromRow,
} from './session';

type Patch = RowPatch<'playback_sessions'>;

/** A failure whose message can be shown to the user. */
export class PlaybackError extends Error {}

export type Failure = { ok?: undefined; error: string };
export type Success<Extra = object> = { ok: true; error?: undefined } & Extra;

/** `toResult` in the shape that playback returns; the fallback is for errors without a message. */
export async function toPlaybackResult<Extra extends object>(
  fallback: string,
  work: () => Promise<Extra>,
): Promise<Success<Extra> | Failure> {
  const result = await toResult(null, work, fallback);
  return result.success ? { ok: true, ...result.data } : { error: result.error };
}

export async function readSession(userId: string, sessionId: string): Promise<PlaybackSession> {
  const { data } = await supabase
    .from('playback_sessions')
    .select(SESSION_COLUMNS)
    .eq('id', sessionId)
    .eq('user_id', userId)
    .maybeSingle()
    .throwOnError();
  if (!data) throw new PlaybackError('Session not found.');
  return sessionFromRow(data);
}

/** The member's live session of a library row, the newest if there are several. */
export async function readLiveSession(
  userId: string,
  watchlistId: string,
): Promise<PlaybackSession | null> {
  const { data } = await supabase
    .from('playback_sessions')
    .select(SESSION_COLUMNS)
    .eq('user_id', userId)
    .eq('watchlist_id', watchlistId)
    .in('state', ['playing', 'paused'])
    .order('updated_at', { ascending: false })
    .limit(1)
    .throwOnError();
  return data[0] ? sessionFromRow(data[0]) : null;
}

/**
 * Changes a session only while it is in one of the states expected; null when another device or button
 * changed it first.
 */
export async function changeSession(
  userId: string,
  sessionId: string,
  expected: PlaybackState[],
  patch: Patch,
): Promise<PlaybackSession | null> {
  const sessions = () => supabase.from('playback_sessions');
  const own = { id: sessionId, user_id: userId };
  const update = sessions().update(patch).match(own).in('state', expected);
  const { data } = await writeOrConfirm(
    () => update.select(SESSION_COLUMNS).maybeSingle().throwOnError(),
    async () => {
      const stored = await sessions().select().match(own).maybeSingle().throwOnError();
      // The backend sets this time itself.
      return ifPatched(stored.data, { ...patch, updated_at: undefined }) && stored;
    },
  );
  return data && sessionFromRow(data);
}

export async function abandonSession(
  userId: string,
  session: PlaybackSession,
  reason: 'stopped' | 'aged_out' | 'superseded',
): Promise<void> {
  await changeSession(userId, session.id, LIVE_STATES, {
    state: 'abandoned',
    ended_reason: reason,
    elapsed_at_end_seconds: endPosition(session),
    updated_at: new Date().toISOString(),
  });
}
