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
import { normalizeTitle } from '@/importers/tvtime/titleKeys';
import type { TvTimeExport, TvTimeList } from '@/importers/tvtime/types';

import { emptyExport, filmRow, mainRow, trackingRow } from './exportRows';
import { noteWatch } from './history';
import { parseMediaType } from './listsAndComments';

const INACTIVE_STATUSES = ['finished', 'stopped_watching', 'stopped', 'archived'];

function kindOf(name: string, sample: JsonRecord): 'lists' | 'films' | 'series' | null {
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

function addSeries(found: TvTimeExport, show: JsonRecord): void {
  const title = trimmedText(show.title);
  const tvdbId = positiveInt(recordOf(show.id).tvdb);
  const showId = trimmedText(show.uuid) || tvdbId || normalizeTitle(title);
  noteWatch(found.historyMap, title, { tvdbId });
  let seen = 0;
  for (const part of recordsOf(show.seasons)) {
    const season = part.is_specials !== true && positiveInt(part.number);
    if (!season) continue;
    for (const entry of recordsOf(part.episodes)) {
      const episode = entry.special !== true && positiveInt(entry.number);
      if (!episode || !(entry.is_watched === true || positiveInt(entry.watched_count))) continue;
      const watch = {
        season,
        episode,
        tvdbId,
        stamp: trimmedText(entry.watched_at) || trimmedText(show.created_at),
      };
      seen += 1;
      noteWatch(found.historyMap, title, watch);
      found.trackingParsedForLog ??= { parsed: [] };
      found.trackingParsedForLog.parsed.push(trackingRow([showId, season, episode], title, watch));
    }
  }
  const status = trimmedText(show.status).toLowerCase();
  const isActive = !INACTIVE_STATUSES.includes(status);
  if (!isActive && !seen) return;
  // A finished show may have a new season since, which would make it a dropped one.
  (found.mainRows ??= []).push(mainRow(title, seen, isActive || status === 'finished'));
  found.mainFileName = 'json:series';
}

export async function categorizeJsonFiles(entries: ImportFileEntry[]): Promise<TvTimeExport> {
  const found = emptyExport();
  for (const entry of entries) {
    const records = parseRecords(await readEntry(entry));
    await rewriteStamps(records);
    const kind = records[0] && kindOf(baseName(entry.name).toLowerCase(), records[0]);
    const titled = records.filter((record) => trimmedText(record.title));
    if (kind === 'lists')
      found.lists = found.lists.concat(records.map(toList).filter((list) => list.name));
    if (kind === 'films' && !found.movieRows.length) found.movieRows = titled.map(toFilmRow);
    if (kind === 'series') await inSlices(titled, (show) => addSeries(found, show));
  }
  return found;
}
