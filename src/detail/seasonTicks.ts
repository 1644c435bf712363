import type { TmdbEpisode, TmdbTitleDetails } from '@/catalog/tmdbRecords';
import {
  episodeProgressKey,
  isKeyInDisplaySeason,
  type ShownSeason,
} from '@/tracking/displaySeasons';
import type { EpisodeKey } from '@/tracking/episodeKeys';
import { isEpisodeWatchable } from '@/tracking/watchableEpisodes';

/** The keys of a season's episodes that may be ticked: those that have aired, or all. */
export function tickableKeys(
  season: ShownSeason,
  episodes: TmdbEpisode[],
  details: TmdbTitleDetails | null,
  takesAll = false,
): EpisodeKey[] {
  const keySeason = season.key_season ?? season.season_number;
  return episodes
    .filter((episode) => takesAll || isEpisodeWatchable(episode, details))
    .flatMap((episode) => episodeProgressKey(episode, keySeason) ?? []);
}

export function withoutSeason(keys: EpisodeKey[], season: ShownSeason): EpisodeKey[] {
  return keys.filter((key) => !isKeyInDisplaySeason(key, season));
}

/** Puts exactly these ticks of a season in place of those that it has. */
export function withSeason(keys: EpisodeKey[], season: ShownSeason, ticked: EpisodeKey[]) {
  return [...withoutSeason(keys, season), ...ticked];
}

type Jump = { season: number; episode: number };

/**
 * The keys of everything that may be ticked up to an episode, given the lists of the seasons up to it.
 * Null when that episode is not there or has not aired.
 */
export function keysUpTo(
  { season: target, episode: last }: Jump,
  lists: { season: ShownSeason; episodes: TmdbEpisode[] }[],
  details: TmdbTitleDetails | null,
): EpisodeKey[] | null {
  const chosen = lists
    .find(({ season }) => season.season_number === target)
    ?.episodes.find((episode) => episode.episode_number === last);
  if (!chosen || !isEpisodeWatchable(chosen, details)) return null;
  return lists.flatMap(({ season, episodes }) => {
    const end = episodes.findIndex((episode) => episode.episode_number > last);
    const isCut = season.season_number === target && end >= 0;
    return tickableKeys(season, isCut ? episodes.slice(0, end) : episodes, details);
  });
}
