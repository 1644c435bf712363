import type { TitlePage } from './titlePage';

// Props of the components that both title pages share.

export function heroProps(page: TitlePage) {
  return {
    tmdbId: page.tmdbId,
    mediaType: page.mediaType,
    title: page.title,
    details: page.details,
    isLoading: page.isLoading,
    trackingStatus: page.status,
    isFavorite: page.isFavorite,
    watchedCount: page.watchedCount,
    totalEpisodes: page.totalEpisodes,
    busy: page.isBusy,
    onRetryRow: page.hasKeys ? undefined : page.retryRow,
    onStartLater: page.startWatchingLater,
    onMarkMovieWatched: page.markMovieWatched,
    onToggleFavorite: page.toggleFavorite,
    onOnHold: page.setOnHold,
    onStopWatching: page.stopWatching,
    onRemove: page.removeShow,
    onAddToGoal: page.handleAddToGoal,
    seasons: page.seasons,
    seasonEpisodes: page.seasonEpisodes,
    loadingSeason: page.loadingSeason,
    onRequestSeasonEpisodes: page.loadSeasonEpisodes,
    watchedKeys: page.shownKeys,
    jumpInitialSeason: page.jumpInitialSeason,
    jumpInitialEpisode: page.jumpInitialEpisode,
    onConfirmJump: page.jumpToEpisode,
  };
}

export function seasonsProps(page: TitlePage) {
  return {
    seasons: page.seasons,
    details: page.details,
    seasonEpisodes: page.seasonEpisodes,
    watchedEpisodes: page.shownKeys,
    fullyAired: page.isFullyAired,
    disabled: !page.hasKeys,
    busySeasonNumber: page.loadingSeason,
    expandedSeason: page.expandedSeason,
    onExpandSeason: page.toggleSeason,
    onToggleEpisode: page.toggleEpisode,
    onToggleSeasonWatched: page.toggleWholeSeason,
    onCheckAllSeason: page.checkAllSeason,
    onMarkAllWatched: page.markAllWatched,
  };
}

export function watchDateProps(page: TitlePage) {
  return {
    visible: page.watchDateQuestion !== null,
    title: page.watchDateQuestion?.title,
    showAirDates: page.watchDateQuestion?.showAirDates,
    onCancel: page.cancelWatchDate,
    onSelect: page.answerWatchDate,
  };
}
