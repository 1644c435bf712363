import type { EpisodeKey, EpisodePosition } from '@/catalog/episodeKeys';
import { getTvShowRecord } from '@/catalog/tmdb';
import { renumberedKeys, renumberedLastWatched } from '@/tracking/countedProgress';
import {
  type LibraryPatch,
  type LibraryRow,
  type LibraryTvRow,
  NO_UP_NEXT,
} from '@/tracking/libraryRow';

import { loadProgressEpisodes } from './progressEpisodes';
import { finishedPass, progressFromDetails, rewatchTick } from './tickRules';

/**
 * Begins a rewatch pass. It finds its next episode among the watched ones, which a bare count doesn't name, so they
 * come from `keysOrAssumed`, with the seasons: old numbers are told by the time of progress, which this renews.
 */
export function newPass(row: LibraryRow, watched_episodes: EpisodeKey[]) {
  return {
    status: 'rewatching',
    rewatch_episodes: [],
    watched_episodes,
    ...renumberedLastWatched(row, watched_episodes),
    // Continue leaves out what has had no progress for a month.
    last_progress_at: new Date().toISOString(),
  } satisfies LibraryPatch;
}

async function readCatalogue(row: LibraryTvRow) {
  const isSeries = row.media_type === 'tv' && row.watched_episodes.length > 0;
  const details = isSeries ? await getTvShowRecord(row.tmdb_id).catch(() => null) : null;
  const keys = renumberedKeys(row, details?.seasons);
  const loaded = details ? await loadProgressEpisodes(row.tmdb_id, keys, details) : [];
  return { details, keys, loaded };
}

/** `finishedPass` with the catalogue's answer. A film's pass only counts. */
export async function closePass(row: LibraryTvRow, now = new Date()): Promise<LibraryPatch> {
  const { details, loaded } = await readCatalogue(row);
  return finishedPass(row, details, now, loaded);
}

/**
 * Adds to a change of status that breaks off a rewatch pass what follows from the watched episodes: the row
 * holds the up next of the pass. Any other patch is returned as it is.
 */
export async function withoutPass(row: LibraryTvRow, patch: LibraryPatch): Promise<LibraryPatch> {
  const isBrokenOff =
    row.status === 'rewatching' && patch.status !== undefined && patch.status !== 'rewatching';
  if (!isBrokenOff || patch.up_next_season !== undefined) return patch;
  const after = { ...row, ...patch } as LibraryTvRow;
  const { details, keys, loaded } = await readCatalogue(after);
  const progress = details
    ? progressFromDetails(after, keys, details, new Date(), loaded)
    : NO_UP_NEXT;
  return { ...progress, ...patch };
}

/** `rewatchTick`, with all that follows when it closes the pass. */
export async function rewatchPatch(
  row: LibraryRow,
  ticked: EpisodePosition,
  now: Date,
): Promise<LibraryPatch> {
  const patch = rewatchTick(row, ticked, now);
  if (patch.status === 'rewatching') return patch;
  const closing = { ...row, ...patch, rewatch_count: row.rewatch_count } as LibraryRow;
  return { ...patch, ...(await closePass(closing, now)) };
}
