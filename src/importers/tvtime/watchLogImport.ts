import { inBatches } from '@/core/async/inBatches';
import { inSlices } from '@/importers/files/inSlices';
import { stampToIso } from '@/importers/files/stamps';
import type { RunOptions } from '@/importers/progress/stageModel';
import { type KnownRow, type Library, openLibrary } from '@/importers/writes/library';
import { importingUserId } from '@/importers/writes/requests';
import { type ImportedWatch, writeEpisodeWatchLogs } from '@/importers/writes/watchLog';

import { type EpisodeNumbers, positionInLibrary } from './episodeNumbers';
import { BATCH_SIZE } from './matching';
import { episodeOf, isEpisodeWatch } from './read/history';
import type { ShowFinder } from './showFinder';
import { normalizeTitle } from './titleKeys';
import type { LogStats, Tracking } from './types';

/**
 * The library row of each name, found by its match, because the library's title is often another than
 * the export's. Where only a name is known, a row of that title will do if no listed show has taken it.
 */
async function findRows(library: Library, names: string[], shows: ShowFinder) {
  const free = library.rows().filter((row) => row.title && !shows.listedIds.has(row.tmdb_id));
  const byTitle = new Map(free.map((row) => [normalizeTitle(row.title ?? ''), row]));
  const rows = new Map<string, { row?: KnownRow; numbers?: EpisodeNumbers | null }>();
  await inBatches(names, BATCH_SIZE, async (name) => {
    const match = await shows.identify(name);
    if (match === undefined) rows.set(name, { row: byTitle.get(normalizeTitle(name)) });
    else if (match)
      rows.set(name, { row: library.get('tv', match.tmdbId), numbers: match.numbers });
  });
  return rows;
}

/** Logs the dated episode watches of the series that are in the library now. */
export async function runWatchLogImport(
  tracking: Tracking,
  shows: ShowFinder,
  { onProgress }: RunOptions = {},
): Promise<LogStats> {
  const library = await openLibrary(await importingUserId(), 'tv');
  const episodeWatches = tracking.parsed.filter(isEpisodeWatch);
  const names = new Set(episodeWatches.map((watch) => watch.series_name ?? ''));
  const rows = await findRows(library, [...names], shows);
  const watches: ImportedWatch[] = [];
  let unreadable = 0;
  await inSlices(episodeWatches, (watch) => {
    const { row, numbers } = rows.get(watch.series_name ?? '') ?? {};
    const { season, episode } = positionInLibrary(episodeOf(watch), numbers);
    const watchedAt = watch.created_at;
    if (!row || !season || !episode || !watchedAt) return;
    // The date is sent as text, and one that is none would get its whole chunk refused.
    if (stampToIso(watchedAt)) watches.push({ row, season, episode, watchedAt });
    else unreadable += 1;
  });
  const report = (done: number) => onProgress?.({ phase: 'history', done, total: watches.length });
  report(0);
  const written = await writeEpisodeWatchLogs(library.userId, watches, report);
  return {
    matched: new Set(watches.map(({ row }) => row.id)).size,
    entries: watches.length,
    unreadable,
    ...written,
  };
}
