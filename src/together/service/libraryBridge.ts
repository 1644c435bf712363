import { countWatched, type EpisodePosition } from '@/catalog/episodeKeys';
import { getTvShowDetails } from '@/catalog/tmdb';
import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';
import { isTitleError } from '@/catalog/tmdbRequest';
import { queryInChunks } from '@/core/backend/bulkReads';
import type { LibraryStatus, MediaType } from '@/core/backend/database';
import { supabase } from '@/core/backend/supabase';
import { hasRow, repeatIfLost } from '@/core/writing/writeOrConfirm';
import { keysForProgress, keysOrAssumed } from '@/tracking/countedProgress';
import { finishedRewatchUpdate, type LibraryPatch, type LibraryRow } from '@/tracking/libraryRow';
import { addLibraryRow } from '@/tracking/libraryWrites';
import type { StoredSchedule } from '@/tracking/progress/airInstant';
import { lastWatchedEpisode } from '@/tracking/progress/effectiveUpNext';
import { changeProgress } from '@/tracking/progressWrites';
import { countEpisodes, regularSeasons } from '@/tracking/showFacts';
import { loadProgressEpisodes } from '@/tracking/ticks/progressEpisodes';
import { newPass } from '@/tracking/ticks/rewatchPass';
import { progressFromDetails } from '@/tracking/ticks/tickRules';
import { unloggedTicks } from '@/tracking/watchLog/watchLog';

import type { GroupItem } from './groupRecords';
import { currentUserId, dataOf, requireMemberId, rpcError, throwRpcError } from './groupRequests';
import { setItemProgress } from './itemProgress';

export type WatchedGroupItem = Pick<
  GroupItem,
  'id' | 'group_id' | 'tmdb_id' | 'media_type' | 'title'
>;

type GroupTitle = Pick<GroupItem, 'tmdb_id' | 'title' | 'poster_path'>;

/** What the group's episode checklist starts from. */
export type GroupTvLibraryState = {
  id: string;
  /** Which list the checklist edits: `watched_episodes` or `rewatch_episodes`. */
  status: 'watching' | 'rewatching';
  keys: string[];
  rewatchCount: number;
  schedule: StoredSchedule;
  /** The episode watched last, if the series is finished and starts no new pass. */
  finishedWith: EpisodePosition | null;
};

/** The screens bump the library's epoch, not this service. */
const SILENT = { bump: false } as const;

/** The items for this title that the user's groups are currently watching. */
export async function currentGroupItems(
  tmdbId: number,
  mediaType: MediaType,
): Promise<WatchedGroupItem[]> {
  const userId = await currentUserId();
  if (!userId || !(tmdbId > 0)) return [];
  const memberships = await dataOf(
    supabase.from('group_members').select('group_id').match({ user_id: userId, status: 'active' }),
  );
  const groupIds = memberships.map((membership) => membership.group_id);
  return queryInChunks(groupIds, (ids) =>
    supabase
      .from('group_items')
      .select('id, group_id, tmdb_id, media_type, title')
      .in('group_id', ids)
      .match({ status: 'currently_watching', tmdb_id: tmdbId, media_type: mediaType }),
  );
}

/** Tells a group that the user has finished its current series, unless it knows. */
export async function shareFinishedSeries(
  { id, group_id }: GroupItem,
  { season, episode }: EpisodePosition,
): Promise<void> {
  const user_id = await requireMemberId();
  const told = { group_item_id: id, user_id, watched: true };
  if (await hasRow(supabase.from('group_item_progress').select('user_id').match(told))) return;
  const position = { seasonNumber: season, episodeNumber: episode };
  await setItemProgress(group_id, id, { watched: true, ...position });
}

/** Adds the title to the library; a row that is there already comes back unchanged. */
function addTitle(
  user_id: string,
  { tmdb_id, title, poster_path }: GroupTitle,
  media_type: MediaType,
  progress: LibraryPatch,
) {
  const names = { title: title || 'Untitled', poster_path: poster_path || null };
  const entry = { ...progress, ...names, user_id, tmdb_id, media_type };
  return addLibraryRow(entry, SILENT).catch(throwRpcError);
}

const watchingNow = () =>
  ({ status: 'watching', last_progress_at: new Date().toISOString() }) satisfies LibraryPatch;

type GroupWatch = {
  /** The group knows that the user has finished the series. */
  isWatchedInGroup?: boolean;
  /** When the group began to watch it. */
  watchingSince?: string | null;
};

/**
 * Null for a series that TMDB has deleted; any other failure is thrown, or a series that has gone on would begin a
 * rewatch. The checklist needs the same answer, so this costs no request.
 */
const readSeries = (tmdbId: number) =>
  getTvShowDetails(tmdbId).catch((error) => {
    if (isTitleError(error)) return null;
    throw error;
  });

