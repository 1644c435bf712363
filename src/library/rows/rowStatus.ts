import { nextAirDaysUntil } from '@/catalog/airStamps';
import type { TextKey, Translate } from '@/i18n/textKeys';
import type { ProgressRow } from '@/tracking/libraryRow';
import { isBehind, isPausedShow } from '@/tracking/progress/attention';
import {
  hasReleasedBacklog,
  isCatalogFinished,
  isCaughtUpOngoing,
  isFalseCompleted,
} from '@/tracking/progress/progressState';
import { rewatchCount, watchedCount } from '@/tracking/rowFields';
import type { IconName } from '@/ui/iconName';
import type { ThemePalette } from '@/ui/theme/theme';

import {
  caughtUpLabel,
  completedOnLabel,
  inactivityLabel,
  localizedNextAirLabel,
} from './rowLabels';

type Look = { label: TextKey; tint: keyof ThemePalette; icon: IconName };

const LOOKS = {
  caughtup: {
    label: 'watchlist.status.caughtUp.label',
    tint: 'success',
    icon: 'checkmark-done-outline',
  },
  completed: {
    label: 'watchlist.segments.completed',
    tint: 'success',
    icon: 'checkmark-circle-outline',
  },
  planned: { label: 'watchlist.status.planned.label', tint: 'gray', icon: 'bookmark-outline' },
  dropped: { label: 'watchlist.status.dropped.label', tint: 'gray', icon: 'close-circle-outline' },
  paused: { label: 'watchlist.status.paused.label', tint: 'accent', icon: 'pause-circle-outline' },
  rewatching: {
    label: 'watchlist.status.rewatching.label',
    tint: 'primary',
    icon: 'refresh-outline',
  },
  behind: { label: 'watchlist.status.behind.label', tint: 'danger', icon: 'alert-circle-outline' },
  active: { label: 'watchlist.status.active.label', tint: 'primary', icon: 'play-circle-outline' },
  upcoming: {
    label: 'watchlist.status.upcoming.label',
    tint: 'warning',
    icon: 'hourglass-outline',
  },
} as const satisfies Record<string, Look>;

/** A row's derived status; never stored. */
export type LibraryStatusKey = keyof typeof LOOKS;

/** How the library shows a row's status. */
export type LibraryDisplayStatus = {
  key: LibraryStatusKey;
  label: string;
  /** A colour of the theme. */
  tint: (typeof LOOKS)[LibraryStatusKey]['tint'];
  icon: IconName;
  /** The line under the title. */
  sub: string | null;
};

/** The chips of the All segment. Caught-up rows have none: they show while no chip is chosen. */
export const STATUS_FILTER_OPTIONS = (
  [
    'active',
    'upcoming',
    'completed',
    'paused',
    'rewatching',
    'behind',
    'planned',
    'dropped',
  ] as const
).map((key) => ({ key, labelKey: LOOKS[key].label }));

/** The first matching rule wins. */
export function deriveStatusKey(row: ProgressRow, now = new Date()): LibraryStatusKey {
  if (isCaughtUpOngoing(row, now)) return 'caughtup';
  const isFinished = row.status === 'completed' || isCatalogFinished(row, now);
  if (isFinished && !isFalseCompleted(row, now)) return 'completed';
  if (row.status === 'planned' && watchedCount(row) <= 0) return 'planned';
  if (row.status === 'dropped') return 'dropped';
  if (row.status === 'on_hold') return 'paused';
  if (row.status === 'rewatching') return 'rewatching';
  if (isPausedShow(row, now)) return 'paused';
  if (isBehind(row, now)) return 'behind';
  if (hasReleasedBacklog(row, now)) return 'active';
  const days = nextAirDaysUntil(row.next_air_stamp, row.next_air_date, now);
  return days !== null && days > 0 ? 'upcoming' : 'active';
}

function labelOf(t: Translate, row: ProgressRow, key: LibraryStatusKey): string {
  const count = rewatchCount(row);
  if (count > 0 && key === 'caughtup') {
    return t('watchlist.status.caughtUp.labelRewatch', { count });
  }
  if (count > 0 && key === 'completed') {
    return t('watchlist.status.completed.labelRewatch', { count });
  }
  return t(LOOKS[key].label);
}

function subOf(t: Translate, row: ProgressRow, key: LibraryStatusKey, now: Date): string | null {
  switch (key) {
    case 'caughtup':
      return caughtUpLabel(t, row, now);
    case 'completed':
      return completedOnLabel(t, row);
    case 'paused':
      return row.status === 'on_hold'
        ? t('watchlist.status.paused.sub')
        : inactivityLabel(t, row, now);
    case 'behind':
      return t('watchlist.status.behind.sub', { count: row.behind_count ?? 0 });
    case 'active': {
      const isToday = nextAirDaysUntil(row.next_air_stamp, row.next_air_date, now) === 0;
      return isToday && !hasReleasedBacklog(row, now)
        ? t('watchlist.status.active.subToday')
        : t('watchlist.status.active.sub');
    }
    case 'upcoming':
      return t('watchlist.status.upcoming.sub', {
        when: localizedNextAirLabel(t, row, now).toLowerCase(),
      });
    default:
      return t(`watchlist.status.${key}.sub`);
  }
}

/** A row's status with its texts. Lists sort and filter by the key alone: only rendered rows need texts. */
export function deriveStatus(
  t: Translate,
  row: ProgressRow,
  now = new Date(),
): LibraryDisplayStatus {
  const key = deriveStatusKey(row, now);
  const { tint, icon } = LOOKS[key];
  return { key, label: labelOf(t, row, key), tint, icon, sub: subOf(t, row, key, now) };
}
