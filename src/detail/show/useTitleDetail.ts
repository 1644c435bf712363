import { useNavigation } from '@react-navigation/native';
import { useEffect, useState, useSyncExternalStore } from 'react';

import { countWatched } from '@/catalog/episodeKeys';
import { getFeaturedVideosForTitle } from '@/catalog/featuredVideos';
import { useFocusLoad } from '@/core/loading/useFocusLoad';
import { useLoad } from '@/core/loading/useLoad';
import { HOUR_MS, yearOf } from '@/core/values/calendarDay';
import { addToGoal } from '@/detail/addToGoal';
import { timedDetails, withPendingChanges } from '@/detail/changeQueue';
import { toggleSeason } from '@/detail/episodeLists';
import { fetchTitleNews } from '@/detail/news/titleNews';
import type { TitleDetail, TitleRecord } from '@/detail/titlePage';
import { displayTitle, posterPathOf } from '@/detail/titleRecord';
import { useCatalogue } from '@/detail/useCatalogue';
import { useStoredRow } from '@/detail/useStoredRow';
import { watchDateAnswers } from '@/detail/watchDateQuestion';

import { openMovieFeedback, saveFilmFeedback, toggleFeedbackPrompt } from './filmFeedback';
import { countView, loadDetails, loadPreferences } from './openTitle';
import { type FilimoAvailability, getFilimoAvailability } from './streamingAvailability';
import * as ticks from './ticks';
import {
  createTitlePage,
  isFullyAired,
  isPaused,
  jumpStart,
  type TitlePageStore,
  type TitleState,
  totalEpisodesOf,
} from './titleState';
import * as actions from './trackingActions';

const NOT_STREAMING: FilimoAvailability = { available: false, filimoUrl: null };

/** Loads the page's parts independently of each other, and the library row on every focus. */
function useLoads(page: TitlePageStore, state: TitleState) {
  const { tmdbId, mediaType, details } = state;
  const title = displayTitle(state);
  const year = yearOf(details?.first_air_date || details?.release_date);
  const poster = posterPathOf(state);
  const reloadCatalogue = useCatalogue(page, () => loadDetails(page), {
    tag: '[ShowDetail] catalogue read failed:',
    failure: mediaType === 'tv' ? 'loadSeasons' : 'loadMovie',
  });
  useLoad(() => loadPreferences(page));
  const retryRow = useStoredRow(page, '[ShowDetail] row read failed:');
  useEffect(() => countView(page), [page, title, poster]);
  const tabs = useFocusLoad(
    ({ readParts }) =>
      readParts({
        featuredVideos: getFeaturedVideosForTitle(tmdbId, mediaType),
        newsPosts: fetchTitleNews({ tmdbId, mediaType }),
      }),
    { tag: '[ShowDetail] tabs failed:', gate: { ttlMs: HOUR_MS } },
  );
  const streaming = useLoad(
    () => getFilimoAvailability({ tmdbId, mediaType, titleFa: title, year }),
    {
      key: [title, year],
      initial: NOT_STREAMING,
      keepPrevious: true,
    },
  );
  return {
    retryRow,
    reload() {
      page.set({ isLoading: !details });
      void reloadCatalogue();
      void tabs.reload();
    },
    featuredVideos: tabs.data?.featuredVideos,
    areVideosLoading: tabs.isLoading,
    newsPosts: tabs.data?.newsPosts ?? [],
    availability: streaming.data,
  };
}

/** The route of the title's library, for a page that cannot go back. */
function libraryOf(mediaType: string) {
  return mediaType === 'movie'
    ? ({ screen: 'Movies', params: { screen: 'MoviesHome' } } as const)
    : ({ screen: 'Library', params: { screen: 'WatchlistHome' } } as const);
}

/**
 * State and operations of the full title page. The screen keys it by title, so `record` never
 * names another one. `showSeasons` scrolls to the season list after a jump.
 */
export function useTitleDetail(record: TitleRecord, showSeasons: () => void): TitleDetail {
  const [page] = useState(() => createTitlePage(record));
  const state = useSyncExternalStore(page.subscribe, page.get);
  const navigation = useNavigation();
  const loaded = useLoads(page, state);

  const row = withPendingChanges(state);
  const title = displayTitle(state);
  const totalEpisodes = totalEpisodesOf(state);
  const ticked = countWatched(row.watchedKeys);
  const loadSeasonEpisodes = (season: number) => ticks.loadSeasonEpisodes(page, season);
  const leave = () => {
    // After a slow removal the user may be elsewhere by now.
    if (!navigation.isFocused()) return;
    if (navigation.canGoBack()) navigation.goBack();
    else navigation.navigate('Main', libraryOf(state.mediaType));
  };

  return {
    ...state,
    ...loaded,
    ...watchDateAnswers(page),
    title,
    details: timedDetails(state),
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
    isBusy: !state.hasKeys || !title,
    isFullyAired: isFullyAired(state),
    isPausedShow: isPaused(state, row),
    ...jumpStart(state, row),

    setActiveTab: (activeTab) => page.set({ activeTab }),

    loadSeasonEpisodes,
    toggleSeason: (season) => toggleSeason(page, season, loadSeasonEpisodes),
    toggleEpisode: (season, episode) => ticks.toggleEpisode(page, season, episode),
    toggleWholeSeason: (season) => ticks.toggleWholeSeason(page, season),
    checkAllSeason: (season) => ticks.checkAllSeason(page, season),
    markAllWatched: () => ticks.markAllWatched(page),
    jumpToEpisode: (season, episode) => ticks.jumpToEpisode(page, season, episode, showSeasons),
    async openEpisodeDetail(season, episode) {
      const params = await actions.episodeDetailParams(page, season, episode);
      // A series that is not in the library is added first, which can take a while.
      if (params && navigation.isFocused()) navigation.navigate('EpisodeDetail', params);
    },

    startWatchingLater: () => actions.startWatchingLater(page),
    stopWatching: () => actions.stopWatching(page),
    setPlanned: () => actions.setPlanned(page),
    setOnHold: () => actions.setOnHold(page),
    startRewatching: () => actions.startRewatching(page),
    markMovieWatched: () => actions.markMovieWatched(page),
    toggleFavorite: () => actions.toggleFavorite(page),
    resetProgress: () => actions.resetProgress(page),
    removeShow: row.id ? () => actions.removeShow(page, leave) : undefined,
    handleAddToGoal: (entry) =>
      addToGoal(entry, { ...state, title, posterPath: posterPathOf(state) }),

    openMovieFeedback:
      state.mediaType === 'movie' ? (options) => openMovieFeedback(page, options) : undefined,
    closeMovieFeedback: () => page.set({ isFeedbackOpen: false }),
    handleSaveTitleFeedback: (values) => saveFilmFeedback(page, values),
    handleToggleFeedbackPrompt: () => toggleFeedbackPrompt(page),
  };
}
