import { getSeasonEpisodes, getTvShowRecord } from '@/catalog/tmdb';
import type { TmdbEpisode } from '@/catalog/tmdbRecords';
import { enrichEpisodesWithAirStamps } from '@/catalog/tvmaze';
import { logWarning } from '@/core/log';
import { countWatched, type EpisodeKey } from '@/tracking/episodeKeys';
import type { LibraryPatch, LibraryRow } from '@/tracking/libraryRow';
import type { StoredSchedule } from '@/tracking/progress/airInstant';
import {
  applyAirSchedule,
  findNextUnairedAfterUpNext,
  keepAirInstant,
} from '@/tracking/progress/airSchedule';
import { writeIfUnchanged } from '@/tracking/progressWrites';
import type { EpisodeFacts } from '@/tracking/showFacts';

import { asRecord, figuresFromDetails, progressColumns } from './tickRules';

type TickedRow = Pick<LibraryRow, 'id' | 'tmdb_id' | 'total_episodes' | 'revision'> &
  StoredSchedule;

async function withStamp(tmdbId: number, episode: TmdbEpisode): Promise<TmdbEpisode> {
  const [stamped] = await enrichEpisodesWithAirStamps(tmdbId, [episode]);
  return stamped ?? episode;
}

/**
 * Updates up next and schedule of a freshly ticked row from the catalogue and returns what was written.
 * Dropped when the row's progress has changed since: the newer tick runs its own.
 */
export async function enrichUpNextAfterTick(
  row: TickedRow,
  keys: EpisodeKey[],
): Promise<LibraryPatch | null> {
  const details = await getTvShowRecord(row.tmdb_id);
  const figures = figuresFromDetails(row, keys, details);
  const upNext = figures.next;
  const patch: LibraryPatch = progressColumns(countWatched(keys), figures);
  if (!upNext) patch.up_next_remaining = null;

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
      // The schedule falls back on the details.
    }
  }
  applyAirSchedule(patch, details, record, nextUnaired);
  keepAirInstant(patch, row);

  try {
    return await writeIfUnchanged(row, patch);
  } catch (error) {
    logWarning('[progress] up-next enrich failed:', error);
    return null;
  }
}

/** Adds the name of the episode that a rewatch pass has moved on to. */
export async function nameRewatchUpNext(row: LibraryRow): Promise<LibraryPatch | null> {
  if (!row.up_next_season) return null;
  const episodes = await getSeasonEpisodes(row.tmdb_id, row.up_next_season);
  const name = episodes.find((episode) => episode.episode_number === row.up_next_episode)?.name;
  return name ? writeIfUnchanged(row, { up_next_episode_name: name }) : null;
}
