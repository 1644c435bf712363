import type { TmdbEpisode, TmdbTitleDetails } from '@/catalog/tmdbRecords';
import {
  episodeProgressKey,
  isKeyInDisplaySeason,
  type ShownSeason,
} from '@/tracking/displaySeasons';
import { type EpisodeKey, episodeKey } from '@/tracking/episodeKeys';
import { getWatchableEpisodeKeys, isEpisodeWatchable } from '@/tracking/progress/watchableEpisodes';
import type { EpisodePosition } from '@/tracking/showFacts';

import type { CataloguePage } from './catalogueState';
import { heldEpisode } from './episodeLists';
import type { EpisodeLists } from './titlePage';

/** What a tap does to a list of ticks, whichever the list holds by the time it is stored. */
export type KeyChange = (keys: EpisodeKey[]) => EpisodeKey[];

/**
 * Ticks or unticks one episode, in TMDB's numbering, given the ticks shown. Null for an episode that has
 * not aired, unless all may be ticked.
 */
export function toggledEpisode(
  page: CataloguePage,
  shown: EpisodeKey[],
  { season, episode }: EpisodePosition,
  takesAll = false,
): KeyChange | null {
  const key = episodeKey(season, episode);
  if (shown.includes(key)) return (keys) => keys.filter((one) => one !== key);
  const { seasonEpisodes, details } = page.get();
  const held = heldEpisode(seasonEpisodes, season, episode);
  if (held && !takesAll && !isEpisodeWatchable(held, details)) return null;
  return (keys) => (keys.includes(key) ? keys : [...keys, key]);
}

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

/** Puts exactly these ticks of a season in place of those that it has. */
export function withSeason(season: ShownSeason, ticked: EpisodeKey[]): KeyChange {
  return (keys) => [...keys.filter((key) => !isKeyInDisplaySeason(key, season)), ...ticked];
}

type SeasonsShown = {
  details: TmdbTitleDetails | null;
  seasonEpisodes: EpisodeLists;
  watchedEpisodes: EpisodeKey[] | null | undefined;
};

/** Whether all of a season's aired episodes are ticked, even if more are to come. */
export function isSeasonCaughtUp(season: ShownSeason, shown: SeasonsShown, now: Date): boolean {
  const aired = getWatchableEpisodeKeys(shown.details, [season], shown.seasonEpisodes, now);
  const ticked = new Set(shown.watchedEpisodes);
  return aired.length > 0 && aired.every((key) => ticked.has(key));
}

/** Ticks these episodes of a season, or clears the season when all of them are ticked. */
export function toggledSeason(
  season: ShownSeason,
  ticked: EpisodeKey[],
  shown: EpisodeKey[],
): KeyChange {
  return withSeason(season, ticked.every((key) => shown.includes(key)) ? [] : ticked);
}

/**
 * The keys of everything that may be ticked up to an episode, given the lists of the seasons up to it.
 * Null when that episode is not there or has not aired.
 */
export function keysUpTo(
  { season: target, episode: last }: EpisodePosition,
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
