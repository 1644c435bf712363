import { dateOnlyAirStamp, resolveEpisodeAirstamp } from '@/catalog/airStamps';
import { episodePos, placeOf } from '@/catalog/episodeKeys';
import { DAY_MS, daysUntil, localToday } from '@/core/values/calendarDay';
import type { LibraryPatch, ProgressRow } from '@/tracking/libraryRow';
import {
  airedButUnlisted,
  type EpisodeFacts,
  positionOf,
  type ShowFacts,
} from '@/tracking/showFacts';

import {
  isPlaceStillToAir,
  isStillToAir,
  isUpNextStillToAir,
  knownAirInstant,
  scheduledEpisode,
  type StoredSchedule,
} from './airInstant';

export type { StoredSchedule };

type Episode = EpisodeFacts | null | undefined;
type Show = ShowFacts | null | undefined;

/** Local days; TMDB and the backend write dates as YYYY-MM-DD, which sort as text. */
export function isAirDateOnOrBeforeToday(date: string | null | undefined, now?: Date): boolean {
  return date != null && date.length >= 10 && date.slice(0, 10) <= localToday(now);
}

function isAhead(date: string | null | undefined, now: Date): date is string {
  return Boolean(date) && !isAirDateOnOrBeforeToday(date, now);
}

/** The first episode of a season after the up next that airs tomorrow or later. */
export function findNextUnairedAfterUpNext(
  episodes: EpisodeFacts[] | null | undefined,
  upNextSeason: number | null | undefined,
  upNextEpisode: number | null | undefined,
  now?: Date,
) {
  if (!Array.isArray(episodes) || !upNextSeason || !upNextEpisode) return null;
  const ahead = episodes.flatMap((episode) => {
    const { episode_number: number, air_date: airDate, season_number: season } = episode;
    if (!number || !airDate || (daysUntil(airDate, now) ?? 0) <= 0) return [];
    const place = episodePos(season ?? upNextSeason, number);
    if (place <= episodePos(upNextSeason, upNextEpisode)) return [];
    return {
      place,
      air_date: airDate,
      season_number: season ?? upNextSeason,
      episode_number: number,
      name: episode.name || null,
      ...(episode.airstamp && { airstamp: episode.airstamp }),
    };
  });
  const [first] = ahead.sort((one, other) => one.place - other.place);
  if (!first) return null;
  const { place, ...episode } = first;
  return episode;
}

function stampOf({ airstamp, air_date: date }: EpisodeFacts): string | null {
  return airstamp ? resolveEpisodeAirstamp(airstamp, '', date) : dateOnlyAirStamp(date);
}

/**
 * Writes into the patch which episode the row's schedule points to and when it airs, and which one aired
 * last. `upNext` is the record of the up next, `nextUnaired` the first one after it that is still to air.
 */
export function applyAirSchedule(
  patch: LibraryPatch,
  details: Show,
  upNext: Episode,
  nextUnaired: Episode = null,
  now = new Date(),
): void {
  const next = details?.next_episode_to_air;
  Object.assign(patch, {
    next_air_date: next?.air_date || null,
    next_season: next?.season_number ?? null,
    next_episode: next?.episode_number ?? null,
    next_episode_name: next?.name || null,
    // Dates that an admin may have corrected are due to be checked again.
    next_checked_at: details?.lacks_air_overrides ? null : now.toISOString(),
    next_air_stamp: null,
  } satisfies LibraryPatch);

  const season = patch.up_next_season ?? upNext?.season_number;
  const episode = patch.up_next_episode ?? upNext?.episode_number;
  const upNextPlace = season && episode ? episodePos(season, episode) : null;
  const nextPosition = positionOf(next);
  const nextIsLater =
    upNextPlace !== null && nextPosition !== null && placeOf(nextPosition) > upNextPlace;

  // An up next that airs later today keeps the schedule: moving past it would mark it as released.
  const isUpNextPending = isStillToAir(upNext, now);
  if (!isUpNextPending && nextIsLater && isStillToAir(next, now)) {
    patch.next_air_stamp = next && stampOf(next);
  } else if (!isUpNextPending && nextIsLater && isAhead(next?.air_date, now)) {
    // Keep TMDB's next episode.
  } else if (
    !isUpNextPending &&
    isAhead(nextUnaired?.air_date, now) &&
    !isAhead(upNext?.air_date, now)
  ) {
    patch.next_air_date = nextUnaired?.air_date;
    patch.next_season = nextUnaired?.season_number ?? season;
    patch.next_episode = nextUnaired?.episode_number;
    patch.next_episode_name = nextUnaired?.name || null;
    patch.next_air_stamp = nextUnaired && stampOf(nextUnaired);
  } else if (upNext?.air_date || upNext?.airstamp) {
    patch.next_air_date = upNext.air_date || patch.next_air_date;
    patch.next_season = upNext.season_number ?? patch.next_season;
    patch.next_episode = upNext.episode_number ?? patch.next_episode;
    patch.next_episode_name = upNext.name || patch.next_episode_name;
    patch.next_air_stamp = stampOf(upNext);
  } else if (nextIsLater) {
    const last = details?.last_episode_to_air;
    const lastPosition = positionOf(last);
    const hasAired = lastPosition !== null && placeOf(lastPosition) >= upNextPlace;
    patch.next_air_date = (hasAired && last?.air_date) || null;
    patch.next_season = season;
    patch.next_episode = episode;
    patch.next_episode_name = upNext?.name || patch.up_next_episode_name || null;
  }
  applyLastAiredFromDetails(patch, details, now);
}

