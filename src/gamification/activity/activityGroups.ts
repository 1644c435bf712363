import { titleKey } from '@/catalog/titleKey';
import type { MediaType } from '@/core/backend/database';
import { HOUR_MS } from '@/core/values/calendarDay';

import { activityConfig } from './activityTypes';

/** One thing that the user did with a title. */
export type ActivityEntry = {
  type: string;
  /** Null for a watch whose date is unknown. */
  at: string | null;
  tmdb_id: number;
  media_type: MediaType;
  title: string | null;
  poster_path: string | null;
  watchlist_id?: string | null;
  season?: number | null;
  episode?: number | null;
  episode_name?: string | null;
  rating?: number | null;
  meta?: Record<string, unknown>;
};

/** Entries on one title that lie close together in time. */
export type ActivityGroup = {
  key: string;
  /** The time of the newest entry. */
  at: string | null;
  /** By group priority, then newest first. */
  actions: ActivityEntry[];
  primary: ActivityEntry;
};

type TitleRow = Pick<ActivityEntry, 'tmdb_id' | 'title' | 'poster_path' | 'watchlist_id'> & {
  id?: string;
  media_type?: MediaType | null;
};

const ACTIVITY_GROUP_WINDOW_MS = 6 * HOUR_MS;

/** In milliseconds, keeping the backend's microseconds: paging relies on the same order as there. */
function instantOf({ at }: Pick<ActivityEntry, 'at'>): number {
  if (!at) return 0;
  return Date.parse(at) + Number(`0.${/\.\d{3}(\d+)/.exec(at)?.[1] ?? 0}`);
}

/** Entries with equal times keep their order; undated ones come last. */
export function sortNewestFirst<Entry extends ActivityEntry>(entries: Entry[]): Entry[] {
  return entries
    .map((entry, index) => ({ entry, index, instant: instantOf(entry) }))
    .sort((a, b) => b.instant - a.instant || a.index - b.index)
    .map(({ entry }) => entry);
}

/** Groups entries, given newest first. The window is measured from each group's newest entry. */
export function groupActivities(
  entries: ActivityEntry[],
  windowMs = ACTIVITY_GROUP_WINDOW_MS,
): ActivityGroup[] {
  const groups: Omit<ActivityGroup, 'primary'>[] = [];
  const currentByTitle = new Map<string, (typeof groups)[number]>();
  for (const entry of entries) {
    const title = titleKey(entry.media_type, entry.tmdb_id);
    let group = currentByTitle.get(title);
    if (!group || instantOf(group) - instantOf(entry) > windowMs) {
      group = { key: `${title}:${entry.at}`, at: entry.at, actions: [] };
      groups.push(group);
      currentByTitle.set(title, group);
    }
    group.actions.push(entry);
  }
  const priorityOf = (entry: ActivityEntry) => activityConfig(entry.type).groupPriority;
  return groups.map((group) => {
    group.actions.sort((a, b) => priorityOf(a) - priorityOf(b));
    return { ...group, primary: group.actions[0]! };
  });
}

/** The entry for what the user has just done, to show before the feed is read again. */
export function makeLocalActivity(
  type: string,
  row: TitleRow,
  extra: Partial<ActivityEntry> = {},
): ActivityEntry {
  const isFilmWatch = type === 'watched_movie' || type === 'rewatched_movie';
  return {
    type,
    at: new Date().toISOString(),
    tmdb_id: row.tmdb_id,
    media_type: row.media_type ?? (isFilmWatch ? 'movie' : 'tv'),
    title: row.title,
    poster_path: row.poster_path,
    watchlist_id: row.watchlist_id ?? row.id,
    ...extra,
  };
}

/** Regroups all entries together with a new one. */
export function prependActivity(groups: ActivityGroup[], entry: ActivityEntry): ActivityGroup[] {
  return groupActivities(sortNewestFirst([entry, ...groups.flatMap((group) => group.actions)]));
}
