import { getTvShowDetails } from '@/catalog/tmdb';

import type { KnownRow, Library } from './library';
import { type ImportedSeries, namesFewerThanCounted, seriesProgress } from './progressRules';
import { lookUp } from './requests';

/** Joins what an export says about a series with its library row. False when refused. */
export async function joinSeries(library: Library, row: KnownRow, series: ImportedSeries) {
  const details = namesFewerThanCounted(series, row)
    ? await lookUp(() => getTvShowDetails(row.tmdb_id))
    : null;
  return library.update(row, (stored) => seriesProgress(series, stored, details?.seasons));
}
