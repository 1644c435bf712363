import { getFirstTmdbNumber } from '@/catalog/tmdb';
import { chunk } from '@/core/backend/bulkReads';
import { lookUp } from '@/importers/writes/requests';

import type { TraktExport } from './parseTraktEntries';

type Episode = Pick<TraktExport['watchedEpisodes'][number], 'showTmdbId' | 'season' | 'episode'>;

const SEASONS_AT_ONCE = 16;

const seasonOf = ({ showTmdbId, season }: Episode) => `${showTmdbId}|${season}`;

/** The first episode of each season whose numbers are all above those of the seasons before it. */
function possiblyCountedOn(episodes: Episode[]): Episode[] {
  const inOrder = episodes
    .filter(({ season }) => season > 0)
    .sort(
      (one, other) =>
        one.showTmdbId - other.showTmdbId ||
        one.season - other.season ||
        one.episode - other.episode,
    );
  return inOrder.filter((one, index) => {
    const before = inOrder[index - 1];
    if (before?.showTmdbId !== one.showTmdbId) return one.season > 1 && one.episode > 1;
    return before.season !== one.season && before.episode < one.episode;
  });
}

/**
 * The export with each season counted from 1, as in the library. Trakt takes over TMDB's numbers,
 * which for some anime count on from season to season.
 */
export async function countedInSeasons(data: TraktExport): Promise<TraktExport> {
  const firstNumbers = new Map<string, number>();
  const asked = possiblyCountedOn([...data.watchedEpisodes, ...data.episodeRatings]);
  for (const part of chunk(asked, SEASONS_AT_ONCE)) {
    await Promise.all(
      part.map(async (lowest) => {
        const { showTmdbId, season, episode } = lowest;
        const first = await lookUp(() => getFirstTmdbNumber(showTmdbId, season));
        if (first && first <= episode) firstNumbers.set(seasonOf(lowest), first);
      }),
    );
  }
  const counted = <Entry extends Episode>(entries: Entry[]): Entry[] =>
    entries.map((entry) => ({
      ...entry,
      episode: entry.episode - (firstNumbers.get(seasonOf(entry)) ?? 1) + 1,
    }));
  return {
    ...data,
    watchedEpisodes: counted(data.watchedEpisodes),
    episodeRatings: counted(data.episodeRatings),
  };
}
