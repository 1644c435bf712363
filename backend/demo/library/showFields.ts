import type { LibraryPatch } from '@/tracking/libraryRow';
import { seriesFields } from '@/tracking/seriesFields';
import type { ShowFacts } from '@/tracking/showFacts';

import { seriesRecord } from '../../outside/tmdb/titles.ts';
import { genresById } from '../catalogue/genres.ts';
import type { AnyTitle } from '../catalogue/lists.ts';
import type { Series } from '../catalogue/types.ts';

type Known = { facts: ShowFacts; columns: LibraryPatch };

const known = new WeakMap<Series, Known>();

/**
 * A series' catalogue data at the start, in the form that the progress rules and the library use.
 */
export function showFields(series: Series, start: Date): Known {
  let found = known.get(series);
  if (!found) {
    // As from the proxy: English where there is no Persian name, and each season counted from 1.
    const persian = series.nameFa !== null;
    const facts = seriesRecord({ ...series, countsOn: false }, { now: start, persian });
    found = {
      facts,
      columns: {
        ...seriesFields({ ...facts, id: series.id, first_air_date: series.firstAirDate }),
        original_title: series.originalName,
        original_language: series.language,
        genres: genreNames(series),
        episode_runtime: series.runtime,
      },
    };
    known.set(series, found);
  }
  return found;
}

/** In English, as the library stores them: its filters match these names. */
export function genreNames(title: AnyTitle): string {
  return title.genreIds
    .slice(0, 4)
    .map((id) => genresById.get(id)!.name)
    .join(', ');
}
