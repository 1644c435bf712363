import type { MediaType } from '@/core/database';
import { syncLibraryWatchToGroups, type WatchedGroupItem } from '@/together/libraryBridge';
import { type EpisodeKey, parseEpisodeKey } from '@/tracking/episodeKeys';
import type { LibraryRow } from '@/tracking/libraryRow';
import type { WatchDateChoice } from '@/tracking/watchLog/watchDates';
import { logEpisodesWatched, unlogEpisode, type WatchedEntry } from '@/tracking/watchLog/watchLog';

import type { CataloguePage } from './catalogueState';
import { fetchListsOf, findEpisode } from './episodeLists';

/** What one list of ticks has over another. */
export function without(keys: EpisodeKey[], others: EpisodeKey[]): EpisodeKey[] {
  const taken = new Set(others);
  return keys.filter((key) => !taken.has(key));
}

/** The watches to log for new ticks; the tick of a film has no episode. */
export async function watchedEntries(
  page: CataloguePage,
  keys: EpisodeKey[],
  filmDate?: string | null,
): Promise<WatchedEntry[]> {
  await fetchListsOf(page, keys);
  return Promise.all(
    keys.map(async (key) => {
      const position = parseEpisodeKey(key);
      if (!position) {
        const date = page.get().details?.release_date || filmDate || null;
        return { season: null, episode: null, name: null, release_date: date, air_date: date };
      }
      const episode = await findEpisode(page, position.season, position.episode);
      return { ...position, name: episode?.name || null, air_date: episode?.air_date || null };
    }),
  );
}

export type Ticks = {
  entries: WatchedEntry[];
  removed: EpisodeKey[];
  choice: WatchDateChoice;
};

/** Brings the watch log in line with stored ticks: new watches first, then one removal at a time. */
export async function recordWatches(row: LibraryRow, { entries, removed, choice }: Ticks) {
  await logEpisodesWatched(row, entries, choice).catch(() => {});
  for (const key of removed) {
    const { season, episode } = parseEpisodeKey(key) ?? { season: null, episode: null };
    const isRewatch = choice.isRewatch ?? false;
    await unlogEpisode(row.id, season, episode, row, { isRewatch }).catch(() => {});
  }
}

/**
 * Tells the member's groups how far they are; `reached` is the episode that stands for it. Resolves with
 * what the groups have of the title.
 */
export async function tellGroups(
  { tmdbId, mediaType }: { tmdbId: number; mediaType: MediaType },
  fullyWatched: boolean,
  reached?: EpisodeKey,
): Promise<WatchedGroupItem[]> {
  const position = parseEpisodeKey(reached);
  return syncLibraryWatchToGroups({
    tmdbId,
    mediaType,
    seasonNumber: position?.season ?? null,
    episodeNumber: position?.episode ?? null,
    fullyWatched,
  }).catch(() => []);
}
