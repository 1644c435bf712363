import { type EpisodeKey, parseEpisodeKey, placeOf } from '@/catalog/episodeKeys';
import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import { type CatalogueState, openCatalogue } from '@/detail/catalogueState';
import {
  createRowPage,
  type RowPage,
  type RowState,
  withPendingChanges,
} from '@/detail/changeQueue';
import { logJourneyStep, type StepFields } from '@/detail/journal';
import { mediaTypeOf } from '@/detail/titleRecord';
import { displayPositionForTmdbEpisode } from '@/tracking/displaySeasons';
import { countEpisodes } from '@/tracking/showFacts';
import type { JourneyStep } from '@/tracking/userActivity';

type OwnState = CatalogueState & {
  result: TmdbSearchResult;
  /** Ticks of a title without a row; they are stored when it is added. */
  localKeys: EpisodeKey[];
  isAdding: boolean;
};

type ExploreState = OwnState & RowState;
export type ExplorePage = RowPage<ExploreState>;

export function createExplorePage(result: TmdbSearchResult): ExplorePage {
  return createRowPage<OwnState>({
    ...openCatalogue(mediaTypeOf(result), result.id, result.release_date),
    result,
    localKeys: [],
    isAdding: false,
  });
}

/** The row's ticks, or the local ones while it has none, with the pending changes. */
export function shownKeys(state: ExploreState): EpisodeKey[] {
  const { row, localKeys } = state;
  const watchedKeys = row.watchedKeys.length ? row.watchedKeys : localKeys;
  return withPendingChanges({ ...state, row: { ...row, watchedKeys } }).watchedKeys;
}

export function titleOf({ result }: ExploreState): string | null {
  return result.title || result.name || null;
}

export function totalEpisodesOf({ seasons, row }: ExploreState): number {
  return countEpisodes(seasons) || row.stored.total_episodes || 0;
}

/** The jump sheet opens at the last ticked episode. */
export function jumpStart(state: ExploreState) {
  const ticked = shownKeys(state).flatMap((key) => parseEpisodeKey(key) ?? []);
  const last = ticked.sort((one, other) => placeOf(other) - placeOf(one))[0] ?? {
    season: 1,
    episode: 1,
  };
  const shown = displayPositionForTmdbEpisode(state.seasons, last.season, last.episode);
  return {
    jumpInitialSeason: shown?.display_season ?? last.season,
    jumpInitialEpisode: last.episode,
  };
}

export function logStep(page: ExplorePage, step: JourneyStep, fields?: StepFields): void {
  const state = page.get();
  logJourneyStep(
    page,
    { title: titleOf(state), poster_path: state.result.poster_path ?? null },
    step,
    fields,
  );
}
