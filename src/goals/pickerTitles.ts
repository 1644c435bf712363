import type { MediaType } from '@/core/backend/database';
import { byLastProgress, selectActiveWatching } from '@/tracking/continue/selection';
import { libraryFilms, librarySeries, wholeRows } from '@/tracking/libraryStore';
import { getWatchLogPage } from '@/tracking/watchLog/watchLog';

import { dedupeById } from './goalTitles';
import type { GoalPickerTitle } from './goalTypes';

// The titles that the goal screens offer.

const sampleOf =
  (media_type: MediaType) =>
  (tmdb_id: number, title: string, poster_path: string, years: string): GoalPickerTitle => ({
    tmdb_id,
    title,
    poster_path,
    years,
    media_type,
  });
const show = sampleOf('tv');
const film = sampleOf('movie');

const SAMPLE_SHOWS = [
  show(1396, 'Breaking Bad', '/ggFHVNu6YYI5L9pCfOacjizRGt.jpg', '2008–2013'),
  show(70523, 'Dark', '/5LoMuH5DNLFHqAe82CYJncbVQPe.jpg', '2017–2020'),
  show(76479, 'The Boys', '/2zmTngn1tYC1AvfnrFLhMPRJM82.jpg', '2019–'),
  show(94997, 'House of the Dragon', '/z2yahl2uefxDCl0nogcRBstwruJ.jpg', '2022–'),
];

/** No screen offers these. @public */
export const SAMPLE_MOVIES = [
  film(27205, 'Inception', '/ljsZTbVsrQSqZgWeep2B1QiDKuh.jpg', '2010'),
  film(155, 'The Dark Knight', '/qJ2tW6WMUDux911r6m7haRef0WH.jpg', '2008'),
  film(157336, 'Interstellar', '/gEU2QniE6E77NI6lCU6MxlNBvIx.jpg', '2014'),
  film(438631, 'Dune', '/d5NXSklXo0qyIYkgV94SAGUDKTL.jpg', '2021'),
];

type TitleRow = { tmdb_id: number | null; title: string | null; poster_path: string | null };

function toTitles(rows: TitleRow[], media_type: MediaType): GoalPickerTitle[] {
  return rows.map(({ tmdb_id, title, poster_path }) => {
    return { tmdb_id, title: title ?? '', poster_path, media_type };
  });
}

export async function getContinueShowsForGoalPicker(limit = 24): Promise<GoalPickerTitle[]> {
  const rows = wholeRows(await librarySeries.load());
  return toTitles(selectActiveWatching(rows).slice(0, limit), 'tv');
}

export async function getWatchlistMoviesForGoalPicker(limit = 40): Promise<GoalPickerTitle[]> {
  const rows = wholeRows(await libraryFilms.load());
  return toTitles([...rows].sort(byLastProgress).slice(0, limit), 'movie');
}

/** The series watched last; the samples when there are fewer than three. Offline there are none. */
export async function getRecentShowsForProgress(limit = 6): Promise<GoalPickerTitle[]> {
  const watches = await getWatchLogPage(0, 40, 'tv').catch(() => null);
  if (!watches) return [];
  const recent = toTitles(dedupeById(watches).slice(0, limit), 'tv');
  return recent.length >= 3 ? recent : SAMPLE_SHOWS.slice(0, limit);
}
