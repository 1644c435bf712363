import { episodePos } from '@/catalog/episodeKeys';
import { DAY_MS } from '@/core/values/calendarDay';
import { clamp } from '@/core/values/clamp';

import { MAX_REWATCHES, type ProgressRow } from './libraryRow';
import { isEndedShow } from './showFacts';

/** Progress counts as recent for this many days. */
const RECENT_DAYS = 30;

/** Fractional days since an instant or a date (its midnight in UTC); null for an empty value. */
export function daysSince(time: string | null | undefined, now = new Date()): number | null {
  return time ? (now.getTime() - Date.parse(time)) / DAY_MS : null;
}

const limits = new Map<number, { now: number; text: string }>();

/** The instant that many days ago, to the second. */
function daysAgo(days: number, now: number): string {
  let limit = limits.get(days);
  if (limit?.now !== now) {
    limit = { now, text: new Date(now - days * DAY_MS).toISOString().slice(0, 19) };
    limits.set(days, limit);
  }
  return limit.text;
}

/**
 * Whether a stored time is at most `days` old; future times count too. Stored times are in UTC and
 * sort as text: parsing each of them would take longer than all other rules of a row together.
 */
export function isWithinDays(
  time: string | null | undefined,
  days: number,
  now = new Date(),
): boolean {
  return time ? time >= daysAgo(days, now.getTime()) : false;
}

export function hasRecentProgress(row: Pick<ProgressRow, 'last_progress_at'>, now?: Date): boolean {
  return isWithinDays(row.last_progress_at, RECENT_DAYS, now);
}

export function watchedCount(row: ProgressRow): number {
  return row.watched_count ?? 0;
}

/** Finished rewatch passes, 0 to 5. */
export function rewatchCount(row: ProgressRow): number {
  return clamp(row.rewatch_count ?? 0, 0, MAX_REWATCHES);
}

/** Whether no episode of the series will air any more, as far as the row knows. */
export function hasEnded(row: ProgressRow): boolean {
  return isEndedShow({ status: row.show_status });
}

/** Whether fewer episodes are watched than are known to have aired. */
export function isBelowAired(row: ProgressRow): boolean {
  return row.aired_episodes != null && watchedCount(row) < row.aired_episodes;
}

/** Whether any stored count says that aired episodes are left. */
export function isBehindAired(row: ProgressRow): boolean {
  return (row.behind_count ?? 0) > 0 || isBelowAired(row);
}

export function hasSeenAllAired(row: ProgressRow): boolean {
  const aired = row.aired_episodes ?? 0;
  return aired > 0 && watchedCount(row) >= aired;
}

function placeOrZero(
  season: number | null | undefined,
  episode: number | null | undefined,
): number {
  return season && episode ? episodePos(season, episode) : 0;
}

/** The place (`episodePos`) of the stored up next, 0 without one. */
export function upNextPlace(row: ProgressRow): number {
  return placeOrZero(row.up_next_season, row.up_next_episode);
}

/** Whether the up next opens a season after the last one watched. */
export function isAtPremiere(row: ProgressRow): boolean {
  return row.up_next_episode === 1 && (row.up_next_season ?? 0) > (row.last_watched_season ?? 0);
}

/** The place of the last watched episode, 0 when unknown. */
export function lastWatchedPlace(row: ProgressRow): number {
  return placeOrZero(row.last_watched_season, row.last_watched_episode);
}

/** The place of the last aired episode, 0 when unknown. */
export function lastAiredPlace(row: ProgressRow): number {
  return placeOrZero(row.last_aired_season, row.last_aired_episode);
}

/** The place of the episode that the schedule points to, null without one. */
export function scheduledPlace(row: ProgressRow): number | null {
  const { next_season: season, next_episode: episode } = row;
  return season == null || episode == null ? null : episodePos(season, episode);
}
