import { useState, useSyncExternalStore } from 'react';

import { countWatched } from '@/catalog/episodeKeys';
import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import { addToGoal } from '@/detail/addToGoal';
import { loadCatalogue } from '@/detail/catalogueState';
import { timedDetails, withPendingChanges } from '@/detail/changeQueue';
import { ensureSeasonLoaded, toggleSeason } from '@/detail/episodeLists';
import type { ExploreDetail } from '@/detail/titlePage';
import { useCatalogue } from '@/detail/useCatalogue';
import { useStoredRow } from '@/detail/useStoredRow';
import { watchDateAnswers } from '@/detail/watchDateQuestion';
import { isShowFullyAired } from '@/tracking/progress/watchableEpisodes';

import * as actions from './exploreActions';
import { createExplorePage, jumpStart, shownKeys, titleOf, totalEpisodesOf } from './exploreState';
import * as ticks from './exploreTicks';

/**
 * State and operations of the light title page. The screen keys it by title, so `result` never
 * names another one. `showSeasons` scrolls to the season list after a jump.
 */
export function useExploreDetail(result: TmdbSearchResult, showSeasons: () => void): ExploreDetail {
  const [page] = useState(() => createExplorePage(result));
  const state = useSyncExternalStore(page.subscribe, page.get);
  useCatalogue(page, () => loadCatalogue(page), {
    tag: '[ExploreDetail] catalogue read failed:',
    failure: 'loadMovie',
  });
  const retryRow = useStoredRow(page, '[ExploreDetail] row read failed:');

  const { seasons, seasonEpisodes } = state;
  const row = withPendingChanges(state);
  const details = timedDetails(state);
  const keys = shownKeys(state);
  const load = async (season: number) => {
    await ensureSeasonLoaded(page, season);
  };
  const named = { title: titleOf(state), posterPath: result.poster_path ?? null };
  return {
    ...state,
    ...watchDateAnswers(page),
    ...named,
    retryRow,
    shownKeys: keys,
    watchedCount: countWatched(keys),
    totalEpisodes: totalEpisodesOf(state),
    details,
    status: row.status,
    isFavorite: row.isFavorite,
    rowId: row.id,
    isBusy: state.isAdding || !state.hasKeys,
    isFullyAired: isShowFullyAired(details, seasons, seasonEpisodes),
    ...jumpStart(state),

    loadSeasonEpisodes: load,
    toggleSeason: (season) => toggleSeason(page, season, load),
    toggleEpisode: (season, episode) => ticks.toggleEpisode(page, season, episode),
    toggleWholeSeason: (season) => ticks.toggleWholeSeason(page, season),
    checkAllSeason: (season) => ticks.checkAllSeason(page, season),
    markAllWatched: () => ticks.markAllWatched(page),
    handleWatchedAll: () => ticks.handleWatchedAll(page),
    jumpToEpisode: (season, episode) => ticks.jumpToEpisode(page, season, episode, showSeasons),
    toggleFavorite: () => actions.toggleFavorite(page),
    setOnHold: () => actions.setTrackingStatus(page, 'on_hold'),
    stopWatching: () => actions.setTrackingStatus(page, 'dropped'),
    markMovieWatched: () => actions.markMovieWatched(page),
    startWatchingLater: () => actions.startWatchingLater(page),
    removeShow: row.id ? () => actions.confirmRemove(page) : undefined,
    handleAddToGoal: (entry) => addToGoal(entry, { ...state, ...named }),
  };
}
