import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';

import type { LibraryPatch } from './libraryRow';

export function yearOf(date: string | null | undefined): number | null {
  return parseInt(date?.slice(0, 4) ?? '', 10) || null;
}

/** The columns that a library row copies from TMDB's series record, regardless of progress. */
export function seriesFields(details: TmdbTitleDetails) {
  return {
    show_status: details.status || null,
    network: details.networks?.[0]?.name || null,
    first_air_year: yearOf(details.first_air_date),
    first_air_date: details.first_air_date || null,
    last_air_year: yearOf(details.last_air_date),
  } satisfies LibraryPatch;
}
