import {
  countWatched,
  type EpisodeKey,
  type EpisodePosition,
  watchedKeyIncludes,
} from '@/catalog/episodeKeys';
import { getSeasonEpisodes } from '@/catalog/tmdb';
import type { LibraryPatch } from '@/tracking/libraryRow';
import {
  countEpisodes,
  type EpisodeFacts,
  positionOf,
  type SeasonFacts,
  type ShowFacts,
} from '@/tracking/showFacts';
import { findNextUnwatched } from '@/tracking/upNext';

import { applyAirSchedule, findNextUnairedAfterUpNext } from './airSchedule';
import { computeAiredStats, computeUpNextRemaining, showReleasedUpNext } from './statusRules';

type Found = { upNext: EpisodePosition; record: EpisodeFacts | null };

function findUpNext(
  details: ShowFacts | null | undefined,
  seasons: SeasonFacts[],
  keys: EpisodeKey[],
): Found | null {
  const unwatched = findNextUnwatched(seasons, keys);
  if (unwatched) return { upNext: unwatched, record: null };
  const last = details?.last_episode_to_air;
  const lastPosition = positionOf(last);
  if (
    last &&
    lastPosition &&
    !watchedKeyIncludes(keys, lastPosition.season, lastPosition.episode)
  ) {
    return { upNext: lastPosition, record: last };
  }
  const next = details?.next_episode_to_air;
  const nextPosition = positionOf(next);
  if (next && nextPosition) return { upNext: nextPosition, record: next };
  return keys.length ? null : { upNext: { season: 1, episode: 1 }, record: null };
}

/**
 * Adds the up next, the counts and the air schedule to the patch of a series that is started or resumed,
 * and resolves with that patch. Never throws: values that the catalogue lacks are left out. When episodes were
 * ticked or unticked, use `progressFromDetails`, which sets the status and the last watched episode too.
 */
export async function attachUpNextFromProgress<Patch extends LibraryPatch>(
  patch: Patch,
  tmdbId: number,
  details: ShowFacts | null | undefined,
  seasons: SeasonFacts[] | null | undefined,
  keys: EpisodeKey[] | null | undefined,
): Promise<Patch> {
  const listed = seasons ?? [];
  const watched = keys ?? [];
  const count = countWatched(watched);
  const found = findUpNext(details, listed, watched);
  if (!found) return patch;
  const { upNext } = found;
  patch.up_next_season = upNext.season;
  patch.up_next_episode = upNext.episode;

  const stats = details && computeAiredStats(details, listed, watched);
  if (stats?.airedTotal != null) patch.aired_episodes = stats.airedTotal;
  if (stats?.behindCount != null) patch.behind_count = stats.behindCount;
  showReleasedUpNext(patch, details, upNext, count);
  patch.up_next_remaining = computeUpNextRemaining(
    patch.aired_episodes,
    count,
    countEpisodes(listed),
  );

  let { record } = found;
  let nextUnaired: EpisodeFacts | null = null;
  if (!record) {
    try {
      const episodes = await getSeasonEpisodes(tmdbId, upNext.season);
      record = episodes.find((episode) => episode.episode_number === upNext.episode) ?? null;
      nextUnaired = findNextUnairedAfterUpNext(episodes, upNext.season, upNext.episode);
    } catch {
      // The up next stays without a name.
    }
  }
  patch.up_next_episode_name = record?.name || null;
  if (details || record) applyAirSchedule(patch, details, record, nextUnaired);
  return patch;
}
