import type { SharedValue } from 'react-native-reanimated';

import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';
import type { LibraryStatus, MediaType } from '@/core/backend/database';
import type { JumpSource } from '@/detail/jump/useJumpSelection';
import type { GoalEntry } from '@/detail/titlePage';

/** What a title page passes to its hero; the page makes every tracking change. */
export type DetailHeroProps = Omit<JumpSource, 'details' | 'initialSeason' | 'initialEpisode'> & {
  tmdbId: number;
  mediaType: MediaType;
  /** Shown until the details give a name. */
  title: string | null;
  details: TmdbTitleDetails | null;
  /** False without details means that they failed to load. */
  isLoading: boolean;
  fallbackPosterPath: string | null;

  /** Null for a title that is not tracked, even when it is a favourite. */
  trackingStatus: LibraryStatus | null;
  isPausedShow?: boolean;
  isFavorite: boolean;
  watchedCount: number;
  totalEpisodes: number;
  /** Episodes watched in the running rewatch pass. */
  rewatchCount?: number;
  /** Finished rewatch passes. */
  rewatchCycles?: number;
  /** A write is running, or the library row is not known: the action cards take no taps. */
  busy: boolean;
  /** Reads the library row again, after that has failed. */
  onRetryRow?: () => void;

  onBack: () => void;
  /** "Caught up", and "finished" for a series. */
  onStartWatchedAll: () => void;
  /** "Start now". */
  onStartLater: () => void;
  onMarkMovieWatched: () => void;
  onProgressPress: () => void;
  onToggleFavorite: () => void;
  onStopWatching: () => void;
  onSetPlanned?: () => void;
  onOnHold: () => void;
  onThoughtsPress?: () => void;
  onResetProgress?: () => void;
  onStartRewatch?: () => void;
  onRemove?: () => void;
  onFeedback?: () => void;
  onAddToGoal?: (entry: GoalEntry) => void;

  jumpInitialSeason: number;
  jumpInitialEpisode: number;
  onConfirmJump: (season: number, episode: number) => Promise<boolean>;

  /** How far the page is scrolled, for the parallax. */
  scrollY?: SharedValue<number>;
};
