import { requireLocalUserId } from '@/core/currentUser';
import { logWarning } from '@/core/log';
import { requestBadgeEvaluation } from '@/core/rewardSignals';
import { supabase } from '@/core/supabase';
import type { LibraryRow } from '@/tracking/libraryRow';
import { markUpNextWatched } from '@/tracking/ticks/episodeTick';

import { abandonSession, toPlaybackResult } from './playback';
import {
  completionVerdict,
  endPosition,
  LIVE_STATES,
  type PlaybackSession,
  sessionIsForEpisode,
} from './session';
import { changeSession, PlaybackError, readSession } from './sessionStore';

/** Whether the row still waits for this very viewing. */
function waitsFor(row: LibraryRow | null, session: PlaybackSession): row is LibraryRow {
  if (!row) return false;
  return session.mediaType === 'movie'
    ? row.status !== 'completed'
    : sessionIsForEpisode(session, row.up_next_season, row.up_next_episode);
}

async function askForFeedback(sessionId: string): Promise<void> {
  const { error } = await supabase.rpc('notify_watch_feedback', { p_session_id: sessionId });
  if (error) logWarning('[playback] watch feedback notification:', error);
}

/** Ends a session whose time is up and ticks what was watched, once however many devices ask. */
export function completePlayback(sessionId: string) {
  return toPlaybackResult('Could not finish watching.', async () => {
    const userId = await requireLocalUserId();
    const session = await readSession(userId, sessionId);
    const verdict = completionVerdict(session);
    if (verdict === 'none') {
      const what = session.mediaType === 'movie' ? 'film' : 'episode';
      throw new PlaybackError(`That ${what} has not finished yet.`);
    }
    if (verdict === 'abandon') {
      await abandonSession(userId, session, 'aged_out');
      return { ticked: false };
    }

    const { data: row } = await supabase
      .from('watchlist')
      .select()
      .eq('id', session.watchlistId ?? '')
      .eq('user_id', userId)
      .maybeSingle()
      // A row that cannot be read now may well wait for its tick.
      .throwOnError();
    if (!waitsFor(row, session)) {
      await abandonSession(userId, session, 'superseded');
      return { ticked: false };
    }

    const now = new Date().toISOString();
    const won = await changeSession(userId, sessionId, LIVE_STATES, {
      state: 'done',
      ended_reason: 'completed',
      elapsed_at_end_seconds: endPosition(session),
      completed_at: now,
      updated_at: now,
    });
    if (!won) return { ticked: false };

    const tick = await markUpNextWatched(row).catch(() => ({ ok: false, error: undefined }));
    if (!tick.ok) {
      await changeSession(userId, sessionId, ['done'], {
        state: 'paused',
        ended_reason: null,
        elapsed_at_end_seconds: null,
        paused_at: new Date().toISOString(),
      });
      throw new PlaybackError(tick.error || 'Could not mark it watched.');
    }
    requestBadgeEvaluation();
    askForFeedback(sessionId).catch(() => {});
    return { ticked: true };
  });
}
