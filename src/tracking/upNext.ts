import {
  type EpisodeKey,
  episodePos,
  type EpisodePosition,
  parseEpisodeKey,
  placeOf,
  watchedKeyIncludes,
} from '@/catalog/episodeKeys';

import { displaySeasonEpisodeKey, displaySeasonKeyRange } from './displaySeasons';
import {
  airedButUnlisted,
  type EpisodeFacts,
  positionOf,
  regularSeasons,
  type SeasonFacts,
  type ShowFacts,
} from './showFacts';

/** The episode to watch next; name and date are null when only its numbers are known. */
export type UpNextEpisode = EpisodePosition & { name: string | null; air_date: string | null };

/** An episode by its stored numbers and by those under which it is shown. */
export type DisplayEpisodeRef = EpisodePosition & {
  display_season: number;
  display_episode: number;
};

type Keys = EpisodeKey[] | null | undefined;

function findEpisode(
  seasons: SeasonFacts[],
  matches: (key: EpisodeKey) => boolean,
  fromTheEnd = false,
): DisplayEpisodeRef | null {
  const order = fromTheEnd ? -1 : 1;
  const walk = [...seasons].sort((one, other) => order * (one.season_number - other.season_number));
  for (const season of walk) {
    const count = season.episode_count ?? 0;
    for (let step = 1; step <= count; step += 1) {
      const episode = fromTheEnd ? count + 1 - step : step;
      const key = displaySeasonEpisodeKey(season, episode);
      const position = matches(key) && parseEpisodeKey(key);
      if (position) {
        return { ...position, display_season: season.season_number, display_episode: episode };
      }
    }
  }
  return null;
}

/** The first episode in order without a stored key. */
export function findNextUnwatched(seasons: SeasonFacts[], keys: Keys): DisplayEpisodeRef | null {
  const watched = new Set(keys);
  return findEpisode(seasons, (key) => !watched.has(key));
}

/** The last episode in order that has a stored key. */
export function findLastWatched(seasons: SeasonFacts[], keys: Keys): DisplayEpisodeRef | null {
  const watched = new Set(keys);
  return findEpisode(seasons, (key) => watched.has(key), true);
}

/** The first listed episode at or after a position that is not among the keys. */
export function firstEpisodeFrom(
  seasons: SeasonFacts[] | null | undefined,
  from: EpisodePosition,
  keys: Keys,
): EpisodePosition | null {
  const found = findEpisode(regularSeasons(seasons), (key) => {
    const { season, episode } = parseEpisodeKey(key) ?? {};
    const isReached = episodePos(season, episode) >= placeOf(from);
    return isReached && !watchedKeyIncludes(keys, season, episode);
  });
  return found && { season: found.season, episode: found.episode };
}

function fromRecord(record: EpisodeFacts | null | undefined): UpNextEpisode | null {
  const position = positionOf(record);
  return (
    position && { ...position, name: record?.name || null, air_date: record?.air_date || null }
  );
}

/**
 * The episode to watch next: the earliest unwatched one among TMDB's last aired episode, one that aired
 * unlisted and the first gap in the seasons; else the next episode to air.
 */
export function resolveUpNextEpisode(
  seasons: SeasonFacts[],
  keys: Keys,
  details: ShowFacts | null | undefined,
): UpNextEpisode | null {
  const isUnwatched = (episode: EpisodePosition | null) =>
    episode !== null && !watchedKeyIncludes(keys, episode.season, episode.episode);
  const unnamed = (episode: EpisodePosition | null): UpNextEpisode | null =>
    episode && { season: episode.season, episode: episode.episode, name: null, air_date: null };

  const known = [fromRecord(details?.last_episode_to_air), unnamed(airedButUnlisted(details))];
  const candidates = [...known.filter(isUnwatched), unnamed(findNextUnwatched(seasons, keys))];
  let earliest: UpNextEpisode | null = null;
  for (const candidate of candidates) {
    if (!candidate) continue;
    const isEarlier = !earliest || placeOf(candidate) < placeOf(earliest);
    if (isEarlier) earliest = candidate;
  }
  if (earliest) return earliest;
  const next = fromRecord(details?.next_episode_to_air);
  return isUnwatched(next) ? next : null;
}

export type SeasonProgress = {
  total: number;
  watched: number;
  status: 'completed' | 'watching' | 'not_started';
  /** The first episode without a tick, as shown, while the season is in progress. */
  nextEpisode: number | null;
};

export function getSeasonProgress(season: SeasonFacts, keys: Keys): SeasonProgress {
  const stored = new Set(keys);
  const ticked = displaySeasonKeyRange(season).map((key) => stored.has(key));
  const total = ticked.length;
  const watched = ticked.filter(Boolean).length;
  if (total > 0 && watched === total) {
    return { total, watched, status: 'completed', nextEpisode: null };
  }
  if (watched === 0) return { total, watched, status: 'not_started', nextEpisode: null };
  return { total, watched, status: 'watching', nextEpisode: ticked.indexOf(false) + 1 };
}
