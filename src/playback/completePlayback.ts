import { requireLocalUserId } from '@/core/account/currentUser';
import { supabase } from '@/core/backend/supabase';
import { bumpEpoch } from '@/core/loading/epochs';
import { logWarning } from '@/core/log';
import type { LibraryRow } from '@/tracking/libraryRow';
import { rewatchUpNext } from '@/tracking/progress/effectiveUpNext';
import { markUpNextWatched } from '@/tracking/ticks/episodeTick';

import {
  completionVerdict,
  endedAt,
  LIVE_STATES,
  type PlaybackSession,
  sessionIsForEpisode,
} from './session';
import {
  abandonSession,
  changeSession,
  PlaybackError,
  readSession,
  toPlaybackResult,
} from './sessionStore';

/** Whether the row still waits for this viewing. */
function waitsFor(row: LibraryRow, session: PlaybackSession): boolean {
  if (session.mediaType === 'movie') return row.status !== 'completed';
  const upNext = rewatchUpNext(row) ?? { season: row.up_next_season, episode: row.up_next_episode };
  return sessionIsForEpisode(session, upNext.season, upNext.episode);
}

async function readRow(userId: string, { watchlistId }: PlaybackSession) {
  if (!watchlistId) return null;
  const { data } = await supabase
    .from('watchlist')
    .select()
    .eq('id', watchlistId)
    .eq('user_id', userId)
    .maybeSingle()
    // A row that cannot be read now may still be waiting for its tick.
    .throwOnError();
  return data;
}

async function askForFeedback(sessionId: string): Promise<void> {
  const { error } = await supabase.rpc('notify_watch_feedback', { p_session_id: sessionId });
  if (error) logWarning('[playback] watch feedback notification:', error);
}

async function complete(sessionId: string): Promise<{ ticked: boolean }> {
  const userId = await requireLocalUserId();
  const session = await readSession(userId, sessionId);
  if (!LIVE_STATES.includes(session.state)) {
    // By another device or an attempt whose response was lost: the screens may not show its tick yet.
    const ticked = session.state === 'done';
    if (ticked) {
      bumpEpoch('watchlist');
      askForFeedback(sessionId).catch(() => {});
    }
    return { ticked };
  }
  const verdict = completionVerdict(session);
  if (verdict === 'none') {
    const what = session.mediaType === 'movie' ? 'film' : 'episode';
    throw new PlaybackError(`That ${what} has not finished yet.`);
  }
  if (verdict === 'abandon') {
    await abandonSession(userId, session, 'aged_out');
    return { ticked: false };
  }
  const row = await readRow(userId, session);
  if (!row || !waitsFor(row, session)) {
    await abandonSession(userId, session, 'superseded');
    return { ticked: false };
  }

  const minutes = session.runtimeSeconds / 60;
  const tick = await markUpNextWatched(row, { id: sessionId, endedAt: endedAt(session), minutes });
  if (!tick.ok) {
    const paused = await changeSession(userId, sessionId, LIVE_STATES, {
      state: 'paused',
      paused_at: new Date().toISOString(),
    });
    // It has ended meanwhile.
    if (!paused) return complete(sessionId);
    throw new PlaybackError(tick.error || 'Could not mark it watched.');
  }
  askForFeedback(sessionId).catch(() => {});
  return { ticked: true };
}

const running = new Map<string, Promise<{ ticked: boolean }>>();

/** Ends a session whose time is up and ticks what was watched, once however many devices ask. */
export function completePlayback(sessionId: string) {
  return toPlaybackResult('Could not finish watching.', () => {
    const earlier = running.get(sessionId);
    if (earlier) return earlier.then(() => ({ ticked: false }));
    const completion = complete(sessionId).finally(() => running.delete(sessionId));
    running.set(sessionId, completion);
    return completion;
  });
}
