import type { MediaType } from '@/core/backend/database';
import type { CsvRow } from '@/importers/files/csv';
import { parseRecords, positiveInt, trimmedText } from '@/importers/files/entries';
import { inSlices } from '@/importers/files/inSlices';
import { splitNameAndYear } from '@/importers/tvtime/titleKeys';
import type {
  TvTimeComment,
  TvTimeExport,
  TvTimeList,
  TvTimeListItem,
} from '@/importers/tvtime/types';

import { releaseYear } from './exportRows';

export const parseMediaType = (type: unknown): MediaType =>
  trimmedText(type).toLowerCase() === 'movie' ? 'movie' : 'tv';

/** Each map has its fields in an order of its own, and a date among them. */
function parseMaps(text: string): TvTimeListItem[] {
  const items = new Map<string, TvTimeListItem>();
  for (const entry of text.split('map[')) {
    const mediaType = parseMediaType(/\btype:(\w+)/.exec(entry)?.[1]);
    const tvdbId = positiveInt(/\bid:(\d+)/.exec(entry)?.[1]);
    const uuid = /\buuid:([\w-]+)/.exec(entry)?.[1];
    if (tvdbId) items.set(`${mediaType}:${tvdbId}`, { mediaType, tvdbId, title: null, uuid });
  }
  return [...items.values()];
}

/** A list's `objects` field: a JSON array, or maps printed as "[map[id:1 type:series]]". */
function parseObjects(text: string): TvTimeListItem[] {
  const fromJson = parseRecords(text)
    .map((item) => ({
      mediaType: parseMediaType(item.type ?? item.item_type),
      tvdbId: positiveInt(item.id ?? item.tvdb_id ?? item.series_id),
      title: trimmedText(item.name) || null,
    }))
    .filter((item) => item.tvdbId);
  return fromJson.length ? fromJson : parseMaps(text);
}

/** One row per list. */
export function parseProdLists(rows: CsvRow[]): TvTimeList[] {
  return rows
    .map((row) => ({
      name: trimmedText(row.name),
      description: trimmedText(row.description) || null,
      isPublic: row.is_public === 'true' || row.is_public === '1',
      items: parseObjects(trimmedText(row.objects)),
    }))
    .filter((list) => list.name);
}

const UUID = /[\da-f]{8}(?:-[\da-f]{4}){3}-[\da-f]{12}/g;

/**
 * Names the titles that a list has only by ids. The catalogue finds a film by its name alone, and does
 * not know every series by its TheTVDB id.
 */
export async function nameListedTitles(data: TvTimeExport): Promise<void> {
  const unnamed = data.lists.flatMap(({ items }) => items).filter(({ title }) => !title);
  if (!unnamed.length) return;
  const titles = new Map<string | number, string>();
  await inSlices(data.movieRows, (row) => {
    const { movie_name: name = '' } = row;
    const year = releaseYear(row);
    const title = year && !splitNameAndYear(name).year ? `${name} (${year})` : name;
    for (const uuid of Object.values(row).join(' ').match(UUID) ?? [])
      if (year || !titles.has(uuid)) titles.set(uuid, title);
  });
  for (const { tvdbId, key } of data.historyMap.values()) if (tvdbId) titles.set(tvdbId, key);
  for (const item of unnamed)
    item.title = titles.get((item.mediaType === 'movie' ? item.uuid : item.tvdbId) ?? '') ?? null;
}

/** One row per item. */
export function parseFlatLists(rows: CsvRow[]): TvTimeList[] {
  const lists = new Map<string, TvTimeList>();
  for (const row of rows) {
    const name = trimmedText(row.list_name);
    if (!row.list_id || !name) continue;
    const list = lists.get(row.list_id) ?? { name, description: null, isPublic: false, items: [] };
    lists.set(row.list_id, list);
    const tvdbId = positiveInt(row.tvdb_id);
    if (tvdbId)
      list.items.push({
        mediaType: parseMediaType(row.item_type),
        tvdbId,
        title: trimmedText(row.name) || null,
      });
  }
  return [...lists.values()];
}

function readComments(
  rows: CsvRow[],
  fields: (row: CsvRow) => Partial<TvTimeComment>,
): TvTimeComment[] {
  return rows
    .map((row): TvTimeComment => ({
      mediaType: 'tv',
      title: trimmedText(row.tv_show_name),
      season: null,
      episode: null,
      body: trimmedText(row.comment),
      createdAt: row.created_at || null,
      ...fields(row),
    }))
    .filter((comment) => comment.title && comment.body);
}

export const parseShowComments = (rows: CsvRow[]) => readComments(rows, () => ({}));

export function parseEpisodeComments(rows: CsvRow[]): TvTimeComment[] {
  return readComments(rows, (row) => ({
    season: positiveInt(row.episode_season_number),
    episode: positiveInt(row.episode_number),
  }));
}

/** Comments on films and series in one file, mixed with likes. */
export function parseProdComments(rows: CsvRow[]): TvTimeComment[] {
  const comments = rows.filter((row) => row.type?.toLowerCase() !== 'like');
  return readComments(comments, (row) => ({
    mediaType: trimmedText(row.movie_name) ? 'movie' : 'tv',
    title: trimmedText(row.movie_name) || trimmedText(row.series_name),
    body: trimmedText(row.text),
  }));
}
