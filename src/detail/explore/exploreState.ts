import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import { createQueue, type Queue } from '@/core/queue';
import { createStore, type Store } from '@/core/store';
import { type CatalogueState, openCatalogue } from '@/detail/catalogueState';
import { logJourneyStep } from '@/detail/journal';
import type { KeyChange } from '@/detail/seasonTicks';
import { mediaTypeOf } from '@/detail/titleRecord';
import type { JourneyStep } from '@/tracking/activity/userActivity';
import { displayPositionForTmdbEpisode } from '@/tracking/displaySeasons';
import { type EpisodeKey, episodePos, parseEpisodeKey } from '@/tracking/episodeKeys';
import type { LibraryRow } from '@/tracking/libraryRow';
import { countEpisodes } from '@/tracking/showFacts';

type ExploreState = CatalogueState & {
  result: TmdbSearchResult;
  row: LibraryRow | null;
  /** Ticks of a title without a row, which wait for it to be added. */
  waiting: EpisodeKey[];
  /** Changes that show already and are not stored yet. */
  changes: KeyChange[];
  isAdding: boolean;
  isCheckingRow: boolean;
};

export type ExplorePage = Store<ExploreState> & { inTurn: Queue; inBackground: Queue };

export function createExplorePage(result: TmdbSearchResult): ExplorePage {
  const store = createStore<ExploreState>({
    ...openCatalogue(mediaTypeOf(result), result.id),
    result,
    row: null,
    waiting: [],
    changes: [],
    isAdding: false,
    isCheckingRow: true,
  });
  return { ...store, inTurn: createQueue(), inBackground: createQueue() };
}

/** The row's ticks, or those that wait as long as it has none. */
export function ticksOf(row: LibraryRow | null, waiting: EpisodeKey[]): EpisodeKey[] {
  return row?.watched_episodes.length ? row.watched_episodes : waiting;
}

export function shownKeys({ row, waiting, changes }: ExploreState): EpisodeKey[] {
  return changes.reduce((shown, change) => change(shown), ticksOf(row, waiting));
}

export function titleOf({ result }: ExploreState): string | null {
  return result.title || result.name || null;
}

export function totalEpisodesOf({ seasons, row }: ExploreState): number {
  return countEpisodes(seasons) || row?.total_episodes || 0;
}

/** The jump sheet opens at the last episode with a tick. */
export function jumpStart(state: ExploreState) {
  const ticked = shownKeys(state).flatMap((key) => parseEpisodeKey(key) ?? []);
  const last = ticked.sort(
    (one, other) => episodePos(other.season, other.episode) - episodePos(one.season, one.episode),
  )[0] ?? { season: 1, episode: 1 };
  const shown = displayPositionForTmdbEpisode(state.seasons, last.season, last.episode);
  return {
    jumpInitialSeason: shown?.display_season ?? last.season,
    jumpInitialEpisode: last.episode,
  };
}

export function logStep(page: ExplorePage, step: JourneyStep, meta?: Record<string, number>): void {
  const state = page.get();
  const { tmdbId, mediaType, result, row } = state;
  const posterPath = result.poster_path ?? null;
  logJourneyStep(
    { tmdbId, mediaType, title: titleOf(state), posterPath, rowId: row?.id ?? null },
    step,
    meta,
  );
}
