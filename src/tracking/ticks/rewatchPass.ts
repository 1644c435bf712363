import { getTvShowRecord } from '@/catalog/tmdb';
import type { LibraryPatch, LibraryRow, LibraryTvRow } from '@/tracking/libraryRow';
import type { EpisodePosition } from '@/tracking/showFacts';

import { loadProgressEpisodes } from './progressEpisodes';
import { progressFromDetails, rewatchTick } from './tickRules';

/** What a closed rewatch pass leaves to watch: a series with aired episodes left goes on with them. */
export async function progressAfterPass(row: LibraryTvRow): Promise<LibraryPatch> {
  const keys = row.watched_episodes;
  if (row.media_type !== 'tv' || !keys.length) return {};
  const details = await getTvShowRecord(row.tmdb_id).catch(() => null);
  if (!details) return {};
  const loaded = await loadProgressEpisodes(row.tmdb_id, keys, details);
  const progress = progressFromDetails(row, keys, details, new Date(), loaded);
  return progress.status === 'completed' ? {} : progress;
}

/** `rewatchTick`, and what is left to watch when it closes the pass. */
export async function rewatchPatch(
  row: LibraryRow,
  ticked: EpisodePosition,
  now: Date,
): Promise<LibraryPatch> {
  const patch = rewatchTick(row, ticked, now);
  if (patch.status === 'rewatching') return patch;
  return { ...patch, ...(await progressAfterPass({ ...row, ...patch } as LibraryRow)) };
}
