import { type EpisodeKey, furthestWatched } from '@/catalog/episodeKeys';
import { getSeasonEpisodes } from '@/catalog/tmdb';
import type { TmdbEpisode } from '@/catalog/tmdbRecords';
import { enrichEpisodesWithAirStamps } from '@/catalog/tvmaze';
import { withTimeout } from '@/core/async/timeout';
import { regularSeasons, type ShowFacts } from '@/tracking/showFacts';
import { resolveUpNextEpisode } from '@/tracking/upNext';

/** How long a tick may wait for episodes, and then for their exact air times, before it is stored. */
const TICK_WAIT_MS = 2000;

/** The episodes with their exact air times, or as they are when those can't be read in time. */
export function withAirStamps(
  tmdbId: number,
  episodes: TmdbEpisode[],
  maxWaitMs = TICK_WAIT_MS,
): Promise<TmdbEpisode[]> {
  const stamp = () => enrichEpisodesWithAirStamps(tmdbId, episodes);
  return withTimeout(maxWaitMs, stamp).catch(() => episodes);
}

/**
 * The seasons of the up next and of the furthest watched episode, for `progressFromDetails`. One that can't
 * be read in time is left out.
 */
export async function loadProgressEpisodes(
  tmdbId: number,
  keys: EpisodeKey[],
  details: ShowFacts,
  maxWaitMs = TICK_WAIT_MS,
): Promise<TmdbEpisode[]> {
  const next = resolveUpNextEpisode(regularSeasons(details.seasons), keys, details);
  const seasons = new Set(
    [next, furthestWatched(keys)].flatMap((position) => position?.season ?? []),
  );
  const lists = await Promise.all(
    [...seasons].map((season) =>
      withTimeout(maxWaitMs, () => getSeasonEpisodes(tmdbId, season)).catch(() => []),
    ),
  );
  return withAirStamps(tmdbId, lists.flat(), maxWaitMs);
}
