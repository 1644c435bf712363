import type { TitleMatch } from '@/importers/titleMatch';

import type { EpisodeNumbers } from './episodeNumbers';
import { loadMatchCache } from './matchCache';
import { matchShow } from './matching';
import { findHistory } from './read/history';
import { showKey } from './titleKeys';
import type { HistoryMap } from './types';

export type ShowMatch = TitleMatch & { numbers?: EpisodeNumbers | null };

/** The match of each show that the export lists, by `showKey`; null when it has none or was not reached. */
export type ShowMatches = Map<string, ShowMatch | null>;

/**
 * Finds the series behind a name for the phases after the shows. A listed show keeps the match of its
 * own phase, or has none: by its name alone it could be taken for a namesake.
 */
export async function createShowFinder(matches: ShowMatches, historyMap: HistoryMap) {
  const cache = await loadMatchCache('tv');
  const listedShows = new Set(matches.keys());
  const match = async (name: string, tvdbId: number | null) =>
    (await matchShow(cache, name, tvdbId)).match ?? null;

  /** Undefined when the export has nothing but the name. */
  async function identify(name: string): Promise<ShowMatch | null | undefined> {
    const listed = matches.get(showKey(name));
    if (listed !== undefined) return listed;
    const tvdbId = findHistory(historyMap, name, listedShows)?.tvdbId;
    return tvdbId ? match(name, tvdbId) : undefined;
  }
  return {
    identify,
    async find(name: string): Promise<ShowMatch | null> {
      const identified = await identify(name);
      return identified === undefined ? match(name, null) : identified;
    },
    /** The series that listed shows stand for. */
    listedIds: new Set([...matches.values()].flatMap((found) => found?.tmdbId ?? [])),
    save: cache.save,
  };
}

export type ShowFinder = Awaited<ReturnType<typeof createShowFinder>>;
