import { type EpisodeKey, parseEpisodeKey } from '@/catalog/episodeKeys';
import { randomId } from '@/core/values/randomId';
import { syncLibraryWatchToGroups, type WatchedGroupItem } from '@/together/service/libraryBridge';
import { type KeyChange, without } from '@/tracking/keyChange';
import type { WatchDateChoice } from '@/tracking/watchLog/watchDates';
import {
  checkExpectedWatches,
  expectWatches,
  logEpisodesWatched,
  type LoggedRow,
  logMissingWatches,
  unlogEpisodes,
  type WatchedEntry,
} from '@/tracking/watchLog/watchLog';

import type { RowPage } from './changeQueue';
import { fetchListsOf, findEpisode } from './episodeLists';

/** What a change of ticks means for the watch log. */
export type WatchChanges = {
  added: WatchedEntry[];
  /** Ticked by the user but stored already: by another device, or by a write that lost its response. */
  alreadyStored: WatchedEntry[];
  removed: EpisodeKey[];
  choice: WatchDateChoice;
};

/** The watches to log for new ticks; the tick of a film has no episode. */
async function watchedEntries(page: RowPage, keys: EpisodeKey[]): Promise<WatchedEntry[]> {
  await fetchListsOf(page, keys);
  return Promise.all(
    keys.map(async (key) => {
      const position = parseEpisodeKey(key);
      if (!position) {
        const { details, releaseDate } = page.get();
        const date = details?.release_date || releaseDate;
        return { season: null, episode: null, name: null, release_date: date, air_date: date };
      }
      const episode = await findEpisode(page, position.season, position.episode);
      return { ...position, name: episode?.name || null, air_date: episode?.air_date || null };
    }),
  );
}

/** Compares what a change does to the stored ticks with what the user saw it do. */
export async function watchChanges(
  page: RowPage,
  choice: WatchDateChoice,
  stored: KeyChange,
  shown: KeyChange = stored,
): Promise<WatchChanges> {
  return {
    added: await watchedEntries(page, stored.add),
    alreadyStored: await watchedEntries(page, without(shown.add, stored.add)),
    removed: [...new Set([...stored.remove, ...shown.remove])],
    choice,
  };
}

/**
 * Gives each watch of a write its id in `ids`, the same for every attempt: another tab may still be sending
 * what an earlier attempt expected.
 */
export function withIds(changes: WatchChanges, ids: Map<string, string>): WatchChanges {
  const identified = (entries: WatchedEntry[]) =>
    entries.map((entry) => {
      const key = `${entry.season}:${entry.episode}`;
      const id = ids.get(key) ?? randomId();
      ids.set(key, id);
      return { ...entry, id };
    });
  const { added, alreadyStored } = changes;
  return { ...changes, added: identified(added), alreadyStored: identified(alreadyStored) };
}

const positionsOf = (keys: EpisodeKey[]) =>
  keys.map((key) => parseEpisodeKey(key) ?? { season: null, episode: null });

/** `expectWatches` for the ticks that are about to be written over `row`. */
export function expectWatchChanges(row: LoggedRow, changes: WatchChanges): Promise<void> {
  const { added, alreadyStored, removed, choice } = changes;
  const ticks = { added: [...added, ...alreadyStored], removed: positionsOf(removed) };
  return expectWatches(row, ticks, choice);
}

/** After a write that did not succeed. */
export function checkExpectedChanges(page: RowPage, row: LoggedRow): void {
  const checking = checkExpectedWatches(row);
  void page.enqueueFollowUp(() => checking);
}

/** Brings the watch log in line with stored ticks. `row` is the row before the write. */
export function logWatchChanges(page: RowPage, row: LoggedRow, changes: WatchChanges): void {
  const { added, alreadyStored, removed, choice } = changes;
  // Started at once, so the entries are on the device even while an earlier follow-up hangs.
  const logging = Promise.all([
    logEpisodesWatched(row, added, choice),
    logMissingWatches(row, alreadyStored, choice),
    unlogEpisodes(row, positionsOf(removed), choice.isRewatch),
  ]);
  void page.enqueueFollowUp(() => logging);
}

/**
 * Syncs the user's progress, up to the episode `reached`, to their groups. Resolves with the groups' items
 * for the title; never rejects.
 */
export async function syncGroups(
  page: RowPage,
  fullyWatched: boolean,
  reached?: EpisodeKey,
  isUntick = false,
): Promise<WatchedGroupItem[]> {
  if (!page.isSameUser()) return [];
  const { tmdbId, mediaType } = page.get();
  const position = parseEpisodeKey(reached);
  return syncLibraryWatchToGroups({
    tmdbId,
    mediaType,
    seasonNumber: position?.season ?? null,
    episodeNumber: position?.episode ?? null,
    fullyWatched,
    isUntick,
  }).catch(() => []);
}
