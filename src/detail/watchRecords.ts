import { type EpisodeKey, parseEpisodeKey } from '@/catalog/episodeKeys';
import type { KeyChange } from '@/tracking/keyChange';
import type { LibraryPatch, LibraryRow } from '@/tracking/libraryRow';
import {
  keepLastProgressAt,
  resolveLastProgressAt,
  type WatchDateChoice,
} from '@/tracking/watchLog/watchDates';
import { watchLogChanges, type WatchedEntry } from '@/tracking/watchLog/watchLog';

import { ensureCatalogue } from './catalogueState';
import type { RowPage } from './changeQueue';
import { fetchListsOf, findEpisode } from './episodeLists';

/** The watches to log for new ticks; the tick of a film has no episode. */
async function watchedEntries(page: RowPage, keys: EpisodeKey[]): Promise<WatchedEntry[]> {
  await fetchListsOf(page, keys);
  return Promise.all(
    keys.map(async (key) => {
      const position = parseEpisodeKey(key);
      if (!position) {
        const { details, releaseDate } = page.get();
        const date = details?.release_date || releaseDate;
        const dates = { release_date: date, air_date: date };
        // The library row may learn its length only later, and not at all once the film is removed.
        return { season: null, episode: null, name: null, runtime: details?.runtime, ...dates };
      }
      const episode = await findEpisode(page, position.season, position.episode);
      const { name = null, air_date = null, runtime } = episode ?? {};
      return { ...position, name, air_date, runtime };
    }),
  );
}

/** What a change of the stored ticks writes besides them: the watch log, and when there was progress. */
export async function watchColumns(
  page: RowPage,
  stored: LibraryRow | null,
  { add, remove }: KeyChange,
  choice: WatchDateChoice,
): Promise<LibraryPatch> {
  // A film can be marked before its release date is known, which the watch needs only here.
  if (choice.mode === 'air_dates') await ensureCatalogue(page);
  const added = await watchedEntries(page, add);
  const removed = remove.map((key) => parseEpisodeKey(key) ?? { season: null, episode: null });
  const tickedAt = resolveLastProgressAt(choice.mode, { ...choice, entries: added });
  return {
    last_progress_at: keepLastProgressAt(stored, tickedAt),
    ...watchLogChanges(stored ?? {}, { added, removed }, choice),
  };
}
