import { countWatched, type EpisodeKey } from '@/catalog/episodeKeys';
import type { LibraryPatch, LibraryRow } from '@/tracking/libraryRow';
import { loadProgressEpisodes } from '@/tracking/ticks/progressEpisodes';
import { lastWatchedColumns, progressFromDetails } from '@/tracking/ticks/tickRules';

import type { RowPage } from './changeQueue';
import { statusByCount } from './seasonTicks';

/** A new list of watched episodes, or the watched film, with all that follows from it. */
export async function progressPatch(
  page: RowPage,
  stored: LibraryRow | null,
  keys: EpisodeKey[],
): Promise<LibraryPatch> {
  const { mediaType, tmdbId, details, row } = page.get();
  const total_episodes = (stored ?? row.stored).total_episodes ?? 0;
  const patch = { watched_episodes: keys };
  if (mediaType === 'tv' && details) {
    const loaded = await loadProgressEpisodes(tmdbId, keys, details);
    const before = { ...stored, total_episodes };
    return { ...patch, ...progressFromDetails(before, keys, details, new Date(), loaded) };
  }
  const watched_count = countWatched(keys);
  const { status } = stored ?? row;
  return {
    ...patch,
    watched_count,
    total_episodes,
    status: statusByCount(mediaType, watched_count, total_episodes, status),
    ...lastWatchedColumns(stored ?? {}, keys),
  };
}
