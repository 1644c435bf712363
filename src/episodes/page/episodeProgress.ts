import { countWatched, type EpisodeKey, episodeKey } from '@/catalog/episodeKeys';
import { getCachedTvRecord, getTvShowDetails } from '@/catalog/tmdb';
import type { TmdbTitleDetails } from '@/catalog/tmdbRecords';
import { requireLocalUserId } from '@/core/account/currentUser';
import { supabase } from '@/core/backend/supabase';
import { hasCountWithoutKeys, keysOrAssumed } from '@/tracking/countedProgress';
import { changeKeys, changeOfKey } from '@/tracking/keyChange';
import { type LibraryChange, readBesideWrites } from '@/tracking/libraryChanges';
import type { LibraryPatch, LibraryRow, ProgressRow } from '@/tracking/libraryRow';
import { addLibraryRow } from '@/tracking/libraryWrites';
import { changeProgress } from '@/tracking/progressWrites';
import { loadProgressEpisodes } from '@/tracking/ticks/progressEpisodes';
import { rewatchPatch } from '@/tracking/ticks/rewatchPass';
import { lastWatchedColumns, passTicks, progressFromDetails } from '@/tracking/ticks/tickRules';
import {
  keepLastProgressAt,
  resolveLastProgressAt,
  type WatchDateChoice,
} from '@/tracking/watchLog/watchDates';
import { watchLogChanges } from '@/tracking/watchLog/watchLog';

import type { EpisodeDetailParams } from './episodeParams';

/** During a rewatch pass, "watched" means watched in that pass. */
export type EpisodeProgress = {
  isWatched: boolean;
  isRewatch: boolean;
  /** Null once the series is no longer in the library. */
  rowId: string | null;
};

const NOT_IN_LIBRARY: EpisodeProgress = { isWatched: false, isRewatch: false, rowId: null };

function progressIn(
  row: ProgressRow & Pick<LibraryRow, 'id' | 'tmdb_id'>,
  { seasonNumber, episode }: EpisodeDetailParams,
): EpisodeProgress {
  const isRewatch = row.status === 'rewatching';
  const keys = isRewatch
    ? (row.rewatch_episodes ?? [])
    : keysOrAssumed(row, getCachedTvRecord(row.tmdb_id)?.seasons);
  const isWatched = keys.includes(episodeKey(seasonNumber, episode.episode_number));
  return { isWatched, isRewatch, rowId: row.id };
}

/** What the route's row says, until the stored one has been read. */
export const routeProgress = (params: EpisodeDetailParams) =>
  progressIn({ ...params.item, media_type: 'tv' }, params);

/** The progress after a write of any screen. */
export function withLibraryChange(
  progress: EpisodeProgress,
  params: EpisodeDetailParams,
  { written = [], removedIds = [] }: LibraryChange,
): EpisodeProgress {
  const { tmdb_id } = params.item;
  const row = written.find((one) => one.tmdb_id === tmdb_id && one.media_type === 'tv');
  if (row) return progressIn(row, params);
  return progress.rowId && removedIds.includes(progress.rowId) ? NOT_IN_LIBRARY : progress;
}

export async function readEpisodeProgress(params: EpisodeDetailParams): Promise<EpisodeProgress> {
  const read = async () => {
    const { data } = await supabase
      .from('watchlist')
      .select()
      .match({ tmdb_id: params.item.tmdb_id, media_type: 'tv' })
      .maybeSingle()
      .throwOnError();
    // The episodes that a bare count stands for depend on the cached seasons.
    if (data && hasCountWithoutKeys(data)) await getTvShowDetails(data.tmdb_id).catch(() => null);
    return data ? progressIn(data, params) : NOT_IN_LIBRARY;
  };
  return readBesideWrites(read, (progress, change) => withLibraryChange(progress, params, change));
}

