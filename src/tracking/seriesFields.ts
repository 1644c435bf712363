import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';
import { yearOf } from '@/core/values/calendarDay';

import type { LibraryPatch, LibraryRow } from './libraryRow';
import { regularSeasons } from './showFacts';

/** The columns that a library row copies from TMDB's series record, regardless of progress. */
export function seriesFields(details: TmdbTitleDetails) {
  const seasons = regularSeasons(details.seasons);
  return {
    show_status: details.status || null,
    network: details.networks?.[0]?.name || null,
    first_air_year: yearOf(details.first_air_date),
    first_air_date: details.first_air_date || null,
    last_air_year: yearOf(details.last_air_date),
    season_count: details.number_of_seasons || seasons.length || null,
    show_type: details.type || null,
    original_title: details.original_name || null,
  } satisfies LibraryPatch;
}

/** How long an episode usually runs, in minutes. */
export function episodeMinutes(details: TmdbTitleDetails): number | null {
  return details.episode_run_time?.[0] || details.last_episode_to_air?.runtime || null;
}

/**
 * The name and the poster for a row that has none, as after an import. A name in the original language was stored
 * while its translation could not be read.
 */
export function missingNameAndPoster(
  row: Pick<LibraryRow, 'title' | 'poster_path'>,
  details: TmdbTitleDetails,
) {
  const { name, original_name, original_language, poster_path } = details;
  const isForeign = original_language !== 'en' && row.title === original_name;
  return {
    ...((isForeign || !row.title) && name && { title: name }),
    ...(!row.poster_path && poster_path && { poster_path }),
  };
}
