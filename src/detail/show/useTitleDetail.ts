import { useFocusEffect, useNavigation } from '@react-navigation/native';
import { useCallback, useEffect, useState, useSyncExternalStore } from 'react';

import { toggleSeason } from '@/detail/episodeLists';
import type { TitleDetail, TitleRecord } from '@/detail/titlePage';
import { displayTitle, posterPathOf } from '@/detail/titleRecord';
import { watchDateAnswers } from '@/detail/watchDate/watchDateQuestion';
import { whileWanted } from '@/detail/whileWanted';

import { openMovieFeedback, saveFilmFeedback, toggleFeedbackPrompt } from './filmFeedback';
import { removeShow, resetProgress } from './leavingLibrary';
import { episodeDetailParams } from './openEpisode';
import { countView, loadAvailability, openTitle, readLibraryRow } from './openTitle';
import { withGestures } from './shownRow';
import * as ticks from './ticks';
import { isFullyAired, isPaused, jumpStart, totalEpisodesOf } from './titleFacts';
import { createTitlePage, type TitlePageStore, type TitleState } from './titleState';
import * as actions from './trackingActions';

/** Loads what the page shows, and the library row anew whenever the page comes into view. */
function useLoads(page: TitlePageStore, { details, record }: TitleState): void {
  const title = displayTitle({ details, record });
  const date = details?.first_air_date || details?.release_date;
  const poster = posterPathOf({ details, record });
  useEffect(() => whileWanted((isOpen) => openTitle(page, isOpen)), [page]);
  useEffect(
    () => whileWanted((isWanted) => void loadAvailability(page, isWanted)),
    [page, title, date],
  );
  useEffect(() => countView(page), [page, title, poster]);
  useFocusEffect(
    useCallback(() => whileWanted((isWanted) => void readLibraryRow(page, isWanted)), [page]),
  );
}

/** Opens the library that the title belongs to, for a page that has nothing beneath it. */
function libraryOf(mediaType: string) {
  return mediaType === 'movie'
    ? ({ screen: 'Movies', params: { screen: 'MoviesHome' } } as const)
    : ({ screen: 'Library', params: { screen: 'WatchlistHome' } } as const);
}

/**
 * State and operations of the full title page, of one title for as long as it lives: the screen draws
 * another title under another key. `showSeasons` brings the list of seasons into view after a jump; the
 * season itself is opened here.
 */
export function useTitleDetail(record: TitleRecord, showSeasons: () => void): TitleDetail {
  const [page] = useState(() => createTitlePage(record));
  const state = useSyncExternalStore(page.subscribe, page.get);
  const navigation = useNavigation();
  useLoads(page, state);

  const row = withGestures(state.row, state.gestures);
  const title = displayTitle(state);
  const totalEpisodes = totalEpisodesOf(state);
  const ticked = new Set(row.watchedKeys).size;
  const loadSeasonEpisodes = (season: number) => ticks.loadSeasonEpisodes(page, season);
  const leave = () => {
    if (navigation.canGoBack()) navigation.goBack();
    else navigation.navigate('Main', libraryOf(state.mediaType));
  };

  return {
    ...state,
    ...watchDateAnswers(page),
    title,
    posterPath: posterPathOf(state),
    shownKeys: row.status === 'rewatching' ? row.rewatchKeys : row.watchedKeys,
    watchedCount: totalEpisodes > 0 ? Math.min(ticked, totalEpisodes) : ticked,
    totalEpisodes,
    status: row.status,
    isFavorite: row.isFavorite,
    rowId: row.id,
    rewatchKeys: row.rewatchKeys,
    rewatchPasses: row.rewatchPasses,
    lastProgressAt: row.lastProgressAt,
    isBusy: state.saving > 0 || state.isResolving || !title,
    isFullyAired: isFullyAired(state),
    isPausedShow: isPaused(state, row),
    ...jumpStart(state, row),

    setActiveTab: (activeTab) => page.set({ activeTab }),
    setReviewsCount: (reviewsCount) => page.set({ reviewsCount }),
    setCommunityScore: (communityScore) => page.set({ communityScore }),

    loadSeasonEpisodes,
    toggleSeason: (season) => toggleSeason(page, season, loadSeasonEpisodes),
    toggleEpisode: (season, episode) => ticks.toggleEpisode(page, season, episode),
    toggleWholeSeason: (season) => ticks.toggleWholeSeason(page, season),
    checkAllSeason: (season) => ticks.checkAllSeason(page, season),
    markAllWatched: () => ticks.markAllWatched(page),
    jumpToEpisode: (season, episode) => ticks.jumpToEpisode(page, season, episode, showSeasons),
    async openEpisodeDetail(season, episode) {
      const params = await episodeDetailParams(page, season, episode);
      if (params) navigation.navigate('EpisodeDetail', params);
    },

    startWatchingLater: () => actions.startWatchingLater(page),
    stopWatching: () => actions.stopWatching(page),
    setPlanned: () => actions.setPlanned(page),
    setOnHold: () => actions.setOnHold(page),
    startRewatching: () => actions.startRewatching(page),
    markMovieWatched: () => actions.markMovieWatched(page),
    toggleFavorite: () => actions.toggleFavorite(page),
    resetProgress: () => resetProgress(page),
    removeShow: row.id ? () => removeShow(page, leave) : undefined,
    // Goals have no screens yet.
    handleAddToGoal: undefined,

    openMovieFeedback:
      state.mediaType === 'movie' ? (options) => openMovieFeedback(page, options) : undefined,
    closeMovieFeedback: () => page.set({ isFeedbackOpen: false }),
    handleSaveTitleFeedback: (values) => saveFilmFeedback(page, values),
    handleToggleFeedbackPrompt: () => toggleFeedbackPrompt(page),
  };
}