/** The new ticks and what follows from them, as far as the catalogue can be read. */
async function firstWatchPatch(
  stored: LibraryRow,
  keys: EpisodeKey[],
  details: TmdbTitleDetails | null,
  total_episodes: number,
): Promise<LibraryPatch> {
  if (details) {
    const loaded = await loadProgressEpisodes(stored.tmdb_id, keys, details);
    const before = { ...stored, total_episodes };
    const followed = progressFromDetails(before, keys, details, new Date(), loaded);
    return { watched_episodes: keys, ...followed };
  }
  const count = countWatched(keys);
  const isComplete = total_episodes > 0 && count >= total_episodes;
  return {
    watched_episodes: keys,
    watched_count: count,
    status: isComplete ? 'completed' : count ? 'watching' : 'planned',
    ...lastWatchedColumns(stored, keys),
  };
}

async function addSeries({ tmdb_id, title, poster_path }: EpisodeDetailParams['item']) {
  const { row } = await addLibraryRow({
    user_id: await requireLocalUserId(),
    tmdb_id,
    media_type: 'tv',
    title,
    poster_path,
    status: 'watching',
    last_progress_at: new Date().toISOString(),
  });
  return row.id;
}

/**
 * Adds or removes the episode's key in what the row holds now, and its watch in the log. A mark adds
 * the series if need be. `wanted.isRewatch` is the pass that the page shows. Throws when nothing was stored.
 */
export async function persistWatchlistProgress(
  { item, seasonNumber: season, episode }: EpisodeDetailParams,
  wanted: EpisodeProgress,
  answer: WatchDateChoice = {},
): Promise<EpisodeProgress> {
  const { isWatched } = wanted;
  const { episode_number: number, name = null, air_date = null, runtime } = episode;
  const key = episodeKey(season, number);
  const entries = [{ season, episode: number, name, air_date, runtime }];
  const tickedAt = resolveLastProgressAt(answer.mode, { ...answer, entries });
  const position = { season, episode: number };
  const isInPass = (row: LibraryRow) => row.status === 'rewatching';
  const details = wanted.isRewatch ? null : await getTvShowDetails(item.tmdb_id).catch(() => null);

  async function patchFor(stored: LibraryRow): Promise<LibraryPatch | null> {
    const isRewatch = isInPass(stored);
    // A new watch may join a pass begun elsewhere; any other change would hit the wrong list.
    if (isRewatch !== wanted.isRewatch && !(isRewatch && isWatched)) {
      throw new Error('A rewatch pass began or ended on another screen.');
    }
    const held = isRewatch ? stored.rewatch_episodes : keysOrAssumed(stored, details?.seasons);
    const isListed = isRewatch || !hasCountWithoutKeys(stored);
    if (!isListed && !held.length) {
      throw new Error('The watched episodes of this series are not known.');
    }
    if (isListed && held.includes(key) === isWatched) return null;
    const total_episodes = stored.total_episodes || item.total_episodes || 0;
    const change = changeOfKey(key, isWatched);
    const last_progress_at = keepLastProgressAt(stored, tickedAt);
    if (isRewatch && !isWatched) return { last_progress_at, ...passTicks(stored, change) };
    if (isRewatch) {
      const patch = await rewatchPatch({ ...stored, total_episodes }, position, new Date());
      // A pass ends now, whenever its last episode was watched.
      return patch.status === 'rewatching' ? { ...patch, last_progress_at } : patch;
    }
    const keys = changeKeys(held, change);
    const patch = await firstWatchPatch(stored, keys, details, total_episodes);
    return { last_progress_at, ...patch };
  }

  const rowId = wanted.rowId ?? (await addSeries(item));
  const { before, written } = await changeProgress(rowId, async (stored) => {
    const patch = await patchFor(stored);
    const ticks = isWatched ? { added: entries } : { removed: entries };
    const choice = { ...answer, isRewatch: isInPass(stored) };
    return patch && { ...patch, ...watchLogChanges(stored, ticks, choice) };
  });
  return { isWatched, isRewatch: isInPass({ ...before, ...written }), rowId };
}