type StoredAirings = StoredSchedule &
  Pick<ProgressRow, 'last_aired_season' | 'last_aired_episode' | 'last_aired_at'>;

/** How long TMDB may list a new episode without counting it as the last one aired. */
const COUNT_LAG_MS = 7 * DAY_MS;

/** In New Zealand, the date of an American evening episode begins 40 hours before its hour. */
const EARLY_COUNT_MS = 1.75 * DAY_MS;

const NO_LAST_AIRED = {
  last_aired_season: null,
  last_aired_episode: null,
  last_aired_episode_name: null,
  last_aired_at: null,
} satisfies LibraryPatch;

/**
 * Keeps the stored hour of the last aired episode, and a newer one that TMDB has not counted yet. Clears
 * one that was postponed if the patch names no other.
 */
export function keepLastAired(patch: LibraryPatch, stored: StoredAirings, now = new Date()): void {
  const place = episodePos(patch.last_aired_season, patch.last_aired_episode);
  const storedPlace = episodePos(stored.last_aired_season, stored.last_aired_episode);
  const airedAt = Date.parse(stored.last_aired_at ?? '');
  const age = now.getTime() - airedAt;
  const schedule = { ...stored, ...patch };
  const scheduled = episodePos(schedule.next_season, schedule.next_episode);
  const isDatedAhead =
    scheduled > 0 && scheduled <= storedPlace && isAhead(schedule.next_air_date, now);
  const isPostponed = isDatedAhead || isPlaceStillToAir(schedule, storedPlace, now);
  if (!place && isPostponed) Object.assign(patch, NO_LAST_AIRED);
  if (!place || !(age >= 0)) return;
  if (place === storedPlace) {
    const date = patch.last_aired_at ?? '';
    const isBareDate = date.length === 10 && Math.abs(Date.parse(date) - airedAt) < 2 * DAY_MS;
    if (isBareDate) patch.last_aired_at = stored.last_aired_at;
    return;
  }
  if (storedPlace > place && age < COUNT_LAG_MS && !isPostponed) omitLastAired(patch);
}

/** Whether an airing was postponed without a new date: nothing announces the episode or counts it as aired. */
function isWithdrawn(patch: LibraryPatch, stored: StoredAirings): boolean {
  const lastAired = episodePos(patch.last_aired_season, patch.last_aired_episode);
  const storedLastAired = episodePos(stored.last_aired_season, stored.last_aired_episode);
  const storedPlace = episodePos(stored.next_season, stored.next_episode);
  if (patch.next_air_date || !lastAired || Math.max(lastAired, storedLastAired) >= storedPlace) {
    return false;
  }
  // TMDB may never have dated an episode whose hour is known. TVmaze has, and gives the last one's hour too.
  const isFromTvMaze = (patch.last_aired_at?.length ?? 0) > 10;
  return isFromTvMaze || !knownAirInstant(scheduledEpisode(stored));
}

/**
 * Keeps the stored instant of an airing that the patch knows only by its date or not at all, or that TMDB
 * already counts as aired: the hour that a bare date stands for can be long before the real one.
 */
