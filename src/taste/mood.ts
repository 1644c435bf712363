import { toResult } from '@/core/backend/result';
import { supabase } from '@/core/backend/supabase';
import { DAY_MS } from '@/core/values/calendarDay';
import { recordOf, textOrNull } from '@/core/values/jsonValues';
import { repeatIfLost } from '@/core/writing/writeOrConfirm';

import { isMoodId, type MoodId } from './vocabulary';

export type MoodState = {
  /** The member's date as the backend sees it. */
  localDate: string | null;
  today: MoodId | null;
  /** The latest mood of an earlier day. */
  previous: MoodId | null;
  previousDate: string | null;
};

function emptyMoodState(): MoodState {
  return { localDate: null, today: null, previous: null, previousDate: null };
}

export function normalizeMoodState(raw: unknown): MoodState {
  if (!raw) return emptyMoodState();
  const fields = recordOf(raw);
  return {
    localDate: textOrNull(fields.local_date),
    today: isMoodId(fields.today) ? fields.today : null,
    previous: isMoodId(fields.previous) ? fields.previous : null,
    previousDate: textOrNull(fields.previous_date),
  };
}

/** The device's minutes east of UTC: a mood's day ends at its midnight. */
const utcOffset = () => String(-new Date().getTimezoneOffset());

export async function fetchMoodState(): Promise<MoodState> {
  const request = supabase.rpc('get_my_mood').setHeader('x-utc-offset', utcOffset());
  return normalizeMoodState((await request.throwOnError()).data);
}

export function previousWasYesterday({ localDate, previousDate }: MoodState): boolean {
  const midnight = (date: string | null) => (date ? Date.parse(`${date}T00:00:00Z`) : NaN);
  return midnight(localDate) - midnight(previousDate) === DAY_MS;
}

export async function setMood(mood: MoodId): Promise<{ error?: string }> {
  const send = () =>
    supabase.rpc('set_my_mood', { p_mood: mood }).setHeader('x-utc-offset', utcOffset());
  const result = await toResult(
    null,
    () => repeatIfLost(() => send().throwOnError()),
    'Could not save your mood.',
  );
  return result.success ? {} : { error: result.error };
}
