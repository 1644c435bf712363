import { displayTitle, posterPathOf } from '@/detail/titleRecord';
import type { DisplayEpisode, ShownSeason } from '@/tracking/displaySeasons';

import { changeTracking } from './changeTracking';
import { shownRow } from './rowWrites';
import { totalEpisodesOf } from './titleFacts';
import type { TitlePageStore } from './titleState';

/** Puts a series that is not in the library yet there as being watched. */
async function ensureRow(page: TitlePageStore): Promise<void> {
  if (page.get().row.id) return;
  const started = { status: 'watching' as const, last_progress_at: new Date().toISOString() };
  await changeTracking(page, { shows: {}, patch: (stored) => (stored ? null : started) });
}

/** The parameters for the page of an episode; null when the series could not be put into the library. */
export async function episodeDetailParams(
  page: TitlePageStore,
  season: ShownSeason,
  episode: DisplayEpisode,
) {
  await ensureRow(page);
  const state = page.get();
  const row = shownRow(page);
  if (!row.id) return null;
  return {
    item: {
      ...state.record,
      id: row.id,
      title: displayTitle(state),
      poster_path: posterPathOf(state),
      total_episodes: totalEpisodesOf(state),
      // The route's copy is as old as the page.
      status: row.status,
      watched_episodes: row.watchedKeys,
      rewatch_episodes: row.rewatchKeys,
      rewatch_count: row.rewatchPasses,
      is_favorite: row.isFavorite,
    },
    seasonNumber: episode.season_number,
    seasonName: season.name || null,
    episode,
  };
}
