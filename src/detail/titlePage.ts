import type { EpisodeKey } from '@/catalog/episodeKeys';
import type { FeaturedVideoRow } from '@/catalog/featuredVideos';
import type { TmdbSearchResult, TmdbTitleDetails } from '@/catalog/tmdbRecords';
import type { LibraryStatus, MediaType } from '@/core/backend/database';
import type { Result } from '@/core/backend/result';
import type { EpisodeActivityRow } from '@/feedback/episodeActivity';
import type { FeedbackEdits } from '@/feedback/saveFeedback';
import type { DisplayEpisode, ShownSeason } from '@/tracking/displaySeasons';
import type { LibraryRow } from '@/tracking/libraryRow';
import type { WatchDateMode } from '@/tracking/watchLog/watchDates';

import type { TitleNewsPost } from './news/titleNews';
import type { FilimoAvailability } from './show/streamingAvailability';

/** Parameters of the route "ShowDetail"; the first of the three ways to name a title wins. */
export type ShowDetailParams = {
  /** A library row or part of one. */
  item?: TitleRecord;
  /** A search result. */
  result?: TmdbSearchResult;
  tmdbId?: number;
  mediaType?: MediaType;
};

/** The title as the route passed it; without an id its library row has to be looked up. */
export type TitleRecord = Partial<Omit<LibraryRow, 'tmdb_id' | 'media_type'>> & {
  tmdb_id: number;
  media_type: MediaType;
};

export type TitleTab = 'about' | 'videos' | 'reviews' | 'comments' | 'news';

/** Episode lists by the number under which their season is shown. */
export type EpisodeLists = Record<number, DisplayEpisode[]>;

/** The pending watch-date question. */
export type WatchDateQuestion = { title: string; showAirDates: boolean };

/** The watch-date sheet's callback. */
export type AnswerWatchDate = (
  mode: WatchDateMode,
  extra?: { otherDate?: Date | null } | null,
) => void;

/** A title as the item menu passes it to the weekly goal; what is missing comes from the page. */
export type GoalEntry = {
  tmdb_id?: number | null;
  media_type?: string | null;
  title?: string | null;
  poster_path?: string | null;
};

/** What both title pages have in common. Season numbers are those shown, episode numbers TMDB's. */
export type TitlePage = {
  mediaType: MediaType;
  tmdbId: number;
  /** Null until a name is known. */
  title: string | null;
  posterPath: string | null;
  details: TmdbTitleDetails | null;
  seasons: ShownSeason[];
  /** True while the details load and none are cached. */
  isLoading: boolean;
  seasonEpisodes: EpisodeLists;
  expandedSeason: number | null;
  loadingSeason: number | null;
  /** The ticks to show; of the running rewatch pass while there is one. */
  shownKeys: EpisodeKey[];
  watchedCount: number;
  totalEpisodes: number;
  status: LibraryStatus | null;
  isFavorite: boolean;
  /** Null while the title has no library row. */
  rowId: string | null;
  /** False until the library row, or its absence, is known. Nothing can be changed before. */
  hasKeys: boolean;
  /** Reads the library row again; undefined unless that has failed. */
  retryRow: (() => Promise<void>) | undefined;
  /** The hero's actions are disabled. */
  isBusy: boolean;
  isFullyAired: boolean;
  jumpInitialSeason: number;
  jumpInitialEpisode: number;

  /** The watch-date sheet shows while there is one. */
  watchDateQuestion: WatchDateQuestion | null;
  answerWatchDate: AnswerWatchDate;
  cancelWatchDate: () => void;

  toggleSeason: (season: number) => void;
  loadSeasonEpisodes: (season: number) => Promise<void>;
  /** In TMDB's numbering, as the episode carries it. */
  toggleEpisode: (season: number, episode: number) => void;
  toggleWholeSeason: (season: ShownSeason) => Promise<void>;
  checkAllSeason: (season: ShownSeason) => Promise<void>;
  markAllWatched: () => Promise<void>;
  /** Season as shown, episode in TMDB's numbering; false leaves the jump sheet open. */
  jumpToEpisode: (season: number, episode: number) => Promise<boolean>;
  toggleFavorite: () => Promise<void>;
  setOnHold: () => void;
  stopWatching: () => void;
  markMovieWatched: () => Promise<void>;
  /** "Start Now". */
  startWatchingLater: () => Promise<void>;
  /** Undefined while the title has no library row. */
  removeShow: (() => void) | undefined;
  handleAddToGoal: (entry: GoalEntry) => Promise<void>;
};

/** The full title page: what `useTitleDetail` returns. */
export type TitleDetail = TitlePage & {
  record: TitleRecord;
  isPausedShow: boolean;
  lastProgressAt: string | null;
  /** Ticks of the running rewatch pass. */
  rewatchKeys: EpisodeKey[];
  /** Finished rewatch passes, 0 to 5. */
  rewatchPasses: number;

  /** Loads the details, videos and news again. */
  reload: () => void;
  activeTab: TitleTab;
  setActiveTab: (tab: TitleTab) => void;
  /** Undefined until they could be read. */
  featuredVideos: FeaturedVideoRow[] | undefined;
  areVideosLoading: boolean;
  /** The first page; the tab shows once it holds a post. */
  newsPosts: TitleNewsPost[];
  availability: FilimoAvailability;

  openEpisodeDetail: (season: ShownSeason, episode: DisplayEpisode) => Promise<void>;
  setPlanned: () => Promise<void>;
  startRewatching: () => Promise<void>;
  /** Does nothing without a library row. */
  resetProgress: () => void;

  /** The film feedback sheet; `openMovieFeedback` is undefined for a series. */
  openMovieFeedback: ((options?: { force?: boolean }) => void) | undefined;
  isFeedbackOpen: boolean;
  closeMovieFeedback: () => void;
  titleActivity: EpisodeActivityRow | null;
  isPromptEnabled: boolean;
  handleSaveTitleFeedback: (edits: FeedbackEdits) => Promise<Result<EpisodeActivityRow>>;
  handleToggleFeedbackPrompt: () => Promise<void>;
};

/** The light title page: what `useExploreDetail` returns. */
export type ExploreDetail = TitlePage & {
  /** The hero's "Caught Up" and "Finished"; unlike the season menu's mark-all it logs a journal step. */
  handleWatchedAll: () => Promise<void>;
};
