import type { EpisodePosition } from '@/catalog/episodeKeys';

/** The episode fields that the progress rules use; TMDB's records have them all. */
export type EpisodeFacts = {
  season_number?: number | null;
  episode_number?: number | null;
  name?: string | null;
  air_date?: string | null;
  airstamp?: string | null;
};

/** The season fields that they use. The keys of a split season need not start at episode 1. */
export type SeasonFacts = {
  season_number: number;
  episode_count?: number | null;
  air_date?: string | null;
  key_season?: number;
  key_episode_start?: number;
};

/** The series fields that they use. */
export type ShowFacts = {
  status?: string | null;
  seasons?: SeasonFacts[] | null;
  last_episode_to_air?: EpisodeFacts | null;
  next_episode_to_air?: EpisodeFacts | null;
  lacks_air_overrides?: boolean;
};

/** TMDB states of a series after which no episode will air. */
const ENDED_STATUSES = ['Ended', 'Canceled'];

export function isEndedShow(show: ShowFacts | null | undefined): boolean {
  return ENDED_STATUSES.includes(show?.status ?? '');
}

/** The position of an episode record in the show; null for a special or when a number is missing. */
export function positionOf(episode: EpisodeFacts | null | undefined): EpisodePosition | null {
  const { season_number: season, episode_number: number } = episode ?? {};
  return !season || number == null ? null : { season, episode: number };
}

/** The seasons that count for progress: all but the specials, in order. */
export function regularSeasons<Season extends SeasonFacts>(
  seasons: Season[] | null | undefined,
): Season[] {
  return (seasons ?? [])
    .filter((season) => season.season_number > 0)
    .sort((one, other) => one.season_number - other.season_number);
}

export function countEpisodes(seasons: SeasonFacts[]): number {
  return seasons.reduce((sum, season) => sum + (season.episode_count ?? 0), 0);
}

/**
 * The episode right before the next one, when TMDB's last aired episode lags behind it: it must have
 * aired although TMDB does not say so yet.
 */
export function airedButUnlisted(show: ShowFacts | null | undefined): EpisodePosition | null {
  const next = positionOf(show?.next_episode_to_air);
  const last = show?.last_episode_to_air;
  if (!next || next.episode <= 1) return null;
  const lags =
    !last?.season_number ||
    (next.season === last.season_number && next.episode > (last.episode_number ?? 0) + 1);
  return lags ? { season: next.season, episode: next.episode - 1 } : null;
}
