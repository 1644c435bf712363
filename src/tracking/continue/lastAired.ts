import { utcDate } from '@/core/values/calendarDay';
import type { ProgressRow } from '@/tracking/libraryRow';
import { lastAiredPlace, scheduledPlace, upNextPlace } from '@/tracking/rowFields';

/** The dates, both included, within which a release counts as recent. */
export type ReleaseWindow = { start: string; today: string };

const WINDOW_DAYS = 30;

export function recentReleaseWindow(now = new Date()): ReleaseWindow {
  const start = new Date(now);
  start.setDate(start.getDate() - WINDOW_DAYS);
  return { start: utcDate(start), today: utcDate(now) };
}

type Numbers = { season?: number | null; episode?: number | null };

/** Whether a stored last aired episode does not fit the next one to air. */
export function isLastAiredStale(last: Numbers, next: Numbers): boolean {
  if (!last.season || !last.episode) return true;
  if (!next.season || !next.episode) return false;
  if (last.season === next.season) return last.episode !== next.episode - 1;
  const isPremiere = last.season === 1 && last.episode === 1;
  return isPremiere && (next.season > 1 || next.episode > 2);
}

/** Whether the stored last aired episode of a listed row should be looked up again. */
export function needsLastAiredRefresh(row: ProgressRow, today: string): boolean {
  const isStale = isLastAiredStale(
    { season: row.last_aired_season, episode: row.last_aired_episode },
    { season: row.next_season, episode: row.next_episode },
  );
  if (isStale) return true;
  const hasNextAired = row.next_air_date != null && row.next_air_date <= today;
  if (hasNextAired && (scheduledPlace(row) ?? 0) > lastAiredPlace(row)) return true;
  if (!row.last_aired_at || row.last_aired_at.slice(0, 10) >= today) return false;
  return lastAiredPlace(row) > 0 && upNextPlace(row) > lastAiredPlace(row);
}
