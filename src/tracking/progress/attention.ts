import { episodeKey } from '@/catalog/episodeKeys';
import type { ProgressRow } from '@/tracking/libraryRow';
import { isWithinDays, watchedCount } from '@/tracking/rowFields';

import { lastWatchedEpisode } from './effectiveUpNext';
import {
  hasReleasedBacklog,
  isActivelyTracking,
  isCatalogFinished,
  isFalseCompleted,
} from './progressState';

/** Days without progress after which a tracked row counts as paused. */
export const PAUSED_DAYS = 30;
/** The fewest unwatched aired episodes that make a row "behind". */
const BEHIND_MIN = 4;
/** How recent the last progress and the last airing of such a row must be. */
const BEHIND_WINDOW_DAYS = 60;
export const NEW_EPISODE_WINDOW_DAYS = 7;
const NEW_SEASON_WINDOW_DAYS = 30;

export function isBehind(row: ProgressRow, now?: Date): boolean {
  if (row.media_type !== 'tv' || (row.behind_count ?? 0) < BEHIND_MIN) return false;
  return (
    watchedCount(row) > 0 &&
    (!row.last_progress_at || isWithinDays(row.last_progress_at, BEHIND_WINDOW_DAYS, now)) &&
    isWithinDays(row.last_aired_at, BEHIND_WINDOW_DAYS, now) &&
    isActivelyTracking(row, now)
  );
}

function isNewEpisode(row: ProgressRow, now?: Date): boolean {
  const { last_aired_season: season, last_aired_episode: episode } = row;
  if (row.media_type !== 'tv' || !season || !episode) return false;
  return (
    isWithinDays(row.last_aired_at, NEW_EPISODE_WINDOW_DAYS, now) &&
    !row.watched_episodes?.includes(episodeKey(season, episode)) &&
    isActivelyTracking(row, now)
  );
}

function maxWatchedSeason(row: ProgressRow): number | null {
  return lastWatchedEpisode(row)?.season ?? null;
}

/** A season after the ones watched has begun. */
function isNewSeason(row: ProgressRow, now?: Date): boolean {
  if (row.media_type !== 'tv' || !row.last_aired_season) return false;
  if (!isWithinDays(row.last_aired_at, NEW_SEASON_WINDOW_DAYS, now)) return false;
  const watchedSeason = maxWatchedSeason(row);
  return watchedSeason !== null && row.last_aired_season > watchedSeason;
}

function isManualPaused(row: Pick<ProgressRow, 'status'>): boolean {
  return row.status === 'on_hold';
}

/** Unwatched episodes are left, and the member has not watched any for a while. */
function isAutoPaused(row: ProgressRow, now?: Date): boolean {
  if (row.media_type !== 'tv' || watchedCount(row) <= 0) return false;
  if (isWithinDays(row.last_progress_at, PAUSED_DAYS, now)) return false;
  if (!isActivelyTracking(row, now) || isCatalogFinished(row, now)) return false;

  const total = row.total_episodes ?? 0;
  const hasUndatedBacklog =
    !row.show_status &&
    row.aired_episodes == null &&
    !row.up_next_season &&
    watchedCount(row) < total;
  if (hasUndatedBacklog || hasReleasedBacklog(row, now)) return true;
  // Stored as completed by mistake: paused only when the total says that episodes are left.
  return isFalseCompleted(row, now) && !(total > 0 && watchedCount(row) >= total);
}

export function isPausedShow(row: ProgressRow, now?: Date): boolean {
  return row.media_type === 'tv' && (isManualPaused(row) || isAutoPaused(row, now));
}

/** The attention categories in display order; icons are Ionicons, tints theme colours. */
const ATTENTION_DEFS = [
  { key: 'behind', title: 'Behind', icon: 'alert-circle', tint: 'danger', predicate: isBehind },
  {
    key: 'new_episode',
    title: 'New Episode',
    icon: 'notifications',
    tint: 'primary',
    predicate: isNewEpisode,
  },
  {
    key: 'new_season',
    title: 'New Season',
    icon: 'calendar',
    tint: 'accent',
    predicate: isNewSeason,
  },
  { key: 'paused', title: 'Paused', icon: 'pause', tint: 'gray', predicate: isPausedShow },
] as const;

/**
 * The attention categories that have rows, each with the poster of a random one.
 * No screen calls this. @public
 */
export function buildAttentionCategories<Row extends ProgressRow>(rows: Row[], now = new Date()) {
  return ATTENTION_DEFS.flatMap((definition) => {
    const shows = rows.filter((row) => definition.predicate(row, now));
    if (!shows.length) return [];
    const posters = shows.flatMap((row) => row.poster_path || []);
    const poster = posters[Math.floor(Math.random() * posters.length)] ?? null;
    return { ...definition, shows, count: shows.length, poster };
  });
}
