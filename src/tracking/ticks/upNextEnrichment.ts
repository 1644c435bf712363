import type { EpisodeKey } from '@/catalog/episodeKeys';
import { getSeasonEpisodes, getTvShowRecord } from '@/catalog/tmdb';
import { logWarning } from '@/core/log';
import { renumberedKeys } from '@/tracking/countedProgress';
import type { LibraryPatch, LibraryRow } from '@/tracking/libraryRow';
import { writeIfUnchanged } from '@/tracking/progressWrites';

import { loadProgressEpisodes } from './progressEpisodes';
import { progressFromDetails } from './tickRules';

/** The tick is stored already, so this can wait for a slow answer. */
const STAMPS_WAIT_MS = 30_000;

/**
 * Updates up next and schedule of a freshly ticked row from the catalogue and returns what was written.
 * Dropped when the row's progress has changed since: the newer tick runs its own.
 */
export async function enrichUpNextAfterTick(
  row: LibraryRow,
  ticked: EpisodeKey[],
): Promise<LibraryPatch | null> {
  const details = await getTvShowRecord(row.tmdb_id);
  const keys = renumberedKeys({ ...row, watched_episodes: ticked }, details.seasons);
  const loaded = await loadProgressEpisodes(row.tmdb_id, keys, details, STAMPS_WAIT_MS);
  const patch = progressFromDetails(row, keys, details, new Date(), loaded);

  try {
    // Published, as the tick itself is: any screen may show this row.
    return await writeIfUnchanged(row, patch, { isRepair: false });
  } catch (error) {
    logWarning('[progress] up-next enrich failed:', error);
    return null;
  }
}

/** Adds the name of the episode that a rewatch pass has moved on to. */
export async function nameRewatchUpNext(row: LibraryRow): Promise<LibraryPatch | null> {
  if (!row.up_next_season || row.up_next_episode_name) return null;
  const episodes = await getSeasonEpisodes(row.tmdb_id, row.up_next_season);
  const name = episodes.find((episode) => episode.episode_number === row.up_next_episode)?.name;
  return name ? writeIfUnchanged(row, { up_next_episode_name: name }) : null;
}
