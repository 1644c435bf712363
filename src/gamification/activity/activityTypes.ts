import type { Translate } from '@/i18n/textKeys';
import type { IconName } from '@/ui/iconName';
import type { ThemePalette } from '@/ui/theme/theme';

export type ActivityTypeConfig = {
  icon: IconName;
  colorKey?: keyof ThemePalette;
  /** A fixed colour, in place of one from the palette. */
  color?: string;
  /** In English; screens show `activityTypeLabel`. */
  label: string;
  /** The entry with the lowest one represents its group. */
  groupPriority: number;
  navTarget: 'show' | 'movie' | 'detail' | 'trailer';
};

const ACTIVITY_TYPES: Partial<Record<string, ActivityTypeConfig>> = {
  watched_episode: {
    icon: 'checkmark-circle',
    colorKey: 'success',
    label: 'Watched Episode',
    groupPriority: 10,
    navTarget: 'show',
  },
  watched_movie: {
    icon: 'film',
    colorKey: 'accent',
    label: 'Watched Movie',
    groupPriority: 10,
    navTarget: 'movie',
  },
  rewatched_episode: {
    icon: 'refresh',
    colorKey: 'accent',
    label: 'Rewatched Episode',
    groupPriority: 12,
    navTarget: 'show',
  },
  rewatched_movie: {
    icon: 'refresh',
    colorKey: 'accent',
    label: 'Rewatched Movie',
    groupPriority: 12,
    navTarget: 'movie',
  },
  finished_series: {
    icon: 'flame',
    colorKey: 'warning',
    label: 'Finished Series',
    groupPriority: 15,
    navTarget: 'show',
  },
  rated: { icon: 'star', color: '#EC4899', label: 'Rated', groupPriority: 20, navTarget: 'detail' },
  added_to_favorites: {
    icon: 'heart',
    colorKey: 'danger',
    label: 'Added to Favorites',
    groupPriority: 30,
    navTarget: 'detail',
  },
  started_watching: {
    icon: 'play-circle',
    colorKey: 'accent',
    label: 'Started Watching',
    groupPriority: 35,
    navTarget: 'detail',
  },
  planned_to_watch: {
    icon: 'bookmark',
    colorKey: 'primary',
    label: 'Plan to Watch',
    groupPriority: 36,
    navTarget: 'detail',
  },
  caught_up: {
    icon: 'checkmark-circle',
    colorKey: 'success',
    label: 'Caught Up',
    groupPriority: 16,
    navTarget: 'show',
  },
  finished_watching: {
    icon: 'checkmark-done',
    colorKey: 'warning',
    label: 'Finished',
    groupPriority: 15,
    navTarget: 'show',
  },
  marked_watched: {
    icon: 'checkmark-done',
    colorKey: 'accent',
    label: 'Watched',
    groupPriority: 15,
    navTarget: 'movie',
  },
  jumped_to_episode: {
    icon: 'list',
    colorKey: 'accent',
    label: 'Jumped to Episode',
    groupPriority: 18,
    navTarget: 'show',
  },
  started_rewatching: {
    icon: 'refresh',
    colorKey: 'accent',
    label: 'Rewatching',
    groupPriority: 22,
    navTarget: 'detail',
  },
  put_on_hold: {
    icon: 'pause-circle',
    colorKey: 'gray',
    label: 'On Hold',
    groupPriority: 37,
    navTarget: 'detail',
  },
  dropped: {
    icon: 'close-circle',
    colorKey: 'danger',
    label: 'Dropped',
    groupPriority: 38,
    navTarget: 'detail',
  },
  reset_progress: {
    icon: 'trash',
    colorKey: 'danger',
    label: 'Reset Progress',
    groupPriority: 80,
    navTarget: 'detail',
  },
  removed_from_watchlist: {
    icon: 'remove-circle',
    colorKey: 'danger',
    label: 'Removed from Watchlist',
    groupPriority: 85,
    navTarget: 'detail',
  },
  added_to_watchlist: {
    icon: 'add-circle',
    colorKey: 'primary',
    label: 'Added to Watchlist',
    groupPriority: 40,
    navTarget: 'detail',
  },
  added_to_list: {
    icon: 'albums',
    colorKey: 'accent',
    label: 'Added to List',
    groupPriority: 50,
    navTarget: 'detail',
  },
  reminder_enabled: {
    icon: 'notifications',
    colorKey: 'primary',
    label: 'Reminder Enabled',
    groupPriority: 60,
    navTarget: 'detail',
  },
  watched_trailer: {
    icon: 'play-circle',
    color: '#3B9EFF',
    label: 'Watched Trailer',
    groupPriority: 70,
    navTarget: 'trailer',
  },
};

const FALLBACK: ActivityTypeConfig = {
  icon: 'ellipse',
  colorKey: 'gray',
  label: 'Activity',
  groupPriority: 99,
  navTarget: 'detail',
};

/** A journal row may carry any type; an unknown one gets a plain dot and sorts last. */
export function activityConfig(type: string): ActivityTypeConfig {
  return ACTIVITY_TYPES[type] ?? FALLBACK;
}

export function activityTint(type: string, colors: ThemePalette): string {
  const config = ACTIVITY_TYPES[type];
  return config?.color ?? colors[config?.colorKey ?? 'primary'];
}

export function activityTypeLabel(t: Translate, type: string): string {
  return t(`activity.types.${type}`, { defaultValue: type.replace(/_/g, ' ') });
}
