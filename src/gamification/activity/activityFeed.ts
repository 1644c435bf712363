import type { MediaType, Row } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { createMemoryCache } from '@/core/loading/memoryCache';
import { listOf, numberOrNull, recordOf, textOrNull } from '@/core/values/jsonValues';

import {
  type ActivityEntry,
  type ActivityGroup,
  groupActivities,
  sortNewestFirst,
} from './activityGroups';

export type KeyedActivity = ActivityEntry & { key: string };

export type ActivityPage = {
  entries: KeyedActivity[];
  /** The `before` of the next page. */
  nextBefore: string | null;
  done: boolean;
};

export const HOME_ACTIVITY_EXCLUDE_TYPES = ['rated'];

const MIN_SOURCE_CAP = 15;
/** Room for rows at the boundary time that the previous page has shown already. */
const PAGE_OVERLAP = 10;
/** The most rows that the backend returns in one response. */
const MAX_READ = 1000;

const TITLE_COLUMNS = 'id, tmdb_id, media_type, title, poster_path';

type Scope = { userId: string; mediaType?: MediaType | null; before?: string | null };
type SourceRow = Pick<ActivityEntry, 'tmdb_id' | 'media_type' | 'title' | 'poster_path'> & {
  id: string;
};
type Source = {
  label: string;
  /** Neither a tick nor its feedback prompt adds to it. */
  ignoresTicks?: boolean;
  toEntries: (rows: unknown) => KeyedActivity[];
  read: (scope: Scope, offset: number, limit: number) => Promise<KeyedActivity[]>;
};

/** The part of the query builder that all sources use. */
interface SourceQuery<Fields> extends PromiseLike<{ data: Fields[] | null; error: unknown }> {
  filter(column: string, operator: string, value: unknown): this;
  or(filters: string): this;
  order(column: string, options: { ascending: boolean; nullsFirst?: boolean }): this;
  range(from: number, to: number): this;
}

const activityKey = (prefix: string, id: string) => `${prefix}:${id}`;

function defineSource<Time extends string, Fields extends SourceRow & Record<Time, string | null>>(
  source: {
    label: string;
    keyPrefix: string;
    time: Time;
    /** Rows without a time are listed too, after all others. */
    hasUndated?: boolean;
    /** The order of rows with the same time, such as a season marked at once: the highest first. */
    thenBy?: string[];
  } & Pick<Source, 'ignoresTicks'>,
  select: (userId: string) => SourceQuery<Fields>,
  describe: (row: Fields) => Pick<ActivityEntry, 'type'> & Partial<ActivityEntry>,
): Source {
  const { label, keyPrefix, time, hasUndated, thenBy = [], ignoresTicks } = source;
  const toEntries = (rows: unknown) =>
    listOf<Fields>(rows).map((row) => ({
      key: activityKey(keyPrefix, row.id),
      at: row[time],
      tmdb_id: row.tmdb_id,
      media_type: row.media_type,
      title: row.title,
      poster_path: row.poster_path,
      ...describe(row),
    }));
  async function read({ userId, mediaType, before }: Scope, offset: number, limit: number) {
    let query = select(userId);
    if (mediaType) query = query.filter('media_type', 'eq', mediaType);
    if (before && hasUndated) query = query.or(`${time}.lte."${before}",${time}.is.null`);
    else if (before) query = query.filter(time, 'lte', before);
    query = query.order(time, { ascending: false, nullsFirst: !hasUndated });
    for (const column of thenBy) {
      query = query.order(column, { ascending: false, nullsFirst: false });
    }
    const { data, error } = await query
      .order('id', { ascending: false })
      .range(offset, offset + limit - 1);
    if (error) throw error;
    return toEntries(data);
  }
  return { label, ignoresTicks, toEntries, read };
}

function watchLogActivityType(row: Pick<Row<'watch_log'>, 'is_rewatch' | 'media_type'>): string {
  if (row.media_type === 'movie') return row.is_rewatch ? 'rewatched_movie' : 'watched_movie';
  return row.is_rewatch ? 'rewatched_episode' : 'watched_episode';
}

function journalFields(stored: unknown) {
  const meta = recordOf(stored);
  return {
    season: numberOrNull(meta.season),
    episode: numberOrNull(meta.episode),
    episode_name: textOrNull(meta.episode_name),
    rating: numberOrNull(meta.rating),
    meta,
  };
}

