import { countWatched } from '@/catalog/episodeKeys';
import { InsertError } from '@/detail/alerts';
import { type CatalogueState, openCatalogue } from '@/detail/catalogueState';
import {
  createRowPage,
  type RowPage,
  type RowState,
  type ShownRow,
  withPendingChanges,
} from '@/detail/changeQueue';
import { logJourneyStep, type StepFields } from '@/detail/journal';
import type { TitleRecord, TitleTab } from '@/detail/titlePage';
import { displayTitle, mediaTypeOf, posterPathOf } from '@/detail/titleRecord';
import type { EpisodeActivityRow } from '@/feedback/episodeActivity';
import type { WatchedGroupItem } from '@/together/service/libraryBridge';
import type { LibraryPatch } from '@/tracking/libraryRow';
import { isStillToAir, scheduledEpisode } from '@/tracking/progress/airInstant';
import { isPausedShow } from '@/tracking/progress/attention';
import { countEpisodes } from '@/tracking/showFacts';
import { findLastWatched, findNextUnwatched } from '@/tracking/upNext';
import type { JourneyStep } from '@/tracking/userActivity';

import { healedRow } from './healedRow';

type OwnState = CatalogueState & {
  /** The title as the route passed it. */
  record: TitleRecord;
  unlockAllEpisodes: boolean;
  activeTab: TitleTab;
  isFeedbackOpen: boolean;
  isPromptEnabled: boolean;
  titleActivity: EpisodeActivityRow | null;
  /** The film in the user's groups, to which feedback is announced. Null until read. */
  filmInGroups: WatchedGroupItem[] | null;
};

/** The state of the full title page. */
export type TitleState = OwnState & RowState;
export type TitlePageStore = RowPage<TitleState>;

export function createTitlePage(record: TitleRecord): TitlePageStore {
  const own: OwnState = {
    ...openCatalogue(mediaTypeOf(record), record.tmdb_id, record.release_date),
    record,
    unlockAllEpisodes: false,
    activeTab: 'about',
    isFeedbackOpen: false,
    isPromptEnabled: true,
    titleActivity: null,
    filmInGroups: null,
  };
  return createRowPage(own, record);
}

export function totalEpisodesOf({ seasons, record }: TitleState): number {
  return countEpisodes(seasons) || record.total_episodes || 0;
}

/** Whether every episode may be ticked, whatever its date says. */
export function isFullyAired(state: TitleState): boolean {
  if (state.unlockAllEpisodes) return true;
  const { stored } = state.row;
  // TMDB may count a finale as aired hours before its known instant.
  if (isStillToAir(scheduledEpisode(stored))) return false;
  const listed = state.details?.number_of_episodes || totalEpisodesOf(state);
  return listed > 0 && (stored.aired_episodes ?? 0) >= listed;
}

export function isPaused(state: TitleState, row: ShownRow): boolean {
  if (state.mediaType === 'movie') return false;
  const { stored, watchedKeys } = row;
  const next = findNextUnwatched(state.seasons, watchedKeys);
  return isPausedShow({
    media_type: 'tv',
    status: row.status,
    watched_count: countWatched(watchedKeys),
    last_progress_at: row.lastProgressAt,
    behind_count: stored.behind_count,
    aired_episodes: stored.aired_episodes,
    up_next_season: stored.up_next_season ?? next?.season,
    up_next_episode: stored.up_next_episode ?? next?.episode,
    show_status: state.details?.status ?? stored.show_status,
    total_episodes: totalEpisodesOf(state),
  });
}

/** Where the jump sheet opens: at the next episode, else at the last one watched. */
export function jumpStart({ seasons }: TitleState, { watchedKeys }: ShownRow) {
  const start = findNextUnwatched(seasons, watchedKeys) ?? findLastWatched(seasons, watchedKeys);
  return { jumpInitialSeason: start?.display_season ?? 1, jumpInitialEpisode: start?.episode ?? 1 };
}

/**
 * The columns that a new row gets besides those of the action that adds it. Upcoming lists a title by its
 * release date or air schedule.
 */
export function newRowColumns(state: TitleState): LibraryPatch {
  const { mediaType, details, seasons, releaseDate } = state;
  const title = displayTitle(state);
  if (!title) throw new InsertError();
  const unwatched = { watched_episodes: [], watched_count: 0, status: null };
  return {
    ...(mediaType === 'movie'
      ? { release_date: details?.release_date || releaseDate }
      : details && healedRow(unwatched, { details, seasons })),
    title,
    poster_path: posterPathOf(state),
    is_favorite: withPendingChanges(state).isFavorite,
  };
}

/** Records a step of the page's title in the user's journal. */
export function logStep(page: TitlePageStore, step: JourneyStep, fields?: StepFields): void {
  const state = page.get();
  logJourneyStep(
    page,
    { title: displayTitle(state), poster_path: posterPathOf(state) },
    step,
    fields,
  );
}
