import { type CsvRow, parseCsv } from '@/importers/files/csv';
import {
  baseName,
  type ImportFileEntry,
  positiveInt,
  readEntry,
  trimmedText,
} from '@/importers/files/entries';
import { inSlices } from '@/importers/files/inSlices';
import { rewriteStamps } from '@/importers/files/stamps';
import { normalizeTitle } from '@/importers/tvtime/titleKeys';
import type { TvTimeExport } from '@/importers/tvtime/types';

import { emptyExport, filmRow, mainRow, trackingRow } from './exportRows';
import { type SavedRecords, toSavedRecords } from './extensionCsv';
import { isEpisodeWatch, mergeHistoryMaps, noteRow, noteWatch } from './history';
import {
  parseEpisodeComments,
  parseFlatLists,
  parseProdComments,
  parseProdLists,
  parseShowComments,
} from './listsAndComments';

/** Reads the one-file CSV, which has a row per watch event. */
async function parseLiberatorStyleCsv(rows: CsvRow[], fileName: string): Promise<TvTimeExport> {
  const found = emptyExport();
  const tally = new Map<string, number>();
  const parsed: CsvRow[] = [];
  await inSlices(rows, (row) => {
    const kind = trimmedText(row.media_type).toLowerCase();
    const action = trimmedText(row.type).toLowerCase() || 'watch';
    const [title, stamp] = [trimmedText(row.title), trimmedText(row.watched_at)];
    const isWatched = action === 'watch' || action === 'rewatch';
    if (!title) return;
    if (kind === 'movie' && (isWatched || action === 'towatch')) {
      found.movieRows.push(filmRow(title, isWatched, stamp, trimmedText(row.year)));
    }
    const [season, episode] = [positiveInt(row.season), positiveInt(row.episode)];
    if (kind !== 'episode' || !isWatched || !season || !episode) return;
    const watch = { season, episode, stamp, tvdbId: positiveInt(row.tvdb_id) };
    noteWatch(found.historyMap, title, watch);
    tally.set(title, (tally.get(title) ?? 0) + 1);
    const show = watch.tvdbId ?? normalizeTitle(title);
    parsed.push(trackingRow([show, season, episode, stamp || parsed.length], title, watch));
  });
  if (!parsed.length) return found;
  const mainRows = [...tally].map(([title, seen]) => mainRow(title, seen, true));
  return { ...found, mainRows, mainFileName: fileName, trackingParsedForLog: { parsed } };
}

function addOneFileCsv(found: TvTimeExport, file: TvTimeExport): void {
  mergeHistoryMaps(found.historyMap, file.historyMap);
  found.mainRows ??= file.mainRows;
  found.mainFileName ??= file.mainFileName;
  if (!found.movieRows.length) found.movieRows = file.movieRows;
  if (!file.trackingParsedForLog) return;
  const earlier = found.trackingParsedForLog?.parsed ?? [];
  found.trackingParsedForLog = { parsed: earlier.concat(file.trackingParsedForLog.parsed) };
}

const isFilmRow = (row: CsvRow) =>
  row.entity_type === 'movie' && (row.type === 'watch' || row.type === 'towatch');

/** Files are told apart by their columns, since exports of different years name them differently. */
async function addCsvFile(
  found: TvTimeExport,
  fileName: string,
  rows: CsvRow[],
  saved: SavedRecords[],
): Promise<void> {
  const name = baseName(fileName).toLowerCase();
  const columns = new Set(Object.keys(rows[0] ?? {}));
  const all = (...wanted: string[]) => wanted.every((column) => columns.has(column));
  const any = (...wanted: string[]) => wanted.some((column) => columns.has(column));
  const addHistory = () => inSlices(rows, (row) => noteRow(found.historyMap, row));

  if (
    all('media_type', 'title', 'watched_at') &&
    !any('tv_show_name', 'movie_name', 'is_followed', 'nb_episodes_seen')
  ) {
    addOneFileCsv(found, await parseLiberatorStyleCsv(rows, fileName));
  } else if (all('title', 'is_watched') || all('title', 'tvdb_id', 'status')) {
    saved.push(...(await toSavedRecords(baseName(fileName), rows)));
  } else if (!found.mainRows && all('is_followed', 'nb_episodes_seen', 'tv_show_name')) {
    found.mainRows = rows.filter(
      (row) => row.is_followed === '1' || Number(row.nb_episodes_seen) > 0,
    );
    found.mainFileName = fileName;
  } else if (!found.movieRows.length && all('movie_name') && rows.some(isFilmRow)) {
    found.movieRows = rows.filter(isFilmRow);
  } else if (
    name === 'followed_tv_show.csv' ||
    (all('tv_show_id', 'tv_show_name') && any('archived', 'notification_offset'))
  ) {
    await addHistory();
  } else if (
    name === 'lists-prod-lists.csv' ||
    (all('objects', 'is_public', 'name') && !any('movie_name'))
  ) {
    found.lists = found.lists.concat(parseProdLists(rows));
  } else if (name === 'tvtime-lists.csv' || all('list_id', 'list_name', 'tvdb_id')) {
    found.lists = found.lists.concat(parseFlatLists(rows));
  } else if (
    name === 'episode_comment.csv' ||
    all('comment', 'episode_season_number', 'tv_show_name')
  ) {
    found.comments = found.comments.concat(parseEpisodeComments(rows));
  } else if (
    name === 'show_comment.csv' ||
    (all('comment', 'tv_show_name') && !any('episode_number'))
  ) {
    found.comments = found.comments.concat(parseShowComments(rows));
  } else if (
    (name === 'comments-prod-comments.csv' ||
      (all('text', 'entity_type') && any('series_name', 'movie_name'))) &&
    !any('type-uuid-n', 'alpha_range_key')
  ) {
    found.comments = found.comments.concat(parseProdComments(rows));
  } else if (all('key', 'series_name', 'created_at')) {
    // Another file with these columns may have no watches.
    if (!found.trackingParsedForLog || rows.some(isEpisodeWatch))
      found.trackingParsedForLog = { parsed: rows };
    await addHistory();
  } else if (any('episode_season_number', 'season_number', 's_no')) {
    await addHistory();
  }
}

/** The files of browser extensions are not in the result: their records are added to `saved`. */
export async function categorizeCsvFiles(
  entries: ImportFileEntry[],
  saved: SavedRecords[] = [],
): Promise<TvTimeExport> {
  const found = emptyExport();
  for (const entry of entries) {
    const rows = await parseCsv(await readEntry(entry));
    await rewriteStamps(rows);
    if (rows.length) await addCsvFile(found, entry.name, rows, saved);
  }
  return found;
}
