import { pause } from '@/core/pause';
import { type CsvRow, parseCsv } from '@/importers/files/csv';
import {
  baseName,
  type ImportFileEntry,
  positiveInt,
  readEntry,
  textOf,
} from '@/importers/files/entries';
import { normalizeTitle } from '@/importers/tvtime/titleKeys';
import type { TvTimeExport } from '@/importers/tvtime/types';

import { emptyExport, filmRow, mainRow, trackingRow } from './exportRows';
import { buildHistoryMap, mergeHistoryMaps, noteWatch } from './history';
import {
  parseEpisodeComments,
  parseFlatLists,
  parseProdComments,
  parseProdLists,
  parseShowComments,
} from './listsAndComments';

/** Reads the one-file CSV, which has a row per watch event. */
export function parseLiberatorStyleCsv(rows: CsvRow[], fileName: string): TvTimeExport {
  const found = emptyExport();
  const tally = new Map<string, number>();
  const parsed: CsvRow[] = [];
  for (const row of rows) {
    const kind = textOf(row.media_type).toLowerCase();
    const action = textOf(row.type).toLowerCase() || 'watch';
    const [title, stamp] = [textOf(row.title), textOf(row.watched_at)];
    const isWatched = action === 'watch' || action === 'rewatch';
    if (!title) continue;
    if (kind === 'movie' && (isWatched || action === 'towatch')) {
      found.movieRows.push(filmRow(title, isWatched, stamp, textOf(row.year)));
    }
    const [season, episode] = [positiveInt(row.season), positiveInt(row.episode)];
    if (kind !== 'episode' || !isWatched || !season || !episode) continue;
    const watch = { season, episode, stamp, tvdbId: positiveInt(row.tvdb_id) };
    noteWatch(found.historyMap, title, watch);
    tally.set(title, (tally.get(title) ?? 0) + 1);
    const show = watch.tvdbId ?? normalizeTitle(title);
    parsed.push(trackingRow([show, season, episode, stamp || parsed.length], title, watch));
  }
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
function addCsvFile(found: TvTimeExport, fileName: string, rows: CsvRow[]): void {
  const name = baseName(fileName).toLowerCase();
  const columns = new Set(Object.keys(rows[0] ?? {}));
  const all = (...wanted: string[]) => wanted.every((column) => columns.has(column));
  const any = (...wanted: string[]) => wanted.some((column) => columns.has(column));

  if (
    all('media_type', 'title', 'watched_at') &&
    !any('tv_show_name', 'movie_name', 'is_followed', 'nb_episodes_seen')
  ) {
    addOneFileCsv(found, parseLiberatorStyleCsv(rows, fileName));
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
    buildHistoryMap(rows, found.historyMap);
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
    found.trackingParsedForLog = { parsed: rows };
    buildHistoryMap(rows, found.historyMap);
  } else if (any('episode_season_number', 'season_number')) {
    buildHistoryMap(rows, found.historyMap);
  }
}

export async function categorizeCsvFiles(entries: ImportFileEntry[]): Promise<TvTimeExport> {
  const found = emptyExport();
  for (const entry of entries) {
    const rows = parseCsv(await readEntry(entry));
    // A large file takes a while; the progress display gets a turn.
    if (rows.length > 1000) await pause(0);
    if (rows.length) addCsvFile(found, entry.name, rows);
  }
  return found;
}
