import type { RowPatch } from '@/core/database';
import { supabase } from '@/core/supabase';

import {
  type PlaybackSession,
  type PlaybackState,
  SESSION_COLUMNS,
  sessionFromRow,
} from './session';

type Patch = RowPatch<'playback_sessions'>;

/** A failure whose text the member may read. */
export class PlaybackError extends Error {}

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

/** The member's live session of a library row, the newest should there be several. */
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
 * was quicker.
 */
export async function changeSession(
  userId: string,
  sessionId: string,
  expected: PlaybackState[],
  patch: Patch,
): Promise<PlaybackSession | null> {
  const { data } = await supabase
    .from('playback_sessions')
    .update(patch)
    .eq('id', sessionId)
    .eq('user_id', userId)
    .in('state', expected)
    .select(SESSION_COLUMNS)
    .maybeSingle()
    .throwOnError();
  return data && sessionFromRow(data);
}
