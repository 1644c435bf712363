import { supabase } from '@/core/backend/supabase';
import { bumpEpoch } from '@/core/loading/epochs';
import { logWarning } from '@/core/log';
import { DAY_MS } from '@/core/values/calendarDay';
import { mayHaveArrived } from '@/core/writing/writeOrConfirm';

/** For how many days a featured video carries the "new" badge. */
export const TRAILER_NEW_WINDOW_DAYS = 7;

/** The videos added since the user last stayed on the trailer hub; 0 when that was never. Throws. */
export async function countNewTrailers(): Promise<number> {
  return (await supabase.rpc('count_new_trailers').throwOnError()).data ?? 0;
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