export function keepAirInstant(patch: LibraryPatch, stored: StoredAirings, now = new Date()): void {
  const storedPlace = episodePos(stored.next_season, stored.next_episode);
  const upNextPlace = episodePos(patch.up_next_season, patch.up_next_episode);
  // TMDB's details date only the episodes around today.
  const isKnownRelease =
    !patch.next_air_date &&
    storedPlace === upNextPlace &&
    isAirDateOnOrBeforeToday(stored.next_air_date, now);
  const msUntilAiring = Date.parse(knownAirInstant(scheduledEpisode(stored)) ?? '') - now.getTime();
  if (!isKnownRelease && episodePos(patch.next_season, patch.next_episode) === storedPlace) {
    const isSameDate = patch.next_air_date && patch.next_air_date === stored.next_air_date;
    if (isSameDate && stored.next_air_stamp && !knownAirInstant(scheduledEpisode(patch))) {
      patch.next_air_stamp = stored.next_air_stamp;
    }
  } else if (
    !isWithdrawn(patch, stored) &&
    (isKnownRelease ||
      // Earlier than that, a schedule that moves on means that the airing has changed.
      (msUntilAiring > 0 &&
        msUntilAiring < EARLY_COUNT_MS &&
        storedPlace >= upNextPlace &&
        !isUpNextStillToAir(patch, now)))
  ) {
    patch.next_season = stored.next_season;
    patch.next_episode = stored.next_episode;
    patch.next_air_date = stored.next_air_date;
    patch.next_air_stamp = stored.next_air_stamp;
    delete patch.next_episode_name;
  }
  dropUnairedLastAired(patch, now);
  keepLastAired(patch, stored, now);
}

/**
 * Keeps what the stored row knows better than a schedule computed from TMDB's details. Only a check asks for exact
 * hours, so a row that has not had one stays due.
 */
export function keepStoredSchedule(
  patch: LibraryPatch,
  stored: StoredAirings & Partial<Pick<ProgressRow, 'next_checked_at'>>,
  now = new Date(),
): void {
  keepAirInstant(patch, stored, now);
  if (stored.next_checked_at === null) patch.next_checked_at = null;
}

/** Leaves the last aired fields out of a patch whose schedule says that episode is still to air. */
export function dropUnairedLastAired(patch: LibraryPatch, now?: Date): void {
  const lastAired = episodePos(patch.last_aired_season, patch.last_aired_episode);
  if (isPlaceStillToAir(patch, lastAired, now)) omitLastAired(patch);
}

function omitLastAired(patch: LibraryPatch): void {
  delete patch.last_aired_season;
  delete patch.last_aired_episode;
  delete patch.last_aired_episode_name;
  delete patch.last_aired_at;
}

/** Writes into the patch which episode aired last; leaves those fields out when no date is known. */
function applyLastAiredFromDetails(patch: LibraryPatch, details: Show, now = new Date()): void {
  const next = details?.next_episode_to_air;
  // TMDB can list an episode as the next one for a day or more after its release.
  const nextPosition = positionOf(next);
  const isNextOut =
    nextPosition !== null &&
    isAirDateOnOrBeforeToday(next?.air_date, now) &&
    !isStillToAir(next, now) &&
    !isPlaceStillToAir(patch, placeOf(nextPosition), now);
  const last = isNextOut ? next : details?.last_episode_to_air;
  const listed = last?.air_date && positionOf(last) ? last : null;
  const listedPlace = listed && episodePos(listed.season_number, listed.episode_number);
  const unlisted = next?.air_date ? airedButUnlisted(details) : null;
  const unlistedPlace = unlisted && placeOf(unlisted);
  const isOvertaken =
    unlistedPlace !== null && (listedPlace === null || unlistedPlace > listedPlace);
  const lastPlace = isOvertaken ? unlistedPlace : listedPlace;

  const { up_next_season: season, up_next_episode: episode, next_air_date: date } = patch;
  const isDated = patch.next_season === season && patch.next_episode === episode;
  const isPending = isStillToAir(scheduledEpisode(patch), now);
  if (season && episode && isDated && !isPending && isAirDateOnOrBeforeToday(date, now)) {
    if (lastPlace === null || episodePos(season, episode) >= lastPlace) {
      patch.last_aired_season = season;
      patch.last_aired_episode = episode;
      patch.last_aired_episode_name = patch.up_next_episode_name || null;
      patch.last_aired_at = date;
      return;
    }
  }
  if (!listed || isOvertaken || isPlaceStillToAir(patch, listedPlace ?? 0, now)) return;
  patch.last_aired_season = listed.season_number;
  patch.last_aired_episode = listed.episode_number;
  patch.last_aired_episode_name = listed.name || null;
  patch.last_aired_at = listed.air_date;
}
