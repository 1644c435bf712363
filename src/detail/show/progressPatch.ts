import { statusByCount } from '@/detail/seasonTicks';
import type { WatchChanges } from '@/detail/watchRecords';
import { countWatched, type EpisodeKey } from '@/tracking/episodeKeys';
import type { LibraryPatch, LibraryRow } from '@/tracking/libraryRow';
import { loadProgressEpisodes } from '@/tracking/ticks/progressEpisodes';
import { progressFromDetails } from '@/tracking/ticks/tickRules';
import { resolveLastProgressAt } from '@/tracking/watchLog/watchDates';

import type { TitlePageStore } from './titleState';

/** A new list of watched episodes, or the watched film, with all that follows from it. */
export async function progressPatch(
  page: TitlePageStore,
  stored: LibraryRow | null,
  keys: EpisodeKey[],
  { choice, added, alreadyStored }: WatchChanges,
): Promise<LibraryPatch> {
  const { mediaType, tmdbId, details, record, row } = page.get();
  const total_episodes = stored?.total_episodes ?? record.total_episodes ?? 0;
  const patch: LibraryPatch = {
    watched_episodes: keys,
    last_progress_at: resolveLastProgressAt(choice.mode, {
      ...choice,
      entries: [...added, ...alreadyStored],
    }),
  };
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
  };
}
