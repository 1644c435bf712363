import { getTvShowRecord } from '@/catalog/tmdb';
import type { LibraryPatch } from '@/tracking/libraryRow';
import { computeAiredStats } from '@/tracking/progress/statusRules';
import { schedulePatch } from '@/tracking/refresh/refreshPatch';
import { countEpisodes, isEndedShow, regularSeasons } from '@/tracking/showFacts';

import type { KnownRow, Library } from './library';
import {
  hasOtherEpisodes,
  type ImportedSeries,
  namesFewerThanCounted,
  seriesProgress,
} from './progressRules';
import { lookUp } from './requests';

/**
 * The counts of a series that is seen as far as it has aired. With fewer it would pass for one in progress
 * at its next refresh. None when the catalogue has none.
 */
export async function seenCounts(tmdbId: number): Promise<LibraryPatch> {
  const details = await lookUp(() => getTvShowRecord(tmdbId));
  const seasons = regularSeasons(details?.seasons);
  const aired = details && computeAiredStats(details, seasons, []).airedTotal;
  if (!aired) return {};
  const total = countEpisodes(seasons);
  // Nothing is left to look up for one that has ended.
  const facts = isEndedShow(details) && aired === total ? schedulePatch(details) : {};
  return { ...facts, watched_count: aired, aired_episodes: aired, total_episodes: total };
}

/** Joins what an export says about a series with its library row. False when refused. */
export async function joinSeries(library: Library, row: KnownRow, series: ImportedSeries) {
  const needsSeasons =
    namesFewerThanCounted(series, row) || hasOtherEpisodes(series.keys, row.watched_episodes);
  const details = needsSeasons ? await lookUp(() => getTvShowRecord(row.tmdb_id)) : null;
  return library.update(row, (stored) => seriesProgress(series, stored, details?.seasons));
}
