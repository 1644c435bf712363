import { isPausedShow } from '@/tracking/progress/attention';
import { countEpisodes } from '@/tracking/showFacts';
import { findLastWatched, findNextUnwatched } from '@/tracking/upNext';

import type { ShownRow } from './shownRow';
import type { TitleState } from './titleState';

/** What the page works out from its state whenever it draws. */

export function totalEpisodesOf({ seasons, record }: TitleState): number {
  return countEpisodes(seasons) || record.total_episodes || 0;
}

/** Whether every episode may be ticked, whatever its date says. */
export function isFullyAired(state: TitleState): boolean {
  if (state.unlockAllEpisodes) return true;
  const aired = state.row.airFacts.aired_episodes;
  const listed = state.details?.number_of_episodes || totalEpisodesOf(state);
  return aired != null && listed > 0 && aired >= listed;
}

export function isPaused(state: TitleState, row: ShownRow): boolean {
  if (state.mediaType === 'movie') return false;
  const { airFacts, watchedKeys } = row;
  const next = findNextUnwatched(state.seasons, watchedKeys);
  return isPausedShow({
    media_type: 'tv',
    status: row.status,
    watched_count: new Set(watchedKeys).size,
    last_progress_at: row.lastProgressAt,
    behind_count: airFacts.behind_count,
    aired_episodes: airFacts.aired_episodes,
    up_next_season: airFacts.up_next_season ?? next?.season,
    up_next_episode: airFacts.up_next_episode ?? next?.episode,
    show_status: state.details?.status ?? airFacts.show_status,
    total_episodes: totalEpisodesOf(state),
  });
}

/** Where the jump sheet opens: at the next episode, else at the last one watched. */
export function jumpStart({ seasons }: TitleState, { watchedKeys }: ShownRow) {
  const start = findNextUnwatched(seasons, watchedKeys) ?? findLastWatched(seasons, watchedKeys);
  return { jumpInitialSeason: start?.display_season ?? 1, jumpInitialEpisode: start?.episode ?? 1 };
}