/** Entries with equal times are listed in this order. The backend knows the sources by their labels too. */
const SOURCES = [
  defineSource(
    {
      label: 'watch_log',
      keyPrefix: 'watch_log',
      time: 'watched_at',
      hasUndated: true,
      thenBy: ['tmdb_id', 'season', 'episode'],
    },
    (userId) =>
      supabase
        .from('watch_log')
        .select(
          `${TITLE_COLUMNS}, watchlist_id, season, episode, episode_name, watched_at, is_rewatch`,
        )
        .eq('user_id', userId),
    (row) => ({
      type: watchLogActivityType(row),
      watchlist_id: row.watchlist_id,
      season: row.season,
      episode: row.episode,
      episode_name: row.episode_name,
    }),
  ),
  defineSource(
    {
      label: 'watchlist added',
      keyPrefix: 'added_to_watchlist',
      time: 'created_at',
      ignoresTicks: true,
    },
    (userId) =>
      supabase
        .from('watchlist')
        .select(`${TITLE_COLUMNS}, created_at`)
        .match({ user_id: userId, is_imported: false }),
    (row) => ({ type: 'added_to_watchlist', watchlist_id: row.id }),
  ),
  defineSource(
    {
      label: 'favorites',
      keyPrefix: 'added_to_favorites',
      time: 'favorited_at',
      ignoresTicks: true,
    },
    (userId) =>
      supabase
        .from('watchlist')
        .select(`${TITLE_COLUMNS}, favorited_at`)
        .eq('user_id', userId)
        .not('favorited_at', 'is', null),
    (row) => ({ type: 'added_to_favorites', watchlist_id: row.id }),
  ),
  defineSource(
    { label: 'finished series', keyPrefix: 'finished_series', time: 'completed_at' },
    (userId) =>
      supabase
        .from('watchlist')
        .select(`${TITLE_COLUMNS}, completed_at`)
        .eq('user_id', userId)
        .eq('media_type', 'tv')
        .not('completed_at', 'is', null),
    (row) => ({ type: 'finished_series', watchlist_id: row.id }),
  ),
  defineSource(
    { label: 'list items', keyPrefix: 'added_to_list', time: 'added_at', ignoresTicks: true },
    () =>
      supabase.from('own_list_items').select(`${TITLE_COLUMNS}, added_at`).eq('is_imported', false),
    () => ({ type: 'added_to_list' }),
  ),
  defineSource(
    { label: 'user_activity', keyPrefix: 'user_activity', time: 'created_at' },
    (userId) =>
      supabase
        .from('user_activity')
        .select(`${TITLE_COLUMNS}, type, watchlist_id, meta, created_at`)
        .eq('user_id', userId),
    (row) => ({ type: row.type, watchlist_id: row.watchlist_id, ...journalFields(row.meta) }),
  ),
];

type FeedOptions = {
  limit?: number;
  excludeTypes?: readonly string[] | null;
  /** Only a tick has happened since the last call: the sources that it leaves alone are not read. */
  afterTick?: boolean;
};

/** The latest rows of each source, by its label, for the last user. */
const lastRead = createMemoryCache<Record<string, unknown>>({ capacity: 1 });

/** The user's latest activity, grouped by title. Throws. */
export async function getActivityFeed(
  userId: string,
  { limit = 10, excludeTypes, afterTick }: FeedOptions = {},
): Promise<ActivityGroup[]> {
  const kept = afterTick ? lastRead.get(userId) : undefined;
  const request = supabase.rpc('get_latest_activity', {
    p_sources: SOURCES.flatMap(({ label, ignoresTicks }) => (kept && ignoresTicks ? [] : label)),
    p_limit: Math.max(limit, MIN_SOURCE_CAP),
  });
  const rows = { ...kept, ...recordOf((await request.throwOnError()).data) };
  lastRead.set(userId, rows);
  const entries = SOURCES.flatMap(({ label, toEntries }) => toEntries(rows[label]));
  const included = sortNewestFirst(entries).filter(({ type }) => !excludeTypes?.includes(type));
  return groupActivities(included).slice(0, limit);
}

/**
 * Reads on until the source ends or has more unseen rows than fit on a page. A season marked at once
 * gives many rows with the boundary's time, and the first read may hold only ones already shown.
 */
async function readUnseen(
  source: Source,
  scope: Scope,
  pageSize: number,
  seenKeys: ReadonlySet<string>,
): Promise<KeyedActivity[]> {
  const unseen = new Map<string, KeyedActivity>();
  let offset = 0;
  let limit = pageSize + PAGE_OVERLAP;
  for (;;) {
    const entries = await source.read(scope, offset, limit);
    for (const entry of entries) if (!seenKeys.has(entry.key)) unseen.set(entry.key, entry);
    if (entries.length < limit || unseen.size > pageSize) return [...unseen.values()];
    offset += limit;
    limit = Math.min(limit * 4, MAX_READ);
  }
}

type PageOptions = Omit<Scope, 'userId'> & {
  pageSize?: number;
  /** Keys of the entries shown so far. `before` is inclusive, so these come back and are dropped. */
  seenKeys?: ReadonlySet<string>;
};

/** One page of single entries, newest first. Throws: a page without one of its sources would be wrong. */
export async function getActivityFeedPage(
  userId: string,
  { before = null, pageSize = 20, mediaType, seenKeys = new Set() }: PageOptions = {},
): Promise<ActivityPage> {
  const scope = { userId, before, mediaType };
  const read = (source: Source) => readUnseen(source, scope, pageSize, seenKeys);
  const unseen = sortNewestFirst((await Promise.all(SOURCES.map(read))).flat());
  const entries = unseen.slice(0, pageSize);
  const last = entries.at(-1);
  return { entries, nextBefore: last ? last.at : before, done: unseen.length <= pageSize };
}
