import { DAY_MS } from '@/core/calendarDay';
import { bumpEpoch } from '@/core/epochs';
import { logWarning } from '@/core/log';
import { supabase } from '@/core/supabase';
import { mayHaveArrived } from '@/core/writeOrConfirm';

/** For how many days a featured video carries the "new" badge. */
export const TRAILER_NEW_WINDOW_DAYS = 7;

/** When the user last stayed on the trailer hub; null before that, and on a failure. */
export async function getTrailersSeenAt(userId: string): Promise<string | null> {
  const { data, error } = await supabase
    .from('profiles')
    .select('last_seen_trailers_at')
    .eq('id', userId)
    .maybeSingle();
  if (error) logWarning('[trailerHub] getTrailersSeenAt failed:', error);
  return data?.last_seen_trailers_at ?? null;
}

/** The videos added since then; 0 for a user who never stayed on the hub, and on a failure. */
export async function countNewTrailers(userId: string): Promise<number> {
  const seenAt = await getTrailersSeenAt(userId);
  if (!seenAt) return 0;
  const { count, error } = await supabase
    .from('featured_videos')
    .select('id', { count: 'exact', head: true })
    .gt('created_at', seenAt);
  if (error) logWarning('[trailerHub] countNewTrailers failed:', error);
  return count ?? 0;
}

/** Records that the user has seen the trailers so far; false on a failure. */
export async function markTrailersSeen(userId: string): Promise<boolean> {
  const { error } = await supabase
    .from('profiles')
    .update({ last_seen_trailers_at: new Date().toISOString() })
    .eq('id', userId);
  if (error) logWarning('[trailerHub] markTrailersSeen failed:', error);
  if (!error || mayHaveArrived(error)) bumpEpoch('trailers');
  return !error;
}

/** Whether a video was added within the last days, whatever the user has seen. */
export function isTrailerNew(
  video: { created_at: string | null },
  { windowDays = TRAILER_NEW_WINDOW_DAYS, nowMs = Date.now() } = {},
): boolean {
  return nowMs - Date.parse(video.created_at ?? '') < windowDays * DAY_MS;
}
