import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';

import type { LibraryPatch } from './libraryRow';

export function yearOf(date: string | null | undefined): number | null {
  return parseInt(date?.slice(0, 4) ?? '', 10) || null;
}

/** What a library row copies from TMDB's record of a series, whatever the member has watched. */
export function seriesFields(details: TmdbTitleDetails) {
  return {
    show_status: details.status || null,
    network: details.networks?.[0]?.name || null,
    first_air_year: yearOf(details.first_air_date),
    first_air_date: details.first_air_date || null,
    last_air_year: yearOf(details.last_air_date),
  } satisfies LibraryPatch;
}
