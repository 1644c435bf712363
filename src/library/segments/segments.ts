import type { Translate } from '@/i18n/textKeys';
import type { IconName } from '@/ui/iconName';

const SHOW_ICONS = {
  continue: 'play-circle',
  waiting: 'hourglass-outline',
  new: 'sparkles-outline',
  completed: 'checkmark-circle-outline',
  planned: 'bookmark-outline',
  paused: 'pause-circle-outline',
  dropped: 'close-circle-outline',
  all: 'albums-outline',
} as const satisfies Record<string, IconName>;

export type ShowSegmentKey = keyof typeof SHOW_ICONS;

/** One tab of a library screen. */
export type LibrarySegment<Key extends string = string> = {
  key: Key;
  label: string;
  icon: IconName;
};

export const SHOW_SEGMENT_KEYS = Object.keys(SHOW_ICONS) as ShowSegmentKey[];

export function getWatchlistSegments(t: Translate): LibrarySegment<ShowSegmentKey>[] {
  return SHOW_SEGMENT_KEYS.map((key) => ({
    key,
    label: t(`watchlist.segments.${key}`),
    icon: SHOW_ICONS[key],
  }));
}
