import { nextAirCalendarDate } from '@/catalog/airStamps';
import { countWatched } from '@/catalog/episodeKeys';
import { localToday } from '@/core/values/calendarDay';
import { isFollowed, type ProgressRow } from '@/tracking/libraryRow';
import {
  hasEnded,
  hasSeenAllAired,
  isBehindAired,
  isBelowAired,
  lastWatchedPlace,
  scheduledPlace,
  upNextPlace,
  watchedCount,
} from '@/tracking/rowFields';

import { hasEpisodesLeftInPass } from './effectiveUpNext';
import { isUnwatchedUpNext, isUpNextReleasedOrUnknown, isUpNextTicked } from './releaseRules';

const isSeries = (row: ProgressRow) => row.media_type === 'tv';

/** Whether the member has set the row aside or is watching it again: no rule then closes it. */
export function isSetAsideOrRewatching({ status }: Pick<ProgressRow, 'status'>): boolean {
  return status === 'rewatching' || status === 'dropped' || status === 'on_hold';
}

function hasSeenWholeShow(row: ProgressRow): boolean {
  const total = row.total_episodes ?? 0;
  return total > 0 && watchedCount(row) >= total;
}

function isBelowTotal(row: ProgressRow): boolean {
  return watchedCount(row) < (row.total_episodes ?? 0);
}

function hasRemainingEpisodes(row: ProgressRow, now?: Date): boolean {
  if (!isSeries(row)) return false;
  if (!((row.aired_episodes ?? 0) > 0)) return isBelowTotal(row) || upNextPlace(row) > 0;
  if (isBelowAired(row)) return true;
  return isUnwatchedUpNext(row) && isUpNextReleasedOrUnknown(row, now);
}

/** Whether every watched episode has been ticked again in the running rewatch pass. */
export function isRewatchPassFinished(row: ProgressRow): boolean {
  if (row.status !== 'rewatching') return false;
  if (!isSeries(row)) return true;
  if (row.watched_episodes?.length) return !hasEpisodesLeftInPass(row);
  const count = row.aired_episodes ?? row.total_episodes ?? 0;
  return count > 0 && watchedCount(row) >= count && countWatched(row.rewatch_episodes) >= count;
}

/** The stored up next has already been watched. */
export function isStaleCaughtUpWithUpNext(row: ProgressRow, now?: Date): boolean {
  const place = upNextPlace(row);
  if (!isSeries(row) || isSetAsideOrRewatching(row) || !place) return false;
  const isWatched = row.watched_episodes?.length
    ? isUpNextTicked(row)
    : lastWatchedPlace(row) >= place;
  return isWatched && !hasRemainingEpisodes(row, now);
}

/** The stored up next lies one past the finale: an episode that does not exist. */
export function isPhantomFinalePlusOne(row: ProgressRow): boolean {
  if (!isSeries(row) || !hasSeenAllAired(row) || !hasSeenWholeShow(row)) return false;
  const season = row.last_aired_season || row.last_watched_season;
  const episode = row.last_aired_episode || row.last_watched_episode;
  const followsFinale =
    Boolean(season && episode) &&
    row.up_next_season === season &&
    row.up_next_episode === (episode ?? 0) + 1;
  return followsFinale && (scheduledPlace(row) ?? 0) < upNextPlace(row) && isUnwatchedUpNext(row);
}

export function isStaleCaughtUpAtAired(row: ProgressRow): boolean {
  return row.status === 'completed' && hasSeenAllAired(row) && isUnwatchedUpNext(row);
}

/** Stored as completed although episodes are left, or although nothing is known about the series. */
export function isFalseCompleted(row: ProgressRow, now?: Date): boolean {
  if (!isSeries(row) || row.status !== 'completed') return false;
  const isUnchecked = watchedCount(row) > 0 && !row.show_status && row.aired_episodes == null;
  return isUnchecked || hasRemainingEpisodes(row, now);
}

/** Everything that the catalogue knows of is watched. */
export function isCatalogFinished(row: ProgressRow, now?: Date): boolean {
  if (!isSeries(row) || isSetAsideOrRewatching(row)) return false;
  const hasSeenIt = hasSeenAllAired(row) || (hasSeenWholeShow(row) && Boolean(row.show_status));
  return hasSeenIt && !hasRemainingEpisodes(row, now) && !isFalseCompleted(row, now);
}

/** Caught up, with a next episode on the calendar. */
export function isCaughtUpOngoing(row: ProgressRow, now?: Date): boolean {
  if (!isSeries(row) || isBehindAired(row)) return false;
  const airDay = nextAirCalendarDate(row.next_air_stamp, row.next_air_date);
  if (!airDay || airDay < localToday(now)) return false;
  return !isFalseCompleted(row, now) && (row.status === 'completed' || isCatalogFinished(row, now));
}

export function hasReleasedBacklog(row: ProgressRow, now?: Date): boolean {
  if (!isSeries(row)) return false;
  return (
    isBehindAired(row) ||
    (hasEnded(row) && isBelowTotal(row)) ||
    isUpNextReleasedOrUnknown(row, now)
  );
}

/** Whether the member is in the middle of a title, judged by the stored fields. */
export function isActivelyTracking(row: ProgressRow | null | undefined, now?: Date): boolean {
  if (!row || !isFollowed(row)) return false;
  if (row.status === 'planned' && watchedCount(row) <= 0) return false;
  if (isBehindAired(row)) return true;
  if (isRewatchPassFinished(row) || isStaleCaughtUpWithUpNext(row, now)) return false;
  switch (row.status) {
    case 'rewatching':
    case 'planned':
      return true;
    case 'watching':
      return upNextPlace(row) > 0 || hasRemainingEpisodes(row, now);
    case 'completed':
      return isFalseCompleted(row, now) || isUpNextReleasedOrUnknown(row, now);
    default:
      return false;
  }
}

/** Whether a row stored as completed should be watched again, because something new has aired. */
export function shouldReactivateCompleted(row: ProgressRow, now?: Date): boolean {
  if (!isSeries(row) || row.status !== 'completed' || watchedCount(row) <= 0) return false;
  return isBehindAired(row) || isUpNextReleasedOrUnknown(row, now);
}
