import { supabase } from '@/core/backend/supabase';
import { datePart } from '@/core/values/calendarDay';

import { clearEpisodeAirOverrideCache } from './airOverrides';
import { type AirStamp, zonedWallClock, zonedWallClockToUtcIso } from './airStamps';

/** The time zone in which admins enter and read corrected times. */
const OVERRIDE_AIR_TIME_ZONE = 'Asia/Tehran';

export function parseOverrideAirTime(
  text: string | null | undefined,
): { hour: number; minute: number } | null {
  const [, hours, minutes] = /^(\d{1,2}):(\d{2})$/.exec((text ?? '').trim()) ?? [];
  const hour = Number(hours);
  const minute = Number(minutes);
  return hour <= 23 && minute <= 59 ? { hour, minute } : null;
}

export function buildOverrideAirstamp(
  date: string | null | undefined,
  time: string | null | undefined,
  timeZone = OVERRIDE_AIR_TIME_ZONE,
): AirStamp | null {
  const day = datePart(date);
  const clock = parseOverrideAirTime(time);
  return day && clock ? zonedWallClockToUtcIso(day, clock.hour, clock.minute, timeZone) : null;
}

/** An instant as HH:MM in that time zone. */
export function formatOverrideAirTime(
  stamp: string | null | undefined,
  timeZone = OVERRIDE_AIR_TIME_ZONE,
): string | null {
  const instant = Date.parse(stamp ?? '');
  return Number.isNaN(instant) ? null : zonedWallClock(instant, timeZone).slice(11);
}

/** Makes every user's app recompute the show's air times. Throws the backend's error. */
export async function propagateEpisodeAirOverrides(
  tmdbId: number | string,
): Promise<{ updated: number }> {
  const id = Number(tmdbId);
  if (!id) return { updated: 0 };
  clearEpisodeAirOverrideCache();
  const { data, error } = await supabase.rpc('admin_invalidate_show_air_schedule', {
    p_tmdb_id: id,
  });
  if (error) throw error;
  return { updated: Number(data) || 0 };
}
