import { headerContains } from '@/importers/files/csv';
import { baseName, type ImportFileEntry, textEntry } from '@/importers/files/entries';
import {
  extractZipEntries,
  readLocalTextFile,
  readLocalTextPeek,
} from '@/importers/files/importFiles';
import type { TvTimeExport } from '@/importers/tvtime/types';

import { categorizeCsvFiles } from './csvFiles';
import type { SavedRecords } from './extensionCsv';
import { mergeHistoryMaps, withAliases } from './history';
import { categorizeJsonFiles } from './jsonFiles';
import { nameListedTitles } from './listsAndComments';

type Options = { fileName?: string; onStage?: (stage: 'reading') => void };

const isCsv = (name: string) => /\.csv$/i.test(name);

/** The histories are united; everything else comes from the CSV files if they have it. */
function mergeCategorized(csv: TvTimeExport, json: TvTimeExport): TvTimeExport {
  const { mainRows, mainFileName } = csv.mainRows?.length ? csv : json;
  return {
    mainRows,
    mainFileName,
    historyMap: withAliases(mergeHistoryMaps(json.historyMap, csv.historyMap)),
    trackingParsedForLog: csv.trackingParsedForLog ?? json.trackingParsedForLog,
    movieRows: csv.movieRows.length ? csv.movieRows : json.movieRows,
    lists: csv.lists.length ? csv.lists : json.lists,
    comments: csv.comments,
  };
}

/** Sorts the CSV and JSON files of an export by what they hold. */
export async function categorizeFiles(entries: ImportFileEntry[]): Promise<TvTimeExport> {
  const saved: SavedRecords[] = [];
  const csvFiles = entries.filter(({ name }) => isCsv(name));
  const csv = await categorizeCsvFiles(csvFiles, saved);
  const jsonFiles = entries.filter(({ name }) => !isCsv(name));
  const data = mergeCategorized(csv, await categorizeJsonFiles(jsonFiles, saved));
  await nameListedTitles(data);
  return data;
}

async function looksLikeOneFileCsv(uri: string): Promise<boolean> {
  const start = await readLocalTextPeek(uri).catch(() => '');
  // An archive may hold its files uncompressed.
  return !start.startsWith('PK') && headerContains(start, ['title', 'watched_at']);
}

/** Reads a picked zip archive or single CSV file. Throws when it cannot be read or unpacked. */
export async function extractAndCategorizeTvTimeZip(
  uri: string,
  { fileName, onStage }: Options = {},
): Promise<TvTimeExport> {
  const name = baseName(fileName || uri);
  if (isCsv(name) || (await looksLikeOneFileCsv(uri))) {
    onStage?.('reading');
    const entryName = isCsv(name) ? name : `${name || 'tv-time-export'}.csv`;
    return categorizeFiles([textEntry(entryName, await readLocalTextFile(uri))]);
  }
  const entries = await extractZipEntries(uri);
  onStage?.('reading');
  return categorizeFiles(entries);
}

/** Whether there is anything to import; a watch history alone is not enough. */
export function hasTvTimeData({ mainRows, movieRows, lists, comments }: TvTimeExport): boolean {
  return [mainRows, movieRows, lists, comments].some((rows) => rows?.length);
}
