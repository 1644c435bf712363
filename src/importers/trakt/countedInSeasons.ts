import { getSkippedNumbers } from '@/catalog/tmdb';
import { chunk } from '@/core/backend/bulkReads';
import { lookUp } from '@/importers/writes/requests';

import type { TraktExport } from './parseTraktEntries';

type Episode = Pick<TraktExport['watchedEpisodes'][number], 'showTmdbId' | 'season' | 'episode'>;

const SEASONS_AT_ONCE = 16;

const seasonOf = ({ showTmdbId, season }: Episode) => `${showTmdbId}|${season}`;

/**
 * The export with each season counted from 1, as in the library. Trakt counts on from season to season where TMDB does;
 * only a season whose first episode is missing in the export can be such a one.
 */
export async function countedInSeasons(data: TraktExport): Promise<TraktExport> {
  const firsts = new Map<string, Episode>();
  for (const episode of [...data.watchedEpisodes, ...data.episodeRatings]) {
    const first = firsts.get(seasonOf(episode));
    if (!first || episode.episode < first.episode) firsts.set(seasonOf(episode), episode);
  }
  const skipped = new Map<string, number>();
  const begunLater = [...firsts.values()].filter(
    ({ season, episode }) => season > 1 && episode > 1,
  );
  for (const part of chunk(begunLater, SEASONS_AT_ONCE)) {
    await Promise.all(
      part.map(async (first) => {
        const count = await lookUp(() => getSkippedNumbers(first.showTmdbId, first.season));
        if (count && count < first.episode) skipped.set(seasonOf(first), count);
      }),
    );
  }
  const counted = <Entry extends Episode>(entries: Entry[]): Entry[] =>
    entries.map((entry) => ({
      ...entry,
      episode: entry.episode - (skipped.get(seasonOf(entry)) ?? 0),
    }));
  return {
    ...data,
    watchedEpisodes: counted(data.watchedEpisodes),
    episodeRatings: counted(data.episodeRatings),
  };
}
