import { TRAILER_NEW_WINDOW_DAYS } from '@/catalog/newTrailers';
import { HOLDOVER_WEEKS, TOP_TIER_RANK } from '@/catalog/releases/boxOffice';
import { TREND_RECENT_DAYS } from '@/catalog/releases/digitalReleases';
import type { MediaType } from '@/core/backend/database';
import type { LibraryRow } from '@/tracking/libraryRow';

type Statuses = LibraryRow['status'][];

/** The rules and limits of what Home counts and lists. */
export const DASHBOARD_CONFIG = {
  continueCard: {
    mediaTypes: ['tv'] as MediaType[],
    statuses: ['watching', 'rewatching', 'planned', 'completed'] as Statuses,
  },
  nowAvailable: {
    tvStatuses: ['watching', 'planned', 'completed'] as Statuses,
    movieStatuses: ['planned', 'watching'] as Statuses,
    /** In the order in which they are tried. */
    movieSources: ['digital', 'theatrical'] as const,
    /** A title that was already out when the user added it is no news. */
    requireAddedBeforeRelease: true,
  },
  upNext: { limit: 300 },
  trailers: { markSeenDelayMs: 1500, newWindowDays: TRAILER_NEW_WINDOW_DAYS },
  digital: { recentDays: TREND_RECENT_DAYS },
  theaters: { topRank: TOP_TIER_RANK, weeks: HOLDOVER_WEEKS },
};
