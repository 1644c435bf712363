import type { EpisodeKey } from '@/catalog/episodeKeys';
import {
  type DisplayEpisode,
  displaySeasonEpisodeKey,
  episodeProgressKey,
} from '@/tracking/displaySeasons';
import { isEpisodeWatchable } from '@/tracking/progress/watchableEpisodes';
import type { SeasonFacts, ShowFacts } from '@/tracking/showFacts';

/** A season in the jump sheet. Episodes are chosen by TMDB's number, which their keys have too. */
export type JumpSeason = {
  season: SeasonFacts;
  /** None while they aren't loaded. */
  episodes: DisplayEpisode[] | undefined;
  watched: ReadonlySet<EpisodeKey>;
  details: ShowFacts | null;
};

/** The number under which an episode is shown. */
export function shownNumber(episode: DisplayEpisode): number {
  return episode.display_episode_number ?? episode.episode_number;
}

export function airedEpisodes({ episodes = [], details }: JumpSeason): DisplayEpisode[] {
  return episodes.filter((episode) => isEpisodeWatchable(episode, details));
}

export function isWatched({ season, watched }: JumpSeason, episode: DisplayEpisode): boolean {
  return watched.has(episodeProgressKey(episode, season.season_number) ?? '');
}

/** Whether everything of a season that has aired is watched. */
export function isSeasonComplete(jump: JumpSeason): boolean {
  if (jump.episodes?.length) {
    const aired = airedEpisodes(jump);
    return aired.length > 0 && aired.every((episode) => isWatched(jump, episode));
  }
  const count = jump.season.episode_count ?? 0;
  for (let position = 1; position <= count; position += 1) {
    if (!jump.watched.has(displaySeasonEpisodeKey(jump.season, position))) return false;
  }
  return count > 0;
}

/** The highest watched position of a season as shown, 0 when there is none. */
function lastWatchedInSeason({ season, watched }: JumpSeason, count: number): number {
  for (let position = count; position > 0; position -= 1) {
    if (watched.has(displaySeasonEpisodeKey(season, position))) return position;
  }
  return 0;
}

/** The episode last watched; the fallback when nothing is, or when it isn't listed. */
function lastWatchedOr(jump: JumpSeason, count: number, fallback: number): number {
  const position = lastWatchedInSeason(jump, jump.season.episode_count ?? count);
  const found = jump.episodes?.find((episode) => shownNumber(episode) === position);
  return found?.episode_number ?? fallback;
}

/** The episode chosen when a season's tab is tapped. */
export function episodeOnSeasonTap(jump: JumpSeason): number {
  if (!jump.episodes?.length) {
    return lastWatchedInSeason(jump, jump.season.episode_count || 1) || 1;
  }
  const aired = airedEpisodes(jump);
  const [first] = aired;
  const last = aired.at(-1);
  if (!first || !last) return 1;
  if (isSeasonComplete(jump)) return last.episode_number;
  return lastWatchedOr(jump, aired.length, first.episode_number);
}

/** The chosen episode, or its replacement when it can't be chosen in this season. */
export function keptEpisode(jump: JumpSeason, chosen: number): number {
  const aired = airedEpisodes(jump);
  const last = aired.at(-1)?.episode_number;
  if (last === undefined) return chosen;
  if (isSeasonComplete(jump)) return last;
  if (aired.some((episode) => episode.episode_number === chosen)) return chosen;
  return lastWatchedOr(jump, last, last);
}
