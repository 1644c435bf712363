import { getSeasonEpisodes, getTvShowDetails, type TmdbEpisode } from '@/catalog/tmdb';
import { enrichEpisodesWithAirStamps } from '@/catalog/tvmaze';
import { bumpEpoch } from '@/core/epochs';
import { errorMessage } from '@/core/errorMessage';

import { applyAirSchedule, findNextUnairedAfterUpNext } from './airSchedule';
import type { EpisodeKey } from './episodeKeys';
import type { LibraryPatch, LibraryRow } from './libraryRow';
import { writeIfUnchanged } from './progressWrites';
import { countEpisodes, type EpisodeFacts, regularSeasons } from './showFacts';
import { computeAiredStats, computeUpNextRemaining, statusAfterTvProgress } from './statusRules';
import { asRecord } from './tickRules';
import { resolveUpNextEpisode } from './upNext';

type TickedRow = Pick<LibraryRow, 'id' | 'tmdb_id' | 'total_episodes' | 'revision'>;

async function withStamp(tmdbId: number, episode: TmdbEpisode): Promise<TmdbEpisode> {
  const [stamped] = await enrichEpisodesWithAirStamps(tmdbId, [episode]);
  return stamped ?? episode;
}

/**
 * Brings up next and schedule of a freshly ticked row up to date with the catalogue. It is dropped when
 * the row's progress has moved on since, as the newer tick brings its own.
 */
export async function enrichUpNextAfterTick(row: TickedRow, keys: EpisodeKey[]): Promise<void> {
  const details = await getTvShowDetails(row.tmdb_id);
  const seasons = regularSeasons(details.seasons);
  const total = countEpisodes(seasons) || row.total_episodes;
  const upNext = resolveUpNextEpisode(seasons, keys, details);
  const { airedTotal, behindCount } = computeAiredStats(details, seasons, keys);
  const patch: LibraryPatch = {
    status: statusAfterTvProgress({
      nextCount: keys.length,
      realTotal: total,
      airedTotal,
      hasNextEp: upNext !== null,
    }),
    watched_count: keys.length,
    total_episodes: total,
    up_next_season: upNext?.season ?? null,
    up_next_episode: upNext?.episode ?? null,
    up_next_episode_name: upNext?.name ?? null,
    up_next_remaining: upNext && computeUpNextRemaining(airedTotal, keys.length, total),
  };
  if (airedTotal !== null) patch.aired_episodes = airedTotal;
  if (behindCount !== null) patch.behind_count = behindCount;

  let record: EpisodeFacts | null = null;
  let nextUnaired: EpisodeFacts | null = null;
  if (upNext) {
    if (upNext.name || upNext.air_date) record = asRecord(upNext);
    try {
      const episodes = await getSeasonEpisodes(row.tmdb_id, upNext.season);
      const episode = episodes.find(({ episode_number }) => episode_number === upNext.episode);
      if (episode) {
        patch.up_next_episode_name ||= episode.name || null;
        record = await withStamp(row.tmdb_id, episode);
      }
      const later = findNextUnairedAfterUpNext(episodes, upNext.season, upNext.episode);
      nextUnaired = later && (await withStamp(row.tmdb_id, later));
    } catch {
      // The schedule goes by what the details say.
    }
  }
  applyAirSchedule(patch, details, record, nextUnaired);

  try {
    if (await writeIfUnchanged(row, patch)) bumpEpoch('watchlist');
  } catch (error) {
    console.warn('[progress] up-next enrich failed:', errorMessage(error));
  }
}
