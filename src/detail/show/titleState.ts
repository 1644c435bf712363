import type { CommunityScore } from '@/catalog/communityScore';
import type { FeaturedVideoRow } from '@/catalog/featuredVideos';
import { createQueue, type Queue } from '@/core/queue';
import { createStore, type Store } from '@/core/store';
import { type CatalogueState, openCatalogue } from '@/detail/catalogueState';
import type { TitleNewsPost } from '@/detail/news/titleNews';
import type { TitleRecord, TitleTab } from '@/detail/titlePage';
import { mediaTypeOf } from '@/detail/titleRecord';
import type { WatchedGroupItem } from '@/together/libraryBridge';
import type { EpisodeActivityRow } from '@/tracking/activity/episodeActivity';

import { type Gesture, type ShownRow, toShownRow } from './shownRow';
import type { FilimoAvailability } from './streamingAvailability';

/** All that the full title page holds of its title. */
export type TitleState = CatalogueState & {
  /** What the route brought. */
  record: TitleRecord;
  /** The library row as last read or written, or as the route brought it. */
  row: ShownRow;
  /** Whether the row's ticks are known; a route may bring a row without them. */
  knowsTicks: boolean;
  /** Changes that show already and are not stored yet. */
  gestures: Gesture[];
  isResolving: boolean;
  /** Progress writes under way. */
  saving: number;
  unlockAllEpisodes: boolean;
  activeTab: TitleTab;
  reviewsCount: number | null;
  communityScore: CommunityScore | null;
  featuredVideos: FeaturedVideoRow[];
  newsPosts: TitleNewsPost[];
  availability: FilimoAvailability;
  isFeedbackOpen: boolean;
  isPromptEnabled: boolean;
  titleActivity: EpisodeActivityRow | null;
  /** The film in the member's groups, which are told what the member thinks of it. */
  filmInGroups: WatchedGroupItem[];
};

/**
 * The page of one title. Everything that reads or writes its library row goes through one queue: a second
 * tap finds the row that the first one made, and no late answer shows an older state.
 */
export type TitlePageStore = Store<TitleState> & {
  inTurn: Queue;
  /** For the watch log and the like, which nobody waits for. */
  inBackground: Queue;
};

export function createTitlePage(record: TitleRecord): TitlePageStore {
  const store = createStore<TitleState>({
    ...openCatalogue(mediaTypeOf(record), record.tmdb_id),
    record,
    row: toShownRow(record),
    knowsTicks: Array.isArray(record.watched_episodes),
    gestures: [],
    isResolving: !record.id,
    saving: 0,
    unlockAllEpisodes: false,
    activeTab: 'about',
    reviewsCount: null,
    communityScore: null,
    featuredVideos: [],
    newsPosts: [],
    availability: { available: false, filimoUrl: null },
    isFeedbackOpen: false,
    isPromptEnabled: true,
    titleActivity: null,
    filmInGroups: [],
  });
  return { ...store, inTurn: createQueue(), inBackground: createQueue() };
}
