import { type EpisodePosition, furthestWatched, placeOf } from '@/catalog/episodeKeys';
import { getCachedTvRecord, getTvShowRecord } from '@/catalog/tmdb';
import { localToday } from '@/core/values/calendarDay';
import {
  hasCountWithoutKeys,
  isUpNextRenumbered,
  renumberedKeys,
} from '@/tracking/countedProgress';
import type { LibraryRow, ProgressRow } from '@/tracking/libraryRow';
import { isStillToAir, knownAirInstant, scheduledEpisode } from '@/tracking/progress/airInstant';
import { isAirDateOnOrBeforeToday } from '@/tracking/progress/airSchedule';
import { type EffectiveUpNext, rewatchUpNext } from '@/tracking/progress/effectiveUpNext';
import { lastAiredPlace, scheduledPlace } from '@/tracking/rowFields';
import { airedButUnlisted, isEndedShow, positionOf, type ShowFacts } from '@/tracking/showFacts';
import { firstEpisodeFrom } from '@/tracking/upNext';

import { withAirStamps } from './progressEpisodes';
import type { Ticked } from './tickRules';

type SeriesRow = ProgressRow & Pick<LibraryRow, 'tmdb_id'>;

/** Whether the row itself shows that the episode exists. */
function isKnownToExist(row: ProgressRow, { season, episode }: EpisodePosition): boolean {
  return (
    (row.last_aired_season === season && (row.last_aired_episode ?? 0) >= episode) ||
    (season === 1 && episode === 1)
  );
}

/**
 * The up next in the numbers in which the tick stores the watched episodes. Until the row is refreshed, it can still
 * have that of a season that TMDB has merged.
 */
function renumberedUpNext(
  row: ProgressRow,
  upNext: EffectiveUpNext,
  { seasons }: ShowFacts,
): EffectiveUpNext {
  const keys = renumberedKeys(row, seasons);
  const last = furthestWatched(keys);
  if (!last || keys === row.watched_episodes) return upNext;
  return { ...upNext, ...firstEpisodeFrom(seasons, last, keys) };
}

function hasAired(episode: EpisodePosition, details: ShowFacts): boolean {
  if (isEndedShow(details)) return true;
  const place = placeOf(episode);
  const next = details.next_episode_to_air;
  const nextPlace = placeOf(positionOf(next));
  if (place === nextPlace) return isAirDateOnOrBeforeToday(next?.air_date) && !isStillToAir(next);
  const last = positionOf(details.last_episode_to_air);
  if (!last) return place < nextPlace;
  return place <= Math.max(placeOf(last), placeOf(airedButUnlisted(details)));
}

/**
 * An up next without a name was counted or inferred and may lie past the end of its season. Returns it
 * or the episode that follows there; null when that one has not aired.
 */
function confirmCounted(
  row: SeriesRow,
  upNext: EffectiveUpNext,
  details: ShowFacts,
): Ticked | null {
  const ticked = row.status === 'rewatching' ? row.rewatch_episodes : row.watched_episodes;
  const season = details.seasons?.find(({ season_number }) => season_number === upNext.season);
  if (upNext.episode <= (season?.episode_count ?? 0)) {
    // A catalogue that dates no episode of the series doesn't speak against the stored one.
    const isUndated = !details.last_episode_to_air && !details.next_episode_to_air;
    return (isUndated && !upNext.inferred) || hasAired(upNext, details) ? upNext : null;
  }
  const following = firstEpisodeFrom(details.seasons, upNext, ticked);
  return following && hasAired(following, details) ? { ...following, name: null } : null;
}

/** On its air date the row may know only the date of an episode, which is then still hours away. */
async function airsLaterToday(row: SeriesRow, episode: EpisodePosition): Promise<boolean> {
  const place = placeOf(episode);
  const isScheduled = scheduledPlace(row) === place;
  if (isScheduled && knownAirInstant(scheduledEpisode(row))) return false;
  const date = isScheduled ? row.next_air_date : lastAiredPlace(row) === place && row.last_aired_at;
  if (!date || date.slice(0, 10) < localToday()) return false;

  const record = {
    season_number: episode.season,
    episode_number: episode.episode,
    air_date: date.slice(0, 10),
  };
  const [stamped] = await withAirStamps(row.tmdb_id, [record]);
  return isStillToAir(stamped);
}

/**
 * The episode that a tick of this up next stores; null when it has not aired. The catalogue is asked
 * only when the row and the cached details leave that open. Throws when it fails and TMDB may have renumbered
 * the episodes; else a failure doesn't block the tick.
 */
export async function resolveTickedEpisode(
  row: SeriesRow,
  upNext: EffectiveUpNext,
): Promise<Ticked | null> {
  if (rewatchUpNext(row)) return upNext;
  const isCounted = !upNext.name && !isKnownToExist(row, upNext);
  // The write finds the watched keys by the seasons, which have to be in the cache by then.
  const hasUnknownKeys = hasCountWithoutKeys(row) && upNext.season > 1;
  const isRenumbered = isUpNextRenumbered(row, upNext);
  const needsDetails = isCounted || hasUnknownKeys || isRenumbered;
  const details =
    getCachedTvRecord(row.tmdb_id) ??
    (needsDetails ? await getTvShowRecord(row.tmdb_id).catch(() => null) : null);
  // The new number can also be the old one of a watched episode, and the tick would be lost.
  if (isRenumbered && !details) throw new Error('The catalogue is needed to find the episode.');
  const listed = details && !isRenumbered ? renumberedUpNext(row, upNext, details) : upNext;
  const ticked = isCounted && details ? confirmCounted(row, listed, details) : listed;
  return ticked && !(await airsLaterToday(row, ticked)) ? ticked : null;
}
