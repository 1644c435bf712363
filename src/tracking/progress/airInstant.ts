import { isGuessedFromDate, resolveEpisodeAirstamp } from '@/catalog/airStamps';
import { episodePos } from '@/catalog/episodeKeys';
import type { ProgressRow } from '@/tracking/libraryRow';
import type { EpisodeFacts, ShowFacts } from '@/tracking/showFacts';

// An episode whose known instant lies ahead has not aired, whatever its date and TMDB's counts say.

/** What a row stores of its next airing. */
export type StoredSchedule = Pick<
  ProgressRow,
  'next_season' | 'next_episode' | 'next_air_date' | 'next_air_stamp'
>;

/** An episode's instant; null without a stamp or with one that is only a guess from its date. */
export function knownAirInstant(episode: EpisodeFacts | null | undefined): string | null {
  const stamp = resolveEpisodeAirstamp(episode?.airstamp, null, episode?.air_date);
  return isGuessedFromDate(stamp, episode?.air_date) ? null : stamp;
}

/** Whether an episode's known instant lies ahead. */
export function isStillToAir(episode: EpisodeFacts | null | undefined, now = new Date()): boolean {
  return Date.parse(knownAirInstant(episode) ?? '') > now.getTime();
}

/** The episode that a row's schedule points to. */
export function scheduledEpisode(row: StoredSchedule): EpisodeFacts {
  return {
    season_number: row.next_season,
    episode_number: row.next_episode,
    air_date: row.next_air_date,
    airstamp: row.next_air_stamp,
  };
}

/** Whether the row knows that the episode at this place, or an earlier one, is still to air. */
export function isPlaceStillToAir(row: StoredSchedule, place: number, now?: Date): boolean {
  if (!row.next_air_stamp || !row.next_season || !row.next_episode) return false;
  const scheduled = episodePos(row.next_season, row.next_episode);
  return scheduled <= place && isStillToAir(scheduledEpisode(row), now);
}

export function isUpNextStillToAir(
  row: StoredSchedule & Pick<ProgressRow, 'up_next_season' | 'up_next_episode'>,
  now?: Date,
): boolean {
  return isPlaceStillToAir(row, episodePos(row.up_next_season, row.up_next_episode), now);
}

/** The details with the row's stored instant on TMDB's last or next episode, which have only a date. */
export function withStoredAirInstant<Show extends ShowFacts>(
  details: Show,
  row: StoredSchedule | null | undefined,
): Show {
  const airstamp = row && knownAirInstant(scheduledEpisode(row));
  if (!airstamp) return details;
  const stamped = (episode: EpisodeFacts | null | undefined) =>
    episode?.season_number === row.next_season && episode?.episode_number === row.next_episode
      ? { ...episode, airstamp }
      : episode;
  return {
    ...details,
    last_episode_to_air: stamped(details.last_episode_to_air),
    next_episode_to_air: stamped(details.next_episode_to_air),
  };
}
