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

/** The poster for a row that has none, as after a Trakt import. */
export function missingPoster(row: Pick<LibraryRow, 'poster_path'>, details: TmdbTitleDetails) {
  return !row.poster_path && details.poster_path ? { poster_path: details.poster_path } : {};
}
