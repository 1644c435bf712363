import type { EpisodePosition } from '@/catalog/episodeKeys';
import { getTvShowRecord } from '@/catalog/tmdb';
import type { LibraryPatch, LibraryRow, LibraryTvRow } from '@/tracking/libraryRow';

import { loadProgressEpisodes } from './progressEpisodes';
import { finishedPass, rewatchTick } from './tickRules';

/** `finishedPass` with the catalogue's answer. A film's pass only counts. */
export async function closePass(row: LibraryTvRow, now = new Date()): Promise<LibraryPatch> {
  const isSeries = row.media_type === 'tv' && row.watched_episodes.length > 0;
  const details = isSeries ? await getTvShowRecord(row.tmdb_id).catch(() => null) : null;
  const loaded =
    details && (await loadProgressEpisodes(row.tmdb_id, row.watched_episodes, details));
  return finishedPass(row, details, now, loaded ?? []);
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
