import { resolveEpisodeAirstamp } from '@/catalog/airStamps';
import {
  countWatched,
  type EpisodeKey,
  episodeKey,
  episodePos,
  type EpisodePosition,
  parseEpisodeKey,
  placeOf,
} from '@/catalog/episodeKeys';
import { localDatePlusDays } from '@/core/values/calendarDay';
import { displaySeasonEpisodeKey } from '@/tracking/displaySeasons';
import {
  countEpisodes,
  type EpisodeFacts,
  isEndedShow,
  positionOf,
  regularSeasons,
  type SeasonFacts,
  type ShowFacts,
} from '@/tracking/showFacts';

import { isStillToAir } from './airInstant';

type Show = ShowFacts | null | undefined;

/** Loaded episode lists by season number. */
type EpisodesBySeason = Record<number, EpisodeFacts[] | null | undefined>;

/** Episodes dated up to this day may be ticked: one day of slack for time zones. */
function tickableThroughDate(now?: Date): string {
  return localDatePlusDays(1, now);
}

/**
 * Returns a test of whether an episode waits for TMDB's last or next one, whose instant lies ahead. Those up to the
 * last one have aired even if one before them was put off.
 */
function waitingTest(details: Show, now: Date): (place: number) => boolean {
  const last = details?.last_episode_to_air;
  const pending = [last, details?.next_episode_to_air].find((episode) =>
    isStillToAir(episode, now),
  );
  const position = positionOf(pending);
  if (!position) return () => false;
  const first = placeOf(position);
  const lastAired = positionOf(pending === last ? null : last);
  return (place) => place === first || place > Math.max(first, lastAired ? placeOf(lastAired) : 0);
}

/** Whether an episode may be ticked yet. */
export function isEpisodeWatchable(
  episode: EpisodeFacts,
  details: Show,
  now = new Date(),
): boolean {
  if (isEndedShow(details)) return true;
  const airsAt = Date.parse(resolveEpisodeAirstamp(episode.airstamp, null, episode.air_date) ?? '');
  if (!Number.isNaN(airsAt)) return airsAt <= now.getTime();
  const { season_number: season, episode_number: number } = episode;
  const place = episodePos(season, number);
  if (waitingTest(details, now)(place)) return false;
  if (episode.air_date) return episode.air_date <= tickableThroughDate(now);

  if (season == null || number == null) return false;
  const nextRecord = details?.next_episode_to_air;
  const next = positionOf(nextRecord);
  if (next && nextRecord?.air_date && placeOf(next) === place) {
    return nextRecord.air_date <= tickableThroughDate(now);
  }
  const last = positionOf(details?.last_episode_to_air);
  return last !== null && place <= placeOf(last);
}

/** Returns a test of whether the episode at a place has aired, judged by TMDB's last and next episode. */
function airedTest(details: Show, now: Date): (place: number) => boolean {
  if (isEndedShow(details)) return () => true;
  const last = positionOf(details?.last_episode_to_air);
  const next = positionOf(details?.next_episode_to_air);
  const nextDate = details?.next_episode_to_air?.air_date;
  const nextIsDue = Boolean(next && nextDate && nextDate <= tickableThroughDate(now));
  const isWaiting = waitingTest(details, now);
  return (place) => {
    if (isWaiting(place)) return false;
    if (next && nextIsDue && place === placeOf(next)) return true;
    return last ? place <= placeOf(last) : next !== null && place < placeOf(next);
  };
}

/** The keys of all episodes that may be ticked, in order. */
export function getWatchableEpisodeKeys(
  details: Show,
  seasons: SeasonFacts[],
  episodesBySeason: EpisodesBySeason = {},
  now = new Date(),
): EpisodeKey[] {
  const hasAired = airedTest(details, now);
  return regularSeasons(seasons).flatMap((season) => {
    const loaded = episodesBySeason[season.season_number];
    if (loaded?.length) {
      // By the episode's own season: one of several parts of a season is shown under another number.
      return loaded
        .filter((episode) => isEpisodeWatchable(episode, details, now))
        .map((episode) =>
          episodeKey(
            episode.season_number ?? season.key_season ?? season.season_number,
            Number(episode.episode_number),
          ),
        );
    }
    const keys: EpisodeKey[] = [];
    for (let number = 1; number <= (season.episode_count ?? 0); number += 1) {
      const key = displaySeasonEpisodeKey(season, number);
      const position = parseEpisodeKey(key);
      if (position && hasAired(placeOf(position))) keys.push(key);
    }
    return keys;
  });
}

/** No screen calls this. @public */
export function getLastWatchableEpisode(
  details: Show,
  seasons: SeasonFacts[],
  episodesBySeason?: EpisodesBySeason,
  now?: Date,
): EpisodePosition | null {
  return parseEpisodeKey(getWatchableEpisodeKeys(details, seasons, episodesBySeason, now).at(-1));
}

/** Whether every listed episode may be ticked. */
export function isShowFullyAired(
  details: Show,
  seasons?: SeasonFacts[] | null,
  episodesBySeason?: EpisodesBySeason,
  now?: Date,
): boolean {
  if (!details || isEndedShow(details)) return true;
  const regular = regularSeasons(seasons ?? details.seasons);
  const total = countEpisodes(regular);
  return countWatched(getWatchableEpisodeKeys(details, regular, episodesBySeason, now)) >= total;
}

/** Whether no episode of a season may be ticked yet. */
export function isSeasonFullyUpcoming(
  season: SeasonFacts | null | undefined,
  details: Show,
  episodes?: EpisodeFacts[] | null,
  now = new Date(),
): boolean {
  if (!season || isEndedShow(details)) return false;
  if (episodes?.length) {
    return !episodes.some((episode) => isEpisodeWatchable(episode, details, now));
  }
  if (season.air_date) return season.air_date > tickableThroughDate(now);
  return !((season.episode_count ?? 0) > 0);
}

/** Placeholder episodes for a season that TMDB counts but does not list. */
export function buildSyntheticSeasonEpisodes(
  season: number | string | null | undefined,
  count: number | string | null | undefined,
) {
  if (season == null || !(Number(count) > 0)) return [];
  return Array.from({ length: Number(count) }, (_, index) => ({
    episode_number: index + 1,
    season_number: Number(season),
    name: `Episode ${index + 1}`,
    air_date: null,
  }));
}