/** A series that the member goes on with, and its next episode, by which Home lists it. */
async function startedSeries(
  row: Partial<LibraryRow> & Pick<LibraryRow, 'tmdb_id' | 'media_type'>,
  details: TmdbTitleDetails | null,
): Promise<LibraryPatch> {
  const watched_episodes = details && keysForProgress(row, details.seasons);
  if (!watched_episodes) return watchingNow();
  const loaded = await loadProgressEpisodes(row.tmdb_id, watched_episodes, details);
  const progress = progressFromDetails(row, watched_episodes, details, new Date(), loaded);
  return { ...progress, ...watchingNow(), watched_episodes };
}

/** The change that makes a series row tickable, if it needs one. A dropped one waits for its first tick. */
async function checklistPatch(row: LibraryRow, watch: GroupWatch): Promise<LibraryPatch | null> {
  if (row.status !== 'planned' && row.status !== 'completed') return null;
  const total = row.total_episodes ?? 0;
  const isFinished =
    row.status === 'completed' &&
    total > 0 &&
    (countWatched(row.watched_episodes) || row.watched_count) >= total;
  const isFinishedWithGroup =
    watch.isWatchedInGroup ||
    Date.parse(row.last_progress_at ?? '') > Date.parse(watch.watchingSince ?? '');
  if (isFinished && isFinishedWithGroup) return null;
  const details = await readSeries(row.tmdb_id);
  const keys = keysOrAssumed(row, details?.seasons);
  // The row may not know yet that the series has gone on since the user finished it.
  const hasGoneOn = details && countWatched(keys) < countEpisodes(regularSeasons(details.seasons));
  return isFinished && !hasGoneOn ? newPass(row, keys) : startedSeries(row, details);
}

async function addSeries(userId: string, item: GroupTitle) {
  const details = await readSeries(item.tmdb_id);
  const started = await startedSeries({ tmdb_id: item.tmdb_id, media_type: 'tv' }, details);
  return addTitle(userId, item, 'tv', started);
}

function checklistState(row: LibraryRow): GroupTvLibraryState {
  const isRewatch = row.status === 'rewatching';
  return {
    id: row.id,
    status: isRewatch ? 'rewatching' : 'watching',
    keys: isRewatch ? (row.rewatch_episodes ?? []) : keysOrAssumed(row, null),
    rewatchCount: row.rewatch_count ?? 0,
    schedule: row,
    finishedWith: row.status === 'completed' ? lastWatchedEpisode(row) : null,
  };
}

/**
 * Makes sure that the user has a live library row for a group's series. A finished series starts a
 * rewatch pass, unless the user finished it while this group was watching it.
 */
export async function prepareGroupTvLibrary(
  item: GroupTitle,
  watch: GroupWatch = {},
): Promise<GroupTvLibraryState | null> {
  const userId = await currentUserId();
  if (!userId || !item.tmdb_id) return null;
  const key = { user_id: userId, tmdb_id: item.tmdb_id, media_type: 'tv' };
  const { data: found } = await supabase.from('watchlist').select().match(key).maybeSingle();
  const row = found ?? (await addSeries(userId, item)).row;

  const needed = await checklistPatch(row, watch);
  if (!needed) return checklistState(row);
  const change = (stored: LibraryRow) =>
    stored.revision === row.revision ? needed : checklistPatch(stored, watch);
  const start = () => changeProgress(row.id, change, SILENT);
  const { before, written } = await repeatIfLost(start).catch((error) => {
    // Without the new pass the ticks would go to the wrong list; a stale status does no harm.
    if (needed.status === 'rewatching') throw rpcError(error);
    return { before: row, written: null };
  });
  return checklistState({ ...before, ...written });
}

/**
 * Stores a film that was watched with a group as completed. A series is only added when it is missing;
 * null when nothing was written.
 */
export async function ensureLibraryWatchedForGroupItem(
  item: GroupTitle & Pick<GroupItem, 'media_type'>,
): Promise<{ id: string; status: LibraryStatus } | null> {
  const userId = await currentUserId();
  if (!userId || !item.tmdb_id) return null;
  if (item.media_type === 'tv') {
    const { row, duplicate } = await addSeries(userId, item);
    return duplicate ? null : { id: row.id, status: 'watching' };
  }

  const now = new Date().toISOString();
  const tick = unloggedTicks({ add: ['watched'], remove: [] });
  const watched = {
    ...tick,
    status: 'completed',
    watched_episodes: ['watched'],
    watched_count: 1,
    last_progress_at: now,
    completed_at: now,
  } satisfies LibraryPatch;
  const { row, duplicate } = await addTitle(userId, item, 'movie', watched);
  if (duplicate) {
    const change = ({ status, rewatch_count }: LibraryRow): LibraryPatch | null => {
      if (status === 'completed') return null;
      return status === 'rewatching'
        ? { ...tick, ...finishedRewatchUpdate(rewatch_count) }
        : watched;
    };
    await repeatIfLost(() => changeProgress(row.id, change, SILENT)).catch(throwRpcError);
  }
  return { id: row.id, status: 'completed' };
}
