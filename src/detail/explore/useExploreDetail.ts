import { useFocusEffect } from '@react-navigation/native';
import { useCallback, useEffect, useState, useSyncExternalStore } from 'react';

import type { TmdbSearchResult } from '@/catalog/tmdbRecords';
import { loadCatalogue } from '@/detail/catalogueState';
import { ensureSeasonLoaded, toggleSeason } from '@/detail/episodeLists';
import type { ExploreDetail } from '@/detail/titlePage';
import { watchDateAnswers } from '@/detail/watchDate/watchDateQuestion';
import { whileWanted } from '@/detail/whileWanted';
import { isShowFullyAired } from '@/tracking/progress/watchableEpisodes';

import * as actions from './exploreActions';
import { readRow } from './exploreRow';
import {
  createExplorePage,
  type ExplorePage,
  jumpStart,
  shownKeys,
  titleOf,
  totalEpisodesOf,
} from './exploreState';
import * as ticks from './exploreTicks';

function useLoads(page: ExplorePage): void {
  useEffect(() => whileWanted((isOpen) => void loadCatalogue(page, 'loadMovie', isOpen)), [page]);
  useFocusEffect(
    useCallback(() => whileWanted((isWanted) => void readRow(page, isWanted)), [page]),
  );
}

/**
 * State and operations of the light title page, of one title for as long as it lives: the screen draws
 * another title under another key. `showSeasons` brings the list of seasons into view after a jump; the
 * season itself is opened here.
 */
export function useExploreDetail(result: TmdbSearchResult, showSeasons: () => void): ExploreDetail {
  const [page] = useState(() => createExplorePage(result));
  const state = useSyncExternalStore(page.subscribe, page.get);
  useLoads(page);

  const { row, details, seasons, seasonEpisodes } = state;
  const keys = shownKeys(state);
  const load = async (season: number) => {
    await ensureSeasonLoaded(page, season);
  };
  return {
    ...state,
    ...watchDateAnswers(page),
    title: titleOf(state),
    posterPath: result.poster_path ?? null,
    shownKeys: keys,
    watchedCount: keys.length,
    totalEpisodes: totalEpisodesOf(state),
    status: row?.status ?? null,
    isFavorite: row?.is_favorite ?? false,
    rowId: row?.id ?? null,
    isBusy: state.isAdding || state.isCheckingRow,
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
    setOnHold: () => actions.setOnHold(page),
    stopWatching: () => actions.stopWatching(page),
    markMovieWatched: () => actions.markMovieWatched(page),
    startWatchingLater: () => actions.startWatchingLater(page),
    removeShow: row ? () => actions.confirmRemove(page) : undefined,
    // Goals have no screens yet.
    handleAddToGoal: undefined,
  };
}
