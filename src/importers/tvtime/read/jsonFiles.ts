import { countWatched, type EpisodeKey, episodeKey } from '@/catalog/episodeKeys';
import { type JsonRecord, recordOf } from '@/core/values/jsonValues';
import type { CsvRow } from '@/importers/files/csv';
import {
  baseName,
  type ImportFileEntry,
  parseRecords,
  positiveInt,
  readEntry,
  recordsOf,
  trimmedText,
} from '@/importers/files/entries';
import { inSlices } from '@/importers/files/inSlices';
import { rewriteStamps } from '@/importers/files/stamps';
import { normalizeTitle, showKey } from '@/importers/tvtime/titleKeys';
import type { TvTimeExport, TvTimeList } from '@/importers/tvtime/types';

import { emptyExport, type EpisodeWatch, filmRow, mainRow, trackingRow } from './exportRows';
import type { SavedRecords } from './extensionCsv';
import { noteWatch } from './history';
import { parseMediaType } from './listsAndComments';

const INACTIVE_STATUSES = ['finished', 'stopped_watching', 'stopped', 'archived'];

function kindOf(name: string, sample: JsonRecord): SavedRecords['kind'] | null {
  if (name.includes('list') || (typeof sample.name === 'string' && Array.isArray(sample.items)))
    return 'lists';
  const hasTitle = typeof sample.title === 'string';
  const isFilm = hasTitle && 'is_watched' in sample && !('seasons' in sample || 'status' in sample);
  if (name.includes('movie') || isFilm) return 'films';
  const isSeries = Array.isArray(sample.seasons) || (hasTitle && 'status' in sample);
  return /series|show/.test(name) || isSeries ? 'series' : null;
}

function toFilmRow(film: JsonRecord): CsvRow {
  const stamp = trimmedText(film.watched_at) || trimmedText(film.created_at);
  return filmRow(trimmedText(film.title), film.is_watched === true, stamp, trimmedText(film.year));
}

function toList(list: JsonRecord): TvTimeList {
  const items = recordsOf(list.items).map((item) => ({
    mediaType: parseMediaType(item.type),
    tvdbId:
      positiveInt(item.tvdb_id) ?? positiveInt(recordOf(item.id).tvdb) ?? positiveInt(item.id),
    title: trimmedText(item.name) || null,
  }));
  return {
    name: trimmedText(list.name),
    description: trimmedText(list.description) || null,
    isPublic: list.is_public === true,
    items: items.filter((item) => item.title || item.tvdbId),
  };
}

/** A series from all its records: the CSV files have one for each episode. */
type SavedShow = {
  title: string;
  tvdbId: number | null;
  status: string;
  createdAt: string;
  /** When each episode was watched; empty where that isn't known. */
  watches: Map<EpisodeKey, Omit<EpisodeWatch, 'tvdbId'>>;
};

function noteSeries(shows: Map<string, SavedShow>, record: JsonRecord): void {
  const title = trimmedText(record.title);
  const key = showKey(title);
  const show = shows.get(key) ?? {
    title,
    tvdbId: null,
    status: '',
    createdAt: '',
    watches: new Map(),
  };
  shows.set(key, show);
  show.tvdbId ??= positiveInt(recordOf(record.id).tvdb);
  // In a single CSV file the episodes of a stopped series can still be "continuing".
  const status = trimmedText(record.status).toLowerCase();
  if (!show.status || INACTIVE_STATUSES.includes(status)) show.status = status;
  show.createdAt ||= trimmedText(record.created_at);
  for (const part of recordsOf(record.seasons)) {
    const season = part.is_specials !== true && positiveInt(part.number);
    if (!season) continue;
    for (const entry of recordsOf(part.episodes)) {
      const episode = entry.special !== true && positiveInt(entry.number);
      if (!episode || !(entry.is_watched === true || positiveInt(entry.watched_count))) continue;
      const watch = { season, episode, stamp: trimmedText(entry.watched_at) };
      const episodeId = episodeKey(season, episode);
      if (!show.watches.get(episodeId)?.stamp) show.watches.set(episodeId, watch);
    }
  }
}

function addShow(found: TvTimeExport, { title, tvdbId, status, createdAt, watches }: SavedShow) {
  noteWatch(found.historyMap, title, { tvdbId });
  for (const { season, episode, stamp } of watches.values()) {
    const watch = { season, episode, tvdbId, stamp: stamp || createdAt };
    noteWatch(found.historyMap, title, watch);
    const keyParts = [tvdbId ?? normalizeTitle(title), season, episode];
    found.trackingParsedForLog ??= { parsed: [] };
    found.trackingParsedForLog.parsed.push(trackingRow(keyParts, title, watch));
  }
  const seen = countWatched([...watches.keys()]);
  const isActive = !INACTIVE_STATUSES.includes(status);
  if (!isActive && !seen) return;
  // A finished show may have a new season since, which would make it a dropped one.
  (found.mainRows ??= []).push(mainRow(title, seen, isActive || status === 'finished'));
}

/** Reads JSON files and the CSV files that repeat them. What is in both counts once. */
export async function categorizeJsonFiles(
  entries: ImportFileEntry[],
  csvFiles: SavedRecords[],
): Promise<TvTimeExport> {
  const found = emptyExport();
  const shows = new Map<string, SavedShow>();
  async function add({ kind, records }: SavedRecords): Promise<void> {
    const titled = records.filter((record) => trimmedText(record.title));
    if (kind === 'lists')
      found.lists = found.lists.concat(records.map(toList).filter((list) => list.name));
    if (kind === 'films' && !found.movieRows.length) found.movieRows = titled.map(toFilmRow);
    if (kind === 'series') await inSlices(titled, (record) => noteSeries(shows, record));
  }
  for (const entry of entries) {
    const records = parseRecords(await readEntry(entry));
    await rewriteStamps(records);
    const kind = records[0] && kindOf(baseName(entry.name).toLowerCase(), records[0]);
    if (kind) await add({ kind, records });
  }
  const hasLists = found.lists.length > 0;
  for (const file of csvFiles) if (file.kind !== 'lists' || !hasLists) await add(file);
  await inSlices(shows.values(), (show) => addShow(found, show));
  if (found.mainRows && entries.length) found.mainFileName = 'json:series';
  return found;
}
