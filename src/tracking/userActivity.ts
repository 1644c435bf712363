import { getCurrentUserId } from '@/core/account/currentUser';
import type { NewRow, Row } from '@/core/backend/database';
import { errorMessage } from '@/core/backend/errorMessage';
import { supabase } from '@/core/backend/supabase';
import { logWarning } from '@/core/log';

/** An entry of the member's tracking journal. No screen uses this. @public */
export type UserActivityRow = Row<'user_activity'>;

const JOURNEY_TYPES = {
  plan: 'planned_to_watch',
  start: 'started_watching',
  caught_up: 'caught_up',
  finished: 'finished_watching',
  rewatch: 'started_rewatching',
  on_hold: 'put_on_hold',
  dropped: 'dropped',
  reset: 'reset_progress',
  remove: 'removed_from_watchlist',
  jump: 'jumped_to_episode',
} as const;

export type JourneyStep = keyof typeof JOURNEY_TYPES;

/** The journal type of a journey step; null for an unknown step. */
export function journeyActivityType(step: string, mediaType = 'tv'): string | null {
  if (step === 'finished' && mediaType === 'movie') return 'marked_watched';
  return Object.hasOwn(JOURNEY_TYPES, step) ? JOURNEY_TYPES[step as JourneyStep] : null;
}

export type ActivityPayload = {
  user_id?: string | null;
  type?: string | null;
  tmdb_id?: number | string | null;
  media_type?: string | null;
  title?: string | null;
  poster_path?: string | null;
  watchlist_id?: string | null;
  meta?: NewRow<'user_activity'>['meta'];
};

type LogResult = { ok: true; error?: undefined } | { ok: false; error: string };

/** Writes a journal entry; never throws. */
export async function logUserActivity(payload: ActivityPayload): Promise<LogResult> {
  const type = payload.type?.trim() ?? '';
  const tmdbId = Number(payload.tmdb_id);
  if (!type || !Number.isFinite(tmdbId) || tmdbId <= 0) {
    return { ok: false, error: 'Invalid activity payload' };
  }
  try {
    const userId = payload.user_id || (await getCurrentUserId());
    if (!userId) return { ok: false, error: 'Not signed in' };
    const { meta } = payload;
    await supabase
      .from('user_activity')
      .insert({
        user_id: userId,
        type,
        tmdb_id: tmdbId,
        media_type: payload.media_type === 'movie' ? 'movie' : 'tv',
        title: payload.title?.trim() || 'Untitled',
        poster_path: payload.poster_path || null,
        watchlist_id: payload.watchlist_id || null,
        meta: meta && typeof meta === 'object' ? meta : {},
      })
      .throwOnError();
    return { ok: true };
  } catch (error) {
    logWarning('[userActivity] log failed:', error);
    return { ok: false, error: errorMessage(error) };
  }
}
