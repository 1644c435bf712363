import type { CsvRow } from '@/importers/files/csv';
import { positiveInt } from '@/importers/files/entries';
import { stampToIso } from '@/importers/files/stamps';
import type { RunOptions } from '@/importers/progress/stageModel';
import { type KnownRow, type Library, openLibrary } from '@/importers/writes/library';
import { importingUserId } from '@/importers/writes/requests';
import { type ImportedWatch, writeEpisodeWatchLogs } from '@/importers/writes/watchLog';

import { WATCH_KEY_PREFIX } from './read/history';
import type { ShowMatches } from './showImport';
import { normalizeTitle, showKey } from './titleKeys';
import type { LogStats, Tracking } from './types';

export const isEpisodeWatch = (row: CsvRow) => Boolean(row.key?.startsWith(WATCH_KEY_PREFIX));

/**
 * Finds a show's row by its match, because the library's title is often another than the export's.
 * A name without a match is looked up by title, among the rows that no other name has taken.
 */
function rowFinder(library: Library, matches: ShowMatches): (name: string) => KnownRow | undefined {
  const taken = new Set([...matches.values()].map((match) => match.tmdbId));
  const free = library.rows().filter((row) => row.title && !taken.has(row.tmdb_id));
  const byTitle = new Map(free.map((row) => [normalizeTitle(row.title ?? ''), row]));
  return (name) => {
    const match = matches.get(showKey(name));
    return match ? library.get('tv', match.tmdbId) : byTitle.get(normalizeTitle(name));
  };
}

/** Logs the dated episode watches of the series that are in the library now. */
export async function runWatchLogImport(
  tracking: Tracking,
  matches: ShowMatches,
  { onProgress }: RunOptions = {},
): Promise<LogStats> {
  const library = await openLibrary(await importingUserId(), 'tv');
  const findRow = rowFinder(library, matches);
  const watches: ImportedWatch[] = [];
  for (const watch of tracking.parsed.filter(isEpisodeWatch)) {
    const row = findRow(watch.series_name ?? '');
    const [season, episode] = [positiveInt(watch.season_number), positiveInt(watch.episode_number)];
    const watchedAt = watch.created_at ?? null;
    // The stamp is sent as exported, and one that is no date would get its whole chunk refused.
    if (row && season && episode && stampToIso(watchedAt))
      watches.push({ row, season, episode, watchedAt });
  }
  const report = (done: number) => onProgress?.({ phase: 'history', done, total: watches.length });
  report(0);
  const written = await writeEpisodeWatchLogs(library.userId, watches, report);
  return {
    matched: new Set(watches.map(({ row }) => row.id)).size,
    entries: watches.length,
    ...written,
  };
}
