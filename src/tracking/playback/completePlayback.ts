import AsyncStorage from '@react-native-async-storage/async-storage';

import { requireLocalUserId } from '@/core/account/currentUser';
import { captureUser } from '@/core/account/userChange';
import { supabase } from '@/core/backend/supabase';
import { logWarning } from '@/core/log';
import { bumpLibraryRows } from '@/tracking/libraryChanges';
import type { LibraryRow } from '@/tracking/libraryRow';
import { rewatchUpNext } from '@/tracking/progress/effectiveUpNext';
import { markUpNextWatched } from '@/tracking/ticks/episodeTick';

import {
  completionVerdict,
  endPosition,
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

// Ending a session and ticking its row are two requests. A marker on the device spans both, so that a
// completion that breaks off in between is resumed, also after a restart.

const markerPrefix = (userId: string) => `vondrel_completing_playback_${userId}_`;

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

function markDone(userId: string, session: PlaybackSession) {
  const now = new Date().toISOString();
  return changeSession(userId, session.id, LIVE_STATES, {
    state: 'done',
    ended_reason: 'completed',
    elapsed_at_end_seconds: endPosition(session),
    completed_at: now,
    updated_at: now,
  });
}

async function askForFeedback(sessionId: string): Promise<void> {
  const { error } = await supabase.rpc('notify_watch_feedback', { p_session_id: sessionId });
  if (error) logWarning('[playback] watch feedback notification:', error);
}

async function complete(sessionId: string): Promise<{ ticked: boolean }> {
  const userId = await requireLocalUserId();
  const marker = markerPrefix(userId) + sessionId;
  // A storage failure must not cost the tick.
  const isResumed = Boolean(await AsyncStorage.getItem(marker).catch(() => null));
  const isSameUser = captureUser();
  async function clearMarker() {
    // Another account sees none of these rows, which would pass for "nothing left to do".
    if (isSameUser()) await AsyncStorage.removeItem(marker).catch(() => {});
  }

  const session = await readSession(userId, sessionId).catch(async (error) => {
    if (error instanceof PlaybackError) await clearMarker();
    throw error;
  });
  const isDone = isResumed && session.state === 'done';
  const verdict = isDone ? 'tick' : completionVerdict(session);
  if (verdict === 'none') {
    await clearMarker();
    const what = session.mediaType === 'movie' ? 'film' : 'episode';
    throw new PlaybackError(`That ${what} has not finished yet.`);
  }
  if (verdict === 'abandon' && !isResumed) {
    await abandonSession(userId, session, 'aged_out');
    return { ticked: false };
  }

  const row = await readRow(userId, session);
  // After a broken-off attempt, a row that has moved on holds that attempt's tick.
  if (!row || (!waitsFor(row, session) && !isResumed)) {
    await abandonSession(userId, session, 'superseded');
    await clearMarker();
    return { ticked: false };
  }

  await AsyncStorage.setItem(marker, '1').catch(() => {});
  if (!isDone && !(await markDone(userId, session))) {
    await clearMarker();
    return { ticked: false };
  }

  if (waitsFor(row, session)) {
    const tick = await markUpNextWatched(row).catch(() => ({ ok: false, error: undefined }));
    if (!tick.ok) {
      await changeSession(userId, sessionId, ['done'], {
        state: 'paused',
        ended_reason: null,
        elapsed_at_end_seconds: null,
        paused_at: new Date().toISOString(),
      });
      // A refusal with a reason would only be repeated.
      if (tick.error) await clearMarker();
      throw new PlaybackError(tick.error || 'Could not mark it watched.');
    }
  } else {
    bumpLibraryRows([row.id]);
  }
  await clearMarker();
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

/** Retries the user's completions that broke off on this device. Never rejects. */
export async function resumeCompletions(userId: string): Promise<void> {
  const prefix = markerPrefix(userId);
  const keys = await AsyncStorage.getAllKeys().catch(() => []);
  const markers = keys.filter((key) => key.startsWith(prefix));
  await Promise.all(markers.map((key) => completePlayback(key.slice(prefix.length))));
}
