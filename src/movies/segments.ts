import type { Translate } from '@/i18n/textKeys';
import type { ViewMode } from '@/ui/controls/ViewToggle';
import type { IconName } from '@/ui/iconName';
import type { ItemId } from '@/ui/motion/useStaggerEntrance';

const ICONS = {
  watchlist: 'bookmark-outline',
  upcoming: 'hourglass-outline',
  digital: 'cloud-download-outline',
  theaters: 'videocam-outline',
  watched: 'checkmark-circle-outline',
  all: 'albums-outline',
} as const satisfies Record<string, IconName>;

export type MovieSegmentKey = keyof typeof ICONS;

/** The segments that list the user's own films; they share one list and one set of filters. */
export type LibrarySegmentKey = 'watchlist' | 'watched' | 'all';

export const MOVIE_SEGMENT_KEYS = Object.keys(ICONS) as MovieSegmentKey[];

export function isLibrarySegment(key: MovieSegmentKey): key is LibrarySegmentKey {
  return key === 'watchlist' || key === 'watched' || key === 'all';
}

export function getMovieSegments(t: Translate) {
  return MOVIE_SEGMENT_KEYS.map((key) => ({
    key,
    label: t(`watchlist.movieSegments.${key}`),
    icon: ICONS[key],
  }));
}

/** How a segment's list is laid out, and which of its rows have played their entrance. */
export type SegmentLayout = { view: ViewMode; onView: (view: ViewMode) => void; seen: Set<ItemId> };
